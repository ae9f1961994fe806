/*
 * Combines the sending and the order handlers into one service list.
 */
import { orders } from './orders'
import { sending } from './sending'

export default [sending, orders]
