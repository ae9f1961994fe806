import { reactive, shallowReactive } from 'vue'
import { insist, post } from '@/api'
import { showToast } from '@/common/feedback'
import { checkoutAddress, pickedAddress, type UserAddress } from '@/kits/checkout/checkoutAddress'
import type { CheckoutLine } from '@/kits/checkout/checkoutLines'

type Amount = string | number

/** Something that the buyer of some goods is asked for, such as a name to engrave. */
export interface OrderParameter {
  id: Amount
  param_name: string
  /** What to enter; the complaint, too, when that is missing. */
  prompts: string
  require_type: number | string
}

export interface QuotedGoods {
  goods_id: Amount
  /** Not every service tells it. */
  goods_sku_id?: Amount
  spec_img: string
  title: string
  sku_name: string
  price: Amount
  points?: Amount
  number: Amount
  param_form?: OrderParameter[]
}

/** What the goods of one merchant come to. */
export interface QuotedMerchant {
  spid: Amount
  merchant_logo: string
  merchant_name: string
  sku_list: QuotedGoods[]
  express_price: Amount
  /** Why they can't be ordered; empty when they can. */
  prompt: string
  count_number: Amount
  total_price: Amount
  total_points?: Amount
}

export interface AmountRow {
  alias: string
  value: Amount
  /** 2 the coupon, 3 a row that doesn't show. */
  type: Amount
  /** Under which name the order gives the value back. */
  field: string
}

/** What the backend makes of the lines of a checkout. */
export interface MallQuote {
  payId: string
  goods_type: Amount
  preferential_type: Amount
  /** 1: plants to adopt. */
  is_renzhong_goods: Amount
  every_biz_money: QuotedMerchant[]
  date_list: AmountRow[]
  params: { total_money: string; total_deduce_money: string }
  /** 1: points may pay a part. */
  is_open_deduce: Amount
  deduce?: { points: Amount; deduce_value: string; deduce_price: Amount }
}

const one = (flag: Amount | undefined) => Number(flag) === 1

/** Which line a quoted row stands for: rows don't name their SKU, but come in the order of the lines. */
function lineOf(row: QuotedGoods, quote: MallQuote, lines: readonly CheckoutLine[]): CheckoutLine | undefined {
  const same = (goods: { goods_id: Amount }) => String(goods.goods_id) === String(row.goods_id)
  const own = lines.filter(same)
  return own.find(line => String(line.goods_sku_id) === String(row.goods_sku_id))
    ?? own[quote.every_biz_money.flatMap(merchant => merchant.sku_list).filter(same).indexOf(row)]
}

/**
 * What a checkout of the mall is about to order. Whatever its user changes shows at once and is priced by the
 * backend; what it refuses goes back to how it was. What they have typed outlives every new quote.
 */
export function useMallCheckout(lines: readonly CheckoutLine[], refused: (reason: string) => void) {
  /** What the quote was made for. */
  let quoted = { lines, coupons_id: '' as Amount }
  let [asked, applied] = [0, 0]

  const order = shallowReactive({
    lines,
    coupons_id: '' as Amount,
    /** null: there is none; nothing while it isn't known. */
    address: undefined as UserAddress | null | undefined,
    quote: undefined as MallQuote | undefined,
    /** A price is on its way. */
    asking: false,
    /** The price of what shows could not be learnt. */
    failed: false,
    deduceFalg: false,
    /** How adopted plants are looked after: 0 there are none, 1 for a fixed term, 2 until further notice. */
    manage_type: 0 as 0 | 1 | 2,
    remarks: reactive<Record<Amount, string>>({}),
    /** By the parameter's id. */
    answers: reactive<Record<Amount, string>>({}),

    get deducts(): boolean {
      return order.deduceFalg && one(order.quote?.is_open_deduce)
    },
    get totalPrice(): string {
      const { total_money = '', total_deduce_money = '' } = order.quote?.params ?? {}
      return order.deducts ? total_deduce_money : total_money
    },
    get totalPoints(): Amount {
      return order.deducts ? order.quote?.deduce?.points ?? 0 : 0
    },
    get parameters(): (OrderParameter & { goods_id: Amount })[] {
      return order.quote?.every_biz_money.flatMap(({ sku_list }) =>
        sku_list.flatMap(({ goods_id, param_form }) => (param_form ?? []).map(each => ({ ...each, goods_id })))) ?? []
    },

    load, numberChage, numberOf, chooseCoupons, placingFields,
  })

  /** For each time the page shows: finds out where the order goes, and what it costs there. */
  async function load() {
    order.asking = true
    order.address = pickedAddress() ?? order.address
    const address = await checkoutAddress()
    if (address === undefined) {
      order.asking = false
      order.failed = true
      return showToast('网络状态不好~')
    }
    order.address = address
    await getOrder(refused)
  }

  async function getOrder(refuse: (reason: string) => void) {
    const question = ++asked
    const { lines, coupons_id, address } = order
    order.asking = true
    order.failed = false
    const reply = await insist(() => post<MallQuote>('postSh_orderExpenses', {
      goods_list: [lines], address_id: address?.id ?? '', coupon_ids: String(coupons_id), is_select: coupons_id ? 1 : 0,
    }, { warning: false }))
    if (reply?.code === 200 && question > applied) {
      applied = question
      quoted = { lines, coupons_id }
      resSetFun(reply.data)
    }
    if (question !== asked) return
    order.asking = false
    if (reply?.code === 200) return
    Object.assign(order, quoted)
    if (reply) return refuse(reply.msg || (reply.data as { errMsg?: string } | null)?.errMsg || '')
    order.failed = true
    showToast('网络状态不好~')
  }

  function resSetFun(quote: MallQuote) {
    order.quote = quote
    order.manage_type = one(quote.is_renzhong_goods) ? order.manage_type || 2 : 0
  }

  function numberOf(row: QuotedGoods): number {
    return lineOf(row, order.quote!, order.lines)?.number ?? Number(row.number)
  }

  function numberChage(row: QuotedGoods, step: 1 | -1, refuse: (reason: string) => void) {
    const changed = lineOf(row, order.quote!, order.lines)
    order.lines = order.lines.map(line => (line === changed ? { ...line, number: line.number + step } : line))
    void getOrder(refuse)
  }

  function chooseCoupons(u_id: Amount) {
    order.coupons_id = u_id
    void getOrder(refused)
  }

  function placingFields() {
    const { payId, every_biz_money, date_list, preferential_type } = order.quote!
    const form = order.parameters.map(({ param_name, id, goods_id }) => ({ param_name, param_value: order.answers[id] ?? '', id, goods_id }))
    return {
      pay_unionId: payId,
      address_id: order.address!.id,
      spid_list: every_biz_money.map(({ spid }) => ({ remarks: order.remarks[spid] ?? '', spid })),
      ...Object.fromEntries(date_list.map(({ field, value }) => [field, value])),
      is_deduce: order.deducts ? 1 : 0,
      preferential_type,
      coupons_id: String(order.coupons_id),
      deduce_type: '',
      ...form.length && { form_list: form.filter(({ param_value }) => param_value) },
      manage_type: order.manage_type,
    }
  }

  return order
}
