import { hour } from '../times'

export const usualCarrier = '顺丰速运'

/** A deterministic tracking number. The prefix depends on the carrier. */
export const parcelNumber = (shipped_at: number, id: number, prefix = 'SF') => `${prefix}${String(shipped_at).slice(-10)}${id}`

/** The parcel's tracking events up to now, newest first. `from` and `to` are place names. */
export function trail(
  { shipped_at, received_at }: { shipped_at?: number; received_at?: number }, from: string, to: string, carrier = usualCarrier,
): { context: string; time: number }[] {
  const journey: [hours: number, context: string][] = [
    [0, `【${from}】${carrier}已收取快件`],
    [3, `【${from}】快件到达${from}转运中心，正在分拣`],
    [9, `快件离开${from}转运中心，发往${to}`],
    [22, `【${to}】快件到达${to}营业点`],
    [26, `【${to}】快件正在派送，请保持电话畅通`],
  ]
  const events = journey.map(([hours, context]) => ({ context, time: shipped_at! + hours * hour }))
  const end = received_at ?? Date.now()
  return [
    ...events.filter(({ time }) => time <= end),
    ...received_at ? [{ context: `【${to}】快件已签收，感谢使用${carrier}`, time: received_at }] : [],
  ].reverse()
}
