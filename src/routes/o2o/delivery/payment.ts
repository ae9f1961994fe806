import { get } from '@/api'
import { ask } from '@/common/feedback'
import { goBack, jumpTo } from '@/common/navigation'
import { isLogin } from '@/common/session'
import { usePaymentRoad, type PayOrder, type Question } from '@/kits/payment/paymentRoad'
import { onPageLoad, usePage } from '@/stack/page'
import type { Booking } from './booking'
import { askDelivery, deliveryList, deliveryPayment, isUnpaid, tellOrders, type Delivery, type DeliveryRow } from './deliveries'

/** Who owes a supplement books nobody else before it is paid. */
export function useSupplementCheck() {
  const page = usePage()
  onPageLoad(async () => {
    if (!isLogin()) return
    const { code, msg } = await get('getOt_checkOrder', undefined, { warning: false })
    if (code === 200) return
    if (await ask(msg, { page, title: '信息提示' })) jumpTo(deliveryList, 4)
    else if (!page.closed) goBack()
  })
}

/** Books the courier and pays them. However that ends, the list shows it, and there an unpaid one can be paid. */
export function useBookingPayment(booking: Booking, order_no: string) {
  const leave = () => {
    tellOrders({ order_no })
    jumpTo(deliveryList, 4)
  }

  const road = usePaymentRoad({
    ...deliveryPayment, request: undefined, closesSilently: [], result: () => ({ after: 1000, to: leave }), leavesUnheard: true,
  })

  function place() {
    const quote = booking.quote!
    const fields = {
      ...booking.request(), remark: booking.remark, kdn_pre_order_code: quote.kdnPreOrderCode, intra_code: quote.intraCode,
    }
    road.placeOrder({
      endpoint: 'postOt_orderCreate',
      fields,
      order: ({ order_code }: { order_code: string }) => ({ order_code, pay_price: quote.freight }),
      find: findDelivery(fields, { freight: quote.freight, channel_name: quote.channel_name }),
    })
  }

  return { road, place }
}

/** Finds a courier whose booking was sent but not answered: the newest unpaid one for the same order and parties, if all else fits, too. */
function findDelivery(fields: object, quote: Pick<Delivery, 'freight' | 'channel_name'>): Question<PayOrder | undefined> {
  const wanted = { ...fields, ...quote } as Record<string, unknown>
  const fits = (given: object, names: readonly string[]) => names.every(name => {
    const value = (given as Record<string, unknown>)[name]
    return String(value ?? '') === String(wanted[name] ?? '') || Number(value) === Number(wanted[name])
  })
  return {
    endpoint: 'getOt_deliveryList',
    method: 'get',
    fields: { page: 1, page_size: 10, cloud_status: '' },
    answer: () => undefined,
    next({ list }: { list: DeliveryRow[] }) {
      const found = list.find(row => isUnpaid(row) && fits(row, ['order_no', 'sender', 'sender_address', 'receiver', 'receiver_address']))
      return found && askDelivery(found.order_code, delivery => (
        fits(delivery, ['freight', 'channel_name', 'total_weight', 'total_volume', 'appointment_type', 'remark'])
          ? { order_code: delivery.order_code, pay_price: delivery.freight } : undefined))
    },
  }
}
