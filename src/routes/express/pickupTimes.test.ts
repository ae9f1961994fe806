import { expect, it } from 'vitest'
import { pickupDays } from './pickupTimes'

const hours = { reservationStartTime: '9:00', reservationEndTime: '17:00', reservationTimeDifference: 60 }
const all = ['09:00-11:00', '11:00-13:00', '13:00-15:00', '15:00-17:00']

it.each([
  ['10:30', '今天', all.slice(1)],
  ['15:30', '今天', ['15:00-17:00']],
  ['16:00', '明天', all],
  ['23:59', '明天', all],
])('at %s offers %s first', (time, week, offered) => {
  const [first] = pickupDays(hours, new Date(`2023/09/30 ${time}`))
  expect(first).toMatchObject({ day: { week }, slots: offered })
})

it('labels days across the end of a month, and offers the last slot when pickup hours end later', () => {
  const days = pickupDays({ ...hours, reservationEndTime: '19:00' }, new Date('2023/12/30 08:00'))
  expect(days.map(({ day }) => day.date_en)).toEqual(['2023/12/30', '2023/12/31', '2024/01/01'])
  expect(days[2]).toMatchObject({ day: { date_zh: '01月01日', week: '后天' }, slots: [...all, '17:00-19:00'] })
})
