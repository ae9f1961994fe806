import { expect, it } from 'vitest'
import { dayLabel } from './showings'

it.each([
  ['2026-04-30', '今天04-30'], ['2026-05-01', '明天05-01'], ['2026-05-02', '周六05-02'], ['2026-05-30', '周六05-30'], ['2026-06-01', '周一06-01'],
])('labels %s as %s', (day, label) => {
  expect(dayLabel(new Date(`${day}T00:00`).getTime() / 1000, new Date('2026-04-30T22:30'))).toBe(label)
})
