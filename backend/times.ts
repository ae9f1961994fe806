/** Times are written in the operator's time zone, whatever the machine's. */
export const timeText = (time: number | undefined) => (time ? new Date(time + 8 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ') : '')
