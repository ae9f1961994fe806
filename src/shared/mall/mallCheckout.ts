import { computed, reactive, ref } from 'vue'
import { post } from '@/api'
import { ask } from '@/common/feedback'
import { goBack } from '@/common/navigation'
import { useCheckout } from '@/kits/checkout/checkout'
import { useDeduction } from '@/kits/checkout/deduction'
import { useQuantities } from '@/kits/checkout/quantities'
import { quotedAmounts, type AmountRow, type QuotedGoods, type QuotedMerchant } from '@/kits/checkout/quote'
import type { CheckoutLine } from '@/kits/goods/checkoutLines'
import type { PaymentSettings } from '@/kits/payment/paymentRoad'
import { mallPayment, placedMallOrder } from './payment'
import { usePage } from '@/stack/page'

/** An extra field that the buyer fills in, such as a name to engrave. */
export interface OrderParameter {
  id: Id
  param_name: string
  /** The placeholder, and also the error message if the field is left empty. */
  prompts: string
  require_type: number | string
}

interface MallGoods extends QuotedGoods {
  goods_id: Id
  param_form?: OrderParameter[]
  green_pass_unit?: Amount
}

/** The backend's price calculation for the lines of a checkout. */
export interface MallQuote {
  payId: string
  /** 13: payable from the balance only. */
  goods_type: Code
  preferential_type: Code
  /** 1: plants to adopt. */
  is_renzhong_goods: Code
  every_biz_money: (QuotedMerchant<MallGoods> & { spid: Id })[]
  date_list: AmountRow[]
  params: { total_money: string; total_deduce_money: string }
  /** 1: part of the price can be paid with points. */
  is_open_deduce: Code
  deduce?: { points: Amount; deduce_value: string; deduce_price: Amount }
  /** The cost in passes, in a raffle. */
  total_green_pass?: Amount
}

interface CheckoutSettings {
  /** Extra fields for all requests. */
  fields?: object
  /** False if the page offers no choice of custody for adopted plants. */
  hasCustody?: boolean
  payment?: Partial<PaymentSettings>
}

const one = (flag: Code | undefined) => Number(flag) === 1

/** The checkout for mall goods. The buyer's input is kept when the quote reloads. */
export function useMallCheckout(lines: readonly CheckoutLine[], { fields, hasCustody = true, payment }: CheckoutSettings = {}) {
  const page = usePage()
  /** Keyed by parameter id. */
  const answers = reactive<Record<Id, string>>({})
  /** How adopted plants are looked after: 1 for a fixed term, 2 until further notice. */
  const custody = ref<1 | 2>(2)

  const order = useCheckout({
    missing: !lines.length,
    wish: { lines, coupons_id: '' as Id },
    without: { coupons_id: '' },
    quote: ({ lines, coupons_id }, address, options) => post<MallQuote>('postSh_orderExpenses', {
      goods_list: [lines], address_id: address?.id ?? '', coupon_ids: String(coupons_id), is_select: coupons_id ? 1 : 0, ...fields,
    }, options),
    refused,
    prompt: ({ every_biz_money }) => every_biz_money.findLast(({ prompt }) => prompt)?.prompt,
    payment: { ...mallPayment, result: { page: '/pages/order/orderResult', after: 1200 }, ...payment },
  })

  const deduction = useDeduction(() => {
    const { is_open_deduce, deduce } = order.quote ?? {}
    return one(is_open_deduce) && deduce && { points: deduce.points, price: deduce.deduce_price }
  })

  const parameters = computed(() => order.quote?.every_biz_money.flatMap(({ sku_list }) =>
    sku_list.flatMap(({ goods_id, param_form }) => (param_form ?? []).map(each => ({ ...each, goods_id })))) ?? [])

  const totalPrice = computed(() => {
    const { total_money = '', total_deduce_money = '' } = order.quote?.params ?? {}
    return deduction.on ? total_deduce_money : total_money
  })

  async function refused(reason: string) {
    if (await ask(reason, { page, title: '下单失败', cancel: false })) goBack()
  }

  const payOrder = () => order.pay((quote, address) => {
    const missing = parameters.value.find(({ id, require_type }) => one(require_type) && !answers[id])
    return missing ? missing.prompts : {
      endpoint: 'postSh_placeOrder',
      fields: { ...placingFields(quote), address_id: address.id },
      order: placedMallOrder,
      amount: totalPrice.value,
      holds: [deduction.held, order.wish.coupons_id ? '优惠券' : ''],
      payment: Number(quote.goods_type) === 13 ? { payType: 3 } : {},
    }
  })

  function placingFields({ payId, every_biz_money, date_list, preferential_type, is_renzhong_goods }: MallQuote) {
    const form = parameters.value.map(({ param_name, id, goods_id }) => ({ param_name, param_value: answers[id] ?? '', id, goods_id }))
    return {
      pay_unionId: payId,
      spid_list: every_biz_money.map(({ spid }) => ({ remarks: order.remarks[spid] ?? '', spid })),
      ...quotedAmounts(date_list),
      is_deduce: deduction.on ? 1 : 0,
      preferential_type,
      coupons_id: String(order.wish.coupons_id),
      deduce_type: '',
      ...fields,
      ...form.length && { form_list: form.filter(({ param_value }) => param_value) },
      manage_type: hasCustody && one(is_renzhong_goods) ? custody.value : 0,
    }
  }

  return {
    order, deduction, answers, custody, parameters, totalPrice, payOrder,
    quantities: useQuantities(order, quote => quote.every_biz_money.flatMap(({ sku_list }) => sku_list)),
    chooseCoupons: (coupons_id: Id) => order.change({ coupons_id }, refused),
  }
}
