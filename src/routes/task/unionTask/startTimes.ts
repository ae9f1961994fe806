import type { PickerOption } from 'vant'
import { backendTime } from '@/api'

export const hour = 3_600_000

const wheel = (first: number, end: number, unit: string): PickerOption[] =>
  Array.from({ length: end - first }, (_, at) => ({ text: `${first + at}${unit}`, value: first + at }))

/** Returns a function that gives the picker columns for the selected day and hour, starting one hour from now. */
export function startTimes(now = new Date(backendTime())) {
  const days = ['今', '明', '后'].map((name, value) => {
    const date = new Date(now.getTime() + (value * 24 || 1) * hour)
    return { text: `${date.getFullYear()}-${date.getMonth() + 1}-${date.getDate()}(${name})`, value, date }
  })
  const first = now.getHours() + 1
  return ([day, at]: (string | number)[]): PickerOption[][] => {
    if (day) return [days, wheel(0, 24, '时'), wheel(0, 60, '分')]
    if (first === 24) return [days, [], []]
    return [days, wheel(first, 24, '时'), wheel(at === '' || at === undefined || at === first ? now.getMinutes() : 0, 60, '分')]
  }
}

/** The picker values for a time. If two days have the same date, takes the second, as the first then has no hours left. */
export function standFor(moment: Date, days: PickerOption[]): number[] {
  const day = days.findLastIndex(({ date }) => (date as Date).toDateString() === moment.toDateString())
  return day < 0 ? [] : [day, moment.getHours(), moment.getMinutes()]
}

/** The chosen time. Undefined late at night, when the first day has no hours left. */
export function momentOf([day, at, minute]: (PickerOption | undefined)[]): Date | undefined {
  if (!at || !minute) return undefined
  const { date } = day as PickerOption & { date: Date }
  return new Date(date.getFullYear(), date.getMonth(), date.getDate(), Number(at.value), Number(minute.value))
}
