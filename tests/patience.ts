import { availableParallelism, loadavg } from 'node:os'

/**
 * How many milliseconds a client may take for anything. Who runs chosen journeys wants to hear of a wrong step
 * within seconds, but on a busy machine everything takes longer. Whoever runs all wants no result that hangs on the machine.
 */
export const patience = () =>
  process.env.IMPATIENT ? Math.min(60_000, 5000 * Math.max(1, loadavg()[0]! / availableParallelism())) : 120_000
