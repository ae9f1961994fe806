import { cards } from './cards'
import { orders } from './orders'

export default [orders, cards]
