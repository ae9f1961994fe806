import type { Service } from '../../server/call'

export default {
  member: {
    /** Parcels that wait for a surcharge, and the courier campaign. */
    postEx_checkOrder: () => ({ count: 0, supplement_index_pop: 0, express: { status: 0 } }),
  },
} satisfies Service
