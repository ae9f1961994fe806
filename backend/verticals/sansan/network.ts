import type { Service } from '../../server/call'

/** A network of shops: the points of its members, and the vouchers these pay. */
export const network: Service = {}
