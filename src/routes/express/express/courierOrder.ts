import { computed, reactive, shallowRef, watch } from 'vue'
import { post } from '@/api'
import { briefly } from '@/common/loaded'
import { jumpTo } from '@/common/navigation'
import { pointsName } from '@/common/settings'
import { known } from '@/common/utils'
import type { Fact } from '@/components/FactRows.vue'
import { useDeduction } from '@/kits/checkout/deduction'
import { usePaymentRoad } from '@/kits/payment/paymentRoad'
import { usePage, usePageTimer } from '@/stack/page'
import { courierPayment } from '../courierPayment'
import { lessOff, offerOf } from '../quotes'
import { modes, type ParcelForm } from './parcel'

const orders = '/express/order/index'

/** Computes a parcel's total (same-city deliveries get no discounts), then places and pays the order. */
export function useCourierOrder(form: ParcelForm) {
  const deduction = useDeduction(
    () => !form.sameCity && form.quote && { points: form.quote.point_price ?? 0, price: form.quote.coupon_price ?? 0 }, 'toast', { words: '积分不足' })
  watch(() => form.quote, () => void (deduction.wanted = false))

  const offer = computed(() => (form.quote && !form.sameCity ? offerOf(form.quote) : undefined))
  const discount = computed(() => offer.value?.amount ?? 0)
  const totalPrice = computed(() => (form.quote ? lessOff(form.quote.price, discount.value, deduction.price) : 0))

  const bill = computed((): Fact[] => [
    ['运费', known`￥${form.quote ? form.quote.price : 0}`],
    ['保价', `¥${form.premium}${form.premium ? '（已含在运费内）' : ''}`],
    [`抵扣${pointsName()}`, deduction.on ? `${deduction.points}${pointsName()}` : ''],
    [`${pointsName()}抵扣金额`, deduction.on ? `${deduction.price}元` : ''],
    ['优惠金额', `¥${discount.value}`],
    ['总费用', known`¥${totalPrice.value}`, 'strong'],
  ])

  const page = usePage()
  const later = usePageTimer()
  const reward = shallowRef<{ paid: Amount; points: Amount; award_point: Amount }>()
  const leave = () => jumpTo(orders, 4)

  const road = usePaymentRoad({
    ...courierPayment,
    deducted: () => deduction.points,
    onPasswordDeclined() {},
    leavesAfterApp: true,
    result(result, { order_sn, pay_price = '' }) {
      if (result !== 1 || page.closed) return { after: 1000, to: orders }
      const { points } = deduction
      const call = post<{ award_point?: Amount }>('postEx_detail', { order_sn }, { warning: false })
      void call.then(({ code, data }) => {
        const { award_point = 0 } = code === 200 ? data : {}
        if (Number(award_point) > 0) reward.value = { paid: pay_price, points, award_point }
      })
      // Leave if there is no reward to show by then: a form that stayed open would look unpaid.
      const ended = briefly(call.ended)
      return { after: 1000, to: () => void ended.then(() => later(0, () => reward.value || leave())) }
    },
  })

  function place() {
    const { parcel } = form
    const quote = form.quote!
    const { coupon_price = 1, point_price = 0 }: Partial<typeof quote> = form.sameCity ? {} : quote
    road.placeOrder({
      endpoint: 'postEx_create',
      fields: {
        express_type: modes[parcel.current]!.express_type, price: totalPrice.value, ...form.orderFields(quote),
        use_coupon: deduction.on ? 1 : 0, coupon_price, point_price,
        company_discount: discount.value,
      },
      order: ({ order_sn, price }: { order_sn: string; price: string }) => ({ order_sn, pay_price: price }),
      sum: totalPrice.value,
      holds: [deduction.held],
    })
  }

  return reactive({ deduction, offer, totalPrice, bill, reward, road, place, leave })
}
