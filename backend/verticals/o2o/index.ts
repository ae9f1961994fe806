import { counter } from './counter'
import { goods } from './goods'
import { orders } from './orders'
import { shops } from './shops'

export { localBooks } from './books'

export default [shops, goods, orders, counter]
