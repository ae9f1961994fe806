import { ownBooks } from '../../books'
import { minute } from '../../times'
import { seedTasks, seedWorkers } from './seed'

/** Jobs that users do for each other, and who may do them. */
export const hallBooks = ownBooks(() => ({
  orders: seedTasks(),
  workers: seedWorkers(),
  /** Whether a task has to name the community that it is for. */
  openProperty: false,
  /** How long the operator takes to decide on an application, or on work that its publisher has refused. */
  pace: 10 * minute,
}))
