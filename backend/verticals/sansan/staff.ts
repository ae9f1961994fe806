import type { Service } from '../../server/call'

/** Who looks after the network's shops: their team, their figures and their visits. */
export const staff: Service = {}
