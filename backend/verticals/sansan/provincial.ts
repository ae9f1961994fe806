import type { Service } from '../../server/call'

/** Who has brought along whom in a province. */
export const provincial: Service = {}
