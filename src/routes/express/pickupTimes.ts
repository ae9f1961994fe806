import { backendTime } from '@/api'
import { twoDigits } from '@/common/utils'

export interface PickupDay {
  date_zh: string
  date_en: string
  week: string
}

/** Pickup hours as whole hours, e.g. "9:00" to "17:00", and the minutes that must remain of a slot for it to be offered. */
export interface PickupHours {
  reservationStartTime: string
  reservationEndTime: string
  reservationTimeDifference: number
}

const slots = ['09:00-11:00', '11:00-13:00', '13:00-15:00', '15:00-17:00', '17:00-19:00']
const names = ['今天', '明天', '后天']

/** The days on which a pickup is still possible, each with its slots. */
export function pickupDays(hours: PickupHours, now = new Date(backendTime())): { day: PickupDay; slots: string[] }[] {
  const [first, end] = [parseInt(hours.reservationStartTime), parseInt(hours.reservationEndTime)]
  const open = slots.filter(slot => parseInt(slot) >= first && parseInt(slot) < end)
  return names.map((week, ahead) => {
    const date = new Date(now.getFullYear(), now.getMonth(), now.getDate() + ahead)
    const [month, day] = [twoDigits(date.getMonth() + 1), twoDigits(date.getDate())]
    const date_en = `${date.getFullYear()}/${month}/${day}`
    const minutesLeft = (slot: string) => (Date.parse(`${date.getFullYear()}-${month}-${day}T${slot.split('-')[1]}`) - now.getTime()) / 60_000
    return {
      day: { date_zh: `${month}月${day}日`, date_en, week },
      slots: open.filter(slot => minutesLeft(slot) > hours.reservationTimeDifference),
    }
  }).filter(day => day.slots.length)
}
