/*
 * Gathers the services of the o2o area into one list as the default export and passes on
 * localBooks, so that other code can reach both through this module.
 */
import { buying } from './buying'
import { counter } from './counter'
import { couriers } from './couriers'
import { deliveries } from './deliveries'
import { goods } from './goods'
import { merchant } from './merchant'
import { merchantMoney } from './merchantMoney'
import { merchantOrders } from './merchantOrders'
import { orders } from './orders'
import { shops } from './shops'
import { vouchers } from './vouchers'

export { localBooks } from './books'

export default [shops, goods, buying, orders, vouchers, couriers, counter, merchant, merchantOrders, merchantMoney, deliveries]
