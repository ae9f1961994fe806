/*
 * Gathers the level, gift and order services into one list.
 */
import { gifts } from './gifts'
import { levels } from './levels'
import { orders } from './orders'

export default [levels, gifts, orders]
