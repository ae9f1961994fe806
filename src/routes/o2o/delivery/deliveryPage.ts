import { watch } from 'vue'
import { get } from '@/api'
import { useOrderPage } from '@/kits/orders/orderPage'
import { useOrderSteps, type OrderPayment } from '@/kits/orders/orderSteps'
import { usePage } from '@/stack/page'
import { askDelivery, deliveryPayment, tellOrders, type Delivery } from './deliveries'

/** Loads the delivery named in the page's query and provides its actions. Changes also refresh the shop's order. */
export function useDelivery(payment: Partial<OrderPayment<Delivery>> = {}) {
  const order_code = usePage().query.text('order_code')
  const delivery = useOrderPage('order_code', (order_code, options) => get<Delivery>('getOt_deliveryDetail', { order_code }, options))
  watch(() => delivery.value, (now, before) => {
    if (before && now) tellOrders(now)
  })
  const steps = useOrderSteps(delivery, {
    name: () => ({ order_code }),
    read: () => askDelivery(order_code, delivery => delivery),
    payment: { ...deliveryPayment, ...payment },
  })
  return { order_code, delivery, steps }
}
