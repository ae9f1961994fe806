import { watch } from 'vue'
import { get } from '@/api'
import { useOrderPage } from '@/kits/orders/orderPage'
import { tellOrders, type Delivery } from './deliveries'

/** The courier that a page was opened for. The shop's orders hear what becomes of it. */
export function useDelivery() {
  const delivery = useOrderPage('order_code', (order_code, options) => get<Delivery>('getOt_deliveryDetail', { order_code }, options))
  watch(() => delivery.value, (now, before) => {
    if (before && now) tellOrders(now)
  })
  return delivery
}
