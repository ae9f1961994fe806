import { get } from '@/api'
import { ask, reasonOf } from '@/common/feedback'
import { goBack, jumpTo } from '@/common/navigation'
import { isLogin } from '@/common/session'
import { usePaymentRoad } from '@/kits/payment/paymentRoad'
import { onPageLoad, usePage } from '@/stack/page'
import type { Booking } from './booking'
import { deliveryList, deliveryPayment, tellOrders } from './deliveries'

/** A shop that owes a supplement can't book another delivery until it is paid. */
export function useSupplementCheck() {
  const page = usePage()
  onPageLoad(async () => {
    if (!isLogin()) return
    const reply = await get('getOt_checkOrder', undefined, { warning: false })
    if (reply.code === 200) return
    if (await ask(reasonOf(reply), { page, title: '信息提示' })) jumpTo(deliveryList, 4)
    else if (!page.closed) goBack()
  })
}

/** Books and pays a delivery. Every result leads to the list, where an unpaid one can still be paid. */
export function useBookingPayment(booking: Booking, order_no: string) {
  const road = usePaymentRoad({
    ...deliveryPayment, request: undefined, closesSilently: [], onPasswordDeclined() {}, leavesAfterApp: true,
    result() {
      tellOrders({ order_no })
      return { after: 1000, to: deliveryList }
    },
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
      sum: quote.freight,
    })
  }

  return { road, place }
}
