import { expect, it } from 'vitest'
import { pickupColumns, pickupTime, soonest } from './pickupTime'

const at = (time: string) => new Date(`2024/05/07 ${time}`).getTime()
const chosen = (...values: (string | number)[]) => values.map(value => ({ value }))

it.each([
  ['08:05:00', '2024-5-7 9:5:00'],
  ['08:05:01', undefined],
  ['09:00:00', undefined],
])('at %s, a pickup at 9:05 gives %s', (time, text) => {
  expect(pickupTime(chosen('2024-5-7', 9, 5), at(time))).toBe(text)
})

it('offers three days, and preselects a valid time', () => {
  expect(pickupColumns(at('12:00'))[0]!.map(({ text }) => text)).toEqual(['2024-5-7(今)', '2024-5-8(明)', '2024-5-9(后)'])
  for (const time of ['12:00', '22:40', '23:30']) {
    const first = soonest(at(time))
    expect(pickupColumns(at(time))[0]!.map(({ value }) => value)).toContain(first[0])
    expect(pickupTime(chosen(...first), at(time))).toBeTruthy()
  }
})
