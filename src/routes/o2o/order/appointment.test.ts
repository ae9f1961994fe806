import { expect, it } from 'vitest'
import { dayTime, timeColumns, whyPast } from './appointment'

const now = new Date(2026, 11, 31, 14, 35)
const columns = timeColumns({ appointment_day: 3, appointment_start: 9, appointment_end: '21' }, now)

it('offers days across the turn of the year, and every hour from the first to the last', () => {
  expect(columns[0]!.map(({ text }) => text)).toEqual(['12-31(今天)', '01-01(明天)', '01-02(后天)', '01-03'])
  expect([columns[1]![0]!.text, columns[1]!.at(-1)!.text, columns[2]!.length]).toEqual(['9点', '21点', 6])
})

it.each([
  [0, 13, 50, '不可预约过去的时间'],
  [0, 14, 30, '不可选择过去的时间'],
  [0, 14, 40, undefined],
  [1, 9, 0, undefined],
])('rejects only past times: day %i, %i:%i', (day, hour, minute, why) => {
  const wheels = [columns[0]![day]!, { value: hour, text: `${hour}点` }, { value: minute, text: `${minute}分` }]
  expect(whyPast(wheels, now)).toBe(why)
  if (day) expect(dayTime(wheels)).toEqual({ value: '2027-01-01 9:0', text: '01-01(明天) 9点:0分' })
})
