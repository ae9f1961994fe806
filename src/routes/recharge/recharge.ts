import { computed, reactive, ref, shallowReactive, shallowRef, watch } from 'vue'
import { insist, insistent, joined, type Call, type CallOptions } from '@/api'
import { useLoaded } from '@/common/loaded'
import { decimal } from '@/common/utils'
import { useTopUp } from '@/kits/topUp/topUp'
import { onPageLoad, usePage } from '@/stack/page'
import type { Company } from './companies'
import type { AmountBlock, RechargePageInfo, RechargeProduct } from './products'
import { coinRecharges, recharges } from './rechargeOrders'

interface DeductionRule {
  coupon_switch: Code
  /** 1: by points. */
  coupon_type: Code
}

/** What the services of phones and bills and of coins want to know of an order that points pay a part of, or don't. */
const services = {
  bills: {
    endpoint: 'postRec_placeOrder', payment: recharges.payment,
    deduced: (on: boolean, { voucher_price }: RechargeProduct) => ({ coupon_type: on ? 1 : '', voucher_price: on ? voucher_price : '' }),
  },
  coins: { endpoint: 'postRecTr_PlaceOrder', payment: coinRecharges.payment, deduced: () => ({ coupon_type: 1 }) },
} as const

/** 0 is a source like any other. */
const hasSource = (source: RechargeProduct['source']): source is Amount => (source ?? '') !== ''

interface Settings<Data> {
  service: keyof typeof services
  /** The first shows, unless the query names another; none while they aren't known. */
  companies?: readonly Company[]
  about: (options: CallOptions) => Call<RechargePageInfo>
  /** What a company sells. */
  products: (isp: number, options: CallOptions) => Call<Data>
  blocks: (data: Data, company: Company) => AmountBlock[]
  /** The account to begin with stands under this name in the query, and on the phone the last one that was used. */
  account: 'rechargeTel' | 'rechargeElec' | 'rechargeGas'
}

/** A page on which an account at one of several companies is topped up; `<RechargePage>` draws it around the page's own form. */
export function useRecharge<Data>({ service, companies: known = [], about, products, blocks, account }: Settings<Data>) {
  const { endpoint, payment, deduced } = services[service]
  const { query } = usePage()
  const asked = Number(query.text('type'))
  const companies = shallowRef(known)
  /** The one that shows. */
  const isp = ref((known.find(each => each.isp === asked) ?? known[0])?.isp ?? 0)
  const company = computed(() => companies.value.find(each => each.isp === isp.value))
  /** By who delivers, so that an answer that comes late says nothing of another amount. */
  const rules = shallowReactive(new Map<Amount, DeductionRule>())

  const topUp = useTopUp<RechargeProduct>({
    payment,
    orders: payment.page,
    keptAs: account,
    price: ({ sale_price }) => sale_price,
    offer: ({ source, point_price: points, coupon_price: price }) => isDeducted(source) && { points, price },
    shortage: 1,
  })
  topUp.account = query.text(account)

  function isDeducted(source: RechargeProduct['source']) {
    if (!hasSource(source)) return true
    const { coupon_switch, coupon_type } = rules.get(source) ?? {}
    return Number(coupon_switch) === 1 && Number(coupon_type) === 1
  }

  const page = useLoaded(options => insistent(() => about(options)))
  const amounts = useLoaded(options => products(isp.value, options), data => blocks(data, company.value!))
  onPageLoad(() => {
    void page.load()
    if (isp.value) void amounts.load()
  })
  watch(isp, () => {
    topUp.chosen = amounts.value = undefined
    void amounts.load()
  }, { flush: 'sync' })

  return reactive({
    companies,
    isp,
    company,
    topUp,
    page,
    amounts,
    /** What it costs less than its face value. */
    get saved() {
      return decimal.add(topUp.chosen?.saving_money || 0, topUp.deduction.price)
    },

    choose(product: RechargeProduct) {
      topUp.chosen = product
      const { source } = product
      if (!hasSource(source)) return
      void insist(() => joined<DeductionRule>('post', 'postRec_checkCoupon', { source }, { warning: false })).then(reply => {
        if (reply?.code === 200) rules.set(source, reply.data)
      })
    },

    /** Orders what is chosen; `more` is what the page's own form adds. */
    order(more: object = {}) {
      const { chosen, deduction, account: charge_no, total: pay_price } = topUp
      const { id: product_id, point_price, coupon_price } = chosen!
      topUp.order({
        endpoint,
        fields: {
          isp: isp.value, charge_no, product_id, pay_price, use_coupon: deduction.on ? 1 : 0, point_price, coupon_price,
          ...deduced(deduction.on, chosen!), ...more,
        },
        order: ({ order_no, pay_price: due }: { order_no: string; pay_price: string }) => ({ order_no, pay_price: due }),
      })
    },
  })
}

export type Recharge = ReturnType<typeof useRecharge>
