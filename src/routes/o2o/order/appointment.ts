import type { PickerOption } from 'vant'
import { backendTime } from '@/api'
import { parseTimeFun } from '@/common/utils'

/** The times at which a shop takes appointments. */
export interface Bookable {
  /** How many days ahead can be booked. */
  appointment_day?: number | string
  /** The first and last bookable hour of a day. */
  appointment_start?: number | string
  appointment_end?: number | string
}

const names = ['(今天)', '(明天)', '(后天)']
const upTo = (from: number, to: number) => Array.from({ length: Math.max(0, to - from + 1) }, (_, at) => from + at)

/** The picker columns for day, hour and minute. */
export function timeColumns(
  { appointment_day, appointment_start, appointment_end }: Bookable, now = new Date(backendTime()),
): PickerOption[][] {
  const days = upTo(0, Number(appointment_day) || 0).map(ahead => {
    const day = new Date(now.getFullYear(), now.getMonth(), now.getDate() + ahead).getTime()
    return { value: parseTimeFun(day, 1), text: parseTimeFun(day, 6) + (names[ahead] ?? '') }
  })
  return [
    days,
    upTo(Number(appointment_start) || 0, Number(appointment_end) || 0).map(hour => ({ value: hour, text: `${hour}点` })),
    [0, 10, 20, 30, 40, 50].map(minute => ({ value: minute, text: `${minute}分` })),
  ]
}

/** The error message if the chosen time is in the past. */
export function whyPast([day, hour, minute]: PickerOption[], now = new Date(backendTime())): string | undefined {
  if (day!.value !== parseTimeFun(now.getTime(), 1)) return
  if (Number(hour!.value) < now.getHours()) return '不可预约过去的时间'
  if (Number(hour!.value) === now.getHours() && Number(minute!.value) < now.getMinutes()) return '不可选择过去的时间'
}

export const dayTime = ([day, hour, minute]: PickerOption[]) => ({
  value: `${day!.value} ${hour!.value}:${minute!.value}`,
  text: `${day!.text} ${hour!.text}:${minute!.text}`,
})
