import type { Service } from '../../server/call'

/** The group-buy zone: its packages and what is sold on consignment. */
export const zone: Service = {}
