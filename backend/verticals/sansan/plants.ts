import type { Service } from '../../server/call'

/** Adopted plants: lots in a warehouse, the floor where members trade them, and computing power. */
export const plants: Service = {}
