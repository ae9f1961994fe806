import { effectScope, watch } from 'vue'
import type { Call, CallOptions } from '@/api'
import { globalEvents } from '@/common/events'
import { showToast } from '@/common/feedback'
import { useLoaded, type Loaded } from '@/common/loaded'
import { goBack } from '@/common/navigation'
import { onForeground, onPageLoad, onPageShow, usePage, usePageTimer } from '@/stack/page'
import type { ShownOrders } from './orderSteps'

export interface OrderPage<Order> extends Loaded<Order>, ShownOrders<Order> {
  /** A deadline of the order has passed. Reloads it a second later: the last second still counts. */
  expire: () => void
}

/**
 * Loads the order whose number is in the page's query. The page closes if there is no number or the order is deleted. Lists lower in the
 * stack are notified of changes.
 *
 *     const order = useOrderPage('order_no', (order_no, options) => post<SupplyOrder>('postSu_orderDetail', { order_no }, options))
 */
export function useOrderPage<Data, Order extends object = Data & object>(
  key: string, request: (number: string, options: CallOptions) => Call<Data>, read?: (data: Data) => Order,
): OrderPage<Order> {
  const page = usePage()
  const number = page.query.text(key)
  const after = usePageTimer()
  const onceShown = usePageTimer({ waits: true })
  const loaded = useLoaded<Data, Order>(options => request(number, options), (data) => {
    const now = read ? read(data) : data as unknown as Order
    return now && order.complete ? order.complete(now) : now
  })

  onPageLoad(() => {
    if (number) return void loaded.load()
    showToast('订单出现异常,请联系管理员解决')
    after(1000, goBack)
  })

  // It may have been shipped while the client was in the background.
  onForeground(() => void (number && !gone && loaded.load()))

  /** The order was deleted, perhaps on a page above this one, so this page closes too. */
  let gone = false
  const leave = () => gone && after(500, goBack)
  onPageShow(leave)

  // Outlives the page: the user may have left it when a change is confirmed.
  effectScope(true).run(() => watch(() => loaded.value, (now, before) => {
    if (!now) return
    globalEvents.emit('orderRead', { number, order: now })
    const isCovered = !page.shown && !page.closed
    if (before && !isCovered && JSON.stringify(before) !== JSON.stringify(now)) globalEvents.emit('orderChanged', number)
  }))

  const order: OrderPage<Order> = Object.assign(loaded, {
    change(_order: Order, now: Partial<Order> | null) {
      if (now) return void (loaded.value = { ...loaded.value!, ...now })
      if (gone) return
      gone = true
      globalEvents.emit('orderDeleted', number)
      leave()
    },
    async reread() {
      await loaded.load()
      return !loaded.failed
    },
    expire: () => onceShown(1000, () => void loaded.load()),
    find: (wanted: unknown) => (wanted === number && !gone ? loaded.value : undefined),
    latest: () => (gone ? undefined : loaded.value),
  })
  return order
}
