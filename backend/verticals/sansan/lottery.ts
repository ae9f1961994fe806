import type { Service } from '../../server/call'

/** Groups that draw who gets the goods. */
export const lottery: Service = {}
