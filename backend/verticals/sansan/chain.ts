import type { Service } from '../../server/call'

/** Members in lines, and the awards that these earn them. */
export const chain: Service = {}
