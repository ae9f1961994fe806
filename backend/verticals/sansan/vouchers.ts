import type { Service } from '../../server/call'

/** Vouchers with a price of the day. */
export const vouchers: Service = {}
