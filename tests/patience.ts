import { availableParallelism, loadavg } from 'node:os'

/**
 * The timeout of any client step, in ms. When selected journeys run (`IMPATIENT`), a wrong step should fail within seconds, scaled by the
 * machine's load. A full run uses a long timeout, so that its result doesn't depend on the machine.
 */
export const patience = () =>
  process.env.IMPATIENT ? Math.min(60_000, 5000 * Math.max(1, loadavg()[0]! / availableParallelism())) : 120_000

/** Settings that lengthen the client's own timeouts, so that a busy machine can't change an outcome. */
export const longTimeouts = {
  LOOKUP_TIMEOUT: '120000', LAUNCH_TIMEOUT: '120000', ADVERT_TIMEOUT: '120000', SIDE_TIMEOUT: '120000', FILE_TIMEOUT: '120000',
}
