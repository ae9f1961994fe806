/** By how much the backend's clock can be ahead of the phone's, in ms: at least and at most. */
let [least, most] = [-Infinity, Infinity]
let ahead = 0

/** Each answer names the second in which it was given, which narrows down what the phone's clock is off by. */
export function noteTime(date: string | null, sentAt: number, now = Date.now()): void {
  // Old phones: they read the format of HTTP's Date header too.
  const second = date ? Date.parse(date) : NaN
  if (Number.isNaN(second)) return
  const [from, to] = [second - now, second + 1000 - sentAt]
  // Where they contradict each other, somebody has set the phone's clock.
  const set = from > most || to < least
  least = set ? from : Math.max(least, from)
  most = set ? to : Math.min(most, to)
  ahead = least > 0 || most < 0 ? Math.round((least + most) / 2) : 0
}

/** The time that counts for whatever begins or ends on the backend, in ms. */
export const backendTime = () => Date.now() + ahead

/** How long it is until one of its moments, which come in seconds; 0 once that is over. */
export const secondsUntil = (moment: number | string) => Math.max(0, Number(moment) - backendTime() / 1000)
