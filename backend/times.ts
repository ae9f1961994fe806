export const minute = 60_000
export const hour = 60 * minute
export const day = 24 * hour

/** Timestamps are sent in whole seconds. */
export const seconds = (time: number) => Math.floor(time / 1000)

/** Formats a time in the operator's time zone, regardless of the machine's. */
export const timeText = (time: number | undefined) => (time ? new Date(time + 8 * hour).toISOString().slice(0, 19).replace('T', ' ') : '')
