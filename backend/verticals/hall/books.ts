import { ownBooks } from '../../books'
import { minute } from '../../times'
import { seedTasks, seedWorkers } from './seed'

/** Tasks that users do for each other, and the workers who may take them. */
export const hallBooks = ownBooks(() => ({
  orders: seedTasks(),
  workers: seedWorkers(),
  /** Whether a task must name its residential community. */
  openProperty: false,
  /** How long the operator takes to decide on an application, or on work that the publisher rejected. */
  pace: 10 * minute,
}))
