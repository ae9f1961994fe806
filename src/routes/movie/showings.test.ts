/*
 * Checks that cinema dates and day labels follow China's time whatever the phone's time zone is.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { cinemaTime } from '@/common/utils'
import { dayLabel } from './showings'

afterEach(() => void vi.unstubAllEnvs())

const seconds = (timeInChina: string) => Date.parse(`${timeInChina}+08:00`) / 1000

it.each([['Asia/Shanghai', 8], ['America/Los_Angeles', -7], ['Pacific/Auckland', 12]])('writes the days of a cinema in China\'s time on a phone in %s', (zone, ahead) => {
  vi.stubEnv('TZ', zone)
  // Makes sure that the stubbed zone is in effect; `getTimezoneOffset` is negative east of
  // Greenwich.
  expect(new Date('2026-05-01').getTimezoneOffset()).toBe(-60 * ahead)
  // In Auckland it is already 1 May at this moment, so using local dates would shift 今天.
  // `dayLabel` takes `now` in milliseconds but the day in seconds.
  const now = seconds('2026-04-30T22:30') * 1000
  for (const [day, label] of [
    ['2026-04-30', '今天04-30'], ['2026-05-01', '明天05-01'], ['2026-05-02', '周六05-02'], ['2026-05-30', '周六05-30'], ['2026-06-01', '周一06-01'],
  ]) {
    const midnight = seconds(`${day}T00:00`)
    expect([cinemaTime(midnight, 1), dayLabel(midnight, now)]).toEqual([day, label])
  }
  expect(cinemaTime(String(seconds('2026-05-01T19:30')), 7)).toBe('2026-05-01 19:30')
  expect(cinemaTime('2026-05-01 19:30:00', 7)).toBe('2026-05-01 19:30')
})
