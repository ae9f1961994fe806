import type { Service } from '../../server/call'

/** Green passes: held, released, exchanged, listed and passed on. */
export const passes: Service = {}
