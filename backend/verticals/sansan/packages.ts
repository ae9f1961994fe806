import type { Service } from '../../server/call'

/** Packages whose points are released into the balance and the mall's points. */
export const packages: Service = {}
