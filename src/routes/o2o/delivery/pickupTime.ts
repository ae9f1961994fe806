import type { PickerOption } from 'vant'
import { backendTime } from '@/api'

const hour = 3_600_000
const dateText = (time: Date) => [time.getFullYear(), time.getMonth() + 1, time.getDate()].join('-')
const upTo = (count: number, unit: string): PickerOption[] => Array.from({ length: count }, (_, value) => ({ value, text: `${value}${unit}` }))

/** The picker columns for day, hour and minute. The first day changes at 23:00, as a pickup needs an hour's notice. */
export function pickupColumns(now = backendTime()): PickerOption[][] {
  const days = Object.entries({ 今: hour, 明: 24 * hour, 后: 48 * hour }).map(([name, ahead]) => {
    const value = dateText(new Date(now + ahead))
    return { value, text: `${value}(${name})` }
  })
  return [days, upTo(24, '时'), upTo(60, '分')]
}

/** The picker's initial value: slightly later than the earliest valid time. */
export function soonest(now = backendTime()): (string | number)[] {
  const time = new Date(now + 1.25 * hour)
  return [dateText(time), time.getHours(), time.getMinutes()]
}

/** The time in the backend's format; undefined if it is less than an hour away. */
export function pickupTime([day, hours, minutes]: PickerOption[], now = backendTime()): string | undefined {
  const [year, month, date] = String(day!.value).split('-').map(Number)
  const time = new Date(year!, month! - 1, date, Number(hours!.value), Number(minutes!.value)).getTime()
  return time - now < hour ? undefined : `${day!.value} ${hours!.value}:${minutes!.value}:00`
}
