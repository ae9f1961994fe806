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
  /** 1: paid with points. */
  coupon_type: Code
}

/**
 * The order endpoint and payment of each service. With `asks`, an amount's supplier decides whether points can be used. `deduced` returns
 * the order fields for the points deduction.
 */
const services = {
  bills: {
    endpoint: 'postRec_placeOrder', payment: recharges.payment, asks: true,
    deduced: (on: boolean, { voucher_price }: RechargeProduct) => ({ coupon_type: on ? 1 : '', voucher_price: on ? voucher_price : '' }),
  },
  coins: { endpoint: 'postRecTr_PlaceOrder', payment: coinRecharges.payment, asks: false, deduced: () => ({ coupon_type: 1 }) },
} as const

interface Settings<Data> {
  service: keyof typeof services
  /** The first is selected unless the query names another. Omitted if they have to be loaded. */
  companies?: readonly Company[]
  about: (options: CallOptions) => Call<RechargePageInfo>
  /** Requests a company's products. */
  products: (isp: number, options: CallOptions) => Call<Data>
  blocks: (data: Data, company: Company) => AmountBlock[]
  /** The query parameter for the initial account, and the storage key of the account used last. */
  account: 'rechargeTel' | 'rechargeElec' | 'rechargeGas'
}

/** The state of a page that tops up an account at one of several companies. `<RechargePage>` renders it around the page's own form. */
export function useRecharge<Data>({ service, companies: known, about, products, blocks, account }: Settings<Data>) {
  const { endpoint, payment, asks, deduced } = services[service]
  const { query } = usePage()
  const asked = Number(query.text('type'))
  const firstOf = (offered: readonly Company[] = []) => (offered.find(each => each.isp === asked) ?? offered[0])?.isp ?? 0
  /** Undefined while they load. */
  const companies = shallowRef(known)
  /** The selected company. */
  const isp = ref(firstOf(known))
  const company = computed(() => companies.value?.find(each => each.isp === isp.value))
  /** Cached by supplier, so that a late response can't be applied to another supplier's amount. */
  const rules = shallowReactive(new Map<RechargeProduct['source'], DeductionRule>())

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
    if (!asks) return true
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
    /** The saving compared with the face value. */
    get saved() {
      return decimal.add(topUp.chosen?.saving_money || 0, topUp.deduction.price)
    },

    /** Sets the companies once they are loaded. */
    offer(offered: readonly Company[]) {
      companies.value = offered
      isp.value = firstOf(offered)
    },

    choose(product: RechargeProduct) {
      topUp.chosen = product
      const { source } = product
      if (!asks) return
      void insist(() => joined<DeductionRule>('post', 'postRec_checkCoupon', { source }, { warning: false })).then(reply => {
        if (reply?.code === 200) rules.set(source, reply.data)
      })
    },

    /** Orders the selected amount. `more` holds the extra fields from the page's own form; for `agrees` see `useTopUp`. */
    order(more: object = {}, agrees?: () => Promise<unknown>) {
      const { chosen, deduction, account: charge_no, total: pay_price } = topUp
      const { id: product_id, point_price, coupon_price } = chosen!
      topUp.order({
        endpoint,
        fields: {
          isp: isp.value, charge_no, product_id, pay_price, use_coupon: deduction.on ? 1 : 0, point_price, coupon_price,
          ...deduced(deduction.on, chosen!), ...more,
        },
        order: ({ order_no, pay_price: due }: { order_no: string; pay_price: string }) => ({ order_no, pay_price: due }),
      }, agrees)
    },
  })
}

export type Recharge = ReturnType<typeof useRecharge>
