/** Lower and upper bound of how far the backend's clock is ahead of the phone's, in ms. */
let [least, most] = [-Infinity, Infinity]
let ahead = 0

/** Narrows the bounds of the clock offset with a response's Date header, which is precise to a second. */
export function noteTime(date: string | null, sentAt: number, now = Date.now()): void {
  // Old phones: they read the format of HTTP's Date header too.
  const second = date ? Date.parse(date) : NaN
  if (Number.isNaN(second)) return
  const [from, to] = [second - now, second + 1000 - sentAt]
  // Bounds that contradict the earlier ones mean that the phone's clock has been changed.
  const set = from > most || to < least
  least = set ? from : Math.max(least, from)
  most = set ? to : Math.min(most, to)
  ahead = least > 0 || most < 0 ? Math.round((least + most) / 2) : 0
}

/** The backend's current time in ms. Use it for any start time or deadline that the backend enforces. */
export const backendTime = () => Date.now() + ahead

/** Seconds left until a backend timestamp (Unix seconds); 0 once it has passed. */
export const secondsUntil = (moment: number | string) => Math.max(0, Number(moment) - backendTime() / 1000)
