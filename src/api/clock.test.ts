import { expect, it } from 'vitest'
import { backendTime, noteTime } from './clock'

const text = (time: number) => new Date(time).toUTCString()
const ahead = () => Math.round((backendTime() - Date.now()) / 100) / 10

it('tracks the backend\'s time when the phone\'s clock is wrong or gets changed', () => {
  const now = Math.floor(Date.now() / 1000) * 1000
  noteTime(null, now)
  noteTime('soon', now)
  noteTime(text(now), now - 200, now + 100)
  expect(ahead()).toBe(0)

  // The phone is 90 s behind. The responses are sent at .9 s and .1 s of the backend's second.
  noteTime(text(now + 90_000), now + 850, now + 950)
  noteTime(text(now + 92_000), now + 2050, now + 2150)
  expect(ahead()).toBeCloseTo(90, 0)

  noteTime(text(now), now, now + 300)
  expect(ahead()).toBe(0)
})
