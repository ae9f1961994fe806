import type { Shipment } from './ShipmentTrace.vue'
import type { TraceStep } from './TraceSteps.vue'

/** A parcel's tracking data as the backend sends it. A parcel that the carrier hasn't picked up yet may have no `trail`. */
export interface ExpressTrace {
  goods_img?: string | null
  express_no?: string | null
  company_name?: string | null
  /** Newest event first. */
  trail?: { state?: string | null; data?: { context: string; time: string }[] | '' | null } | [] | '' | null
}

const trailOf = (trace: ExpressTrace | null) => (trace?.trail && !Array.isArray(trace.trail) ? trace.trail : undefined)

export const stepsOf = (trace: ExpressTrace | null): TraceStep[] =>
  (trailOf(trace)?.data || []).map(({ context, time }) => ({ text: context, time }))

/** `number` is the tracking number that the trace was requested for. */
export const shipmentOf = (trace: ExpressTrace | null, number: string): Shipment => ({
  picture: trace?.goods_img ?? undefined, state: trailOf(trace)?.state ?? '', number: trace?.express_no || number,
  carrier: trace?.company_name ?? '', steps: stepsOf(trace),
})
