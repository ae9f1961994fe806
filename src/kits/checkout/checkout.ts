import { reactive, shallowReactive, watch } from 'vue'
import { insistent, settled, type Call, type CallOptions } from '@/api'
import { globalEvents, onGlobalEvent } from '@/common/events'
import { failureOf, reasonOf, showToast } from '@/common/feedback'
import { goBack } from '@/common/navigation'
import { briefly } from '@/common/loaded'
import { onReconnect } from '@/common/reconnect'
import { addressText } from '@/common/userAddress'
import { checkoutAddress, pickedAddress, type UserAddress } from '@/kits/address/checkoutAddress'
import { checkoutLines } from '@/kits/goods/checkoutLines'
import { usePaymentRoad, type NewOrder, type PaymentSettings, type PayOrder } from '@/kits/payment/paymentRoad'
import { onPageLoad, onPageShow, onPageUnload, usePageTimer } from '@/stack/page'

interface CheckoutSettings<Quote, Wish extends object> {
  /** The page was opened without anything to order: it shows a toast and goes back. */
  missing?: boolean
  /** The user's choices that affect the price, such as quantities or a coupon. */
  wish?: Wish
  /** The wish without what only one order can have, such as a coupon: quoted if an unpaid order of this form may hold it. */
  without?: Partial<Wish>
  /** Requests the price. */
  quote: (wish: Wish, address: UserAddress | null, options: CallOptions) => Call<Quote>
  /** The order can't be quoted without an address. */
  pricedByAddress?: boolean
  /** The price doesn't depend on the address, so the quote doesn't wait for one. */
  pricedAnywhere?: boolean
  /** False if nothing is shipped; a function if the quote decides. */
  ships?: false | ((quote?: Quote) => boolean)
  /** Returns the reason if the quoted goods can't be ordered. */
  prompt?: (quote: Quote) => string | undefined
  payment: PaymentSettings
  /**
   * Called if the backend refuses the quote that loads with the page. By default shows the reason, and goes back if the refusal is final
   * (code 500 with data): against any other, another address may help.
   */
  refused?: (reason: string) => void
}

/** What an order takes from its address, whose record may have other fields. */
const destination = (address?: UserAddress | null) =>
  address && JSON.stringify([address.id, address.name, address.mobile, addressText(address)])

/**
 * Runs a checkout from opening to payment. It loads the address, requests a quote each time the page is shown, and passes the order to the
 * payment flow; `<CheckoutPage :order>` renders the common parts. The page supplies its requests and fields and renders its rows:
 *
 *     const order = useCheckout({
 *       quote: (_, address, options) => post<Quote>('postMe_orderExpenses', { goods_sku_id }, options),
 *       payment: { endpoint: 'postMe_handlePay', kind: 'vipShop', stateOf, result: { page: '/member/order/orderResult', after: 600 } },
 *     })
 *     const payOrder = () => order.pay((quote, address) => ({ endpoint: 'postMe_placeOrder', fields: { address_id: address.id }, … }))
 *
 * The user's changes are shown at once and quoted by the backend; a refused change is reverted.
 */
export function useCheckout<Quote, Wish extends object = object>(settings: CheckoutSettings<Quote, Wish>) {
  const later = usePageTimer()
  const road = usePaymentRoad(settings.payment)
  const leave = (reason: string) => {
    showToast(reason)
    later(1000, goBack)
  }

  /** The wish that the current quote is for. */
  let quoted = settings.wish ?? {} as Wish
  let [asked, applied] = [0, 0]
  /** Address requests in flight. Each is followed by a new quote, so an earlier quote's response doesn't end the loading state. */
  let finding = 0
  /** Why the address book couldn't be read. */
  let addressFailure = ''

  const order = shallowReactive({
    road,
    wish: quoted,
    /** Null if there is no address, undefined while it is unknown. */
    address: undefined as UserAddress | null | undefined,
    quote: undefined as Quote | undefined,
    /** A quote is loading. */
    asking: false,
    /** The current order could not be quoted. */
    failed: false,
    reason: '',
    /** The buyer's note for each merchant. */
    remarks: reactive<Record<string | number, string>>({}),
    get ships(): boolean {
      return typeof settings.ships === 'function' ? settings.ships(order.quote) : settings.ships ?? true
    },
    get quoted(): Wish {
      return quoted
    },
    load, change, pay,
  })

  onPageLoad(() => {
    if (!settings.missing) return
    showToast('缺少必要参数')
    later(1000, goBack)
  })

  onPageShow(() => {
    if (settings.missing || road.locked) return
    void (road.placed ? recheckAddress() : load())
  })

  // An order that was placed before may be waiting below the address book with its payment panel open.
  onGlobalEvent('addressPicked', id => {
    if (order.ships && String(id) !== String(order.address?.id)) road.dismiss()
  })

  onReconnect(() => order.failed && void load())
  onPageUnload(checkoutLines.remove)
  watch(() => road.placed?.order, placed => {
    if (!placed) return
    checkoutLines.remove()
    globalEvents.emit('ordered')
  })

  /** Loads the address, then the quote for it. */
  async function load() {
    order.asking = true
    if (settings.pricedAnywhere) void findAddress().then(found => found || !order.ships || lost(addressFailure))
    else if (settings.ships !== false) {
      finding++
      let found: boolean | undefined
      const search = findAddress().then(answer => (found = answer))
      await briefly(search)
      // A slow address book doesn't hide the goods: they are quoted for the address known so far, and then again. Only the second quote may
      // close the page.
      const canQuote = order.address || !settings.pricedByAddress
      if (found === undefined && !order.quote && canQuote) void getQuote(() => {})
      await search
      finding--
      if (!found && typeof settings.ships !== 'function') return lost(addressFailure)
      await getQuote(settings.refused, settings.refused ?? leave)
      if (!found && order.ships) lost(addressFailure)
      return
    }
    await getQuote(settings.refused, settings.refused ?? leave)
  }

  /**
   * An unpaid order exists. It isn't quoted again, since it may hold the last item in stock; but with another address the next tap means
   * another order.
   */
  async function recheckAddress() {
    const before = destination(order.address)
    if (!order.ships || !await findAddress() || road.locked || destination(order.address) === before) return
    road.dismiss()
    if (!settings.pricedAnywhere) await getQuote()
  }

  async function findAddress(): Promise<boolean> {
    order.address = pickedAddress() ?? order.address
    const address = await checkoutAddress(reason => (addressFailure = reason))
    if (address !== undefined) order.address = address
    return address !== undefined
  }

  function lost(text: string) {
    order.asking = finding > 0
    order.failed = true
    order.reason = ''
    showToast(text)
  }

  /** True if a quote has arrived. */
  async function getQuote(refuse: (reason: string) => void = showToast, refuseFinally = refuse) {
    const question = ++asked
    const { wish, address = null } = order
    order.asking = Boolean(address) || !settings.pricedByAddress
    order.failed = false
    if (!order.asking) return void (order.quote = undefined)
    const { reply, how } = await settled(insistent(() => settings.quote(wish, address, { warning: false })))
    if (reply?.code === 200 && question > applied) {
      applied = question
      quoted = wish
      order.quote = reply.data
    }
    if (question !== asked) return
    order.asking = finding > 0
    if (reply?.code === 200) return true
    order.wish = quoted
    if (!reply) return lost(failureOf({ how }))
    order.reason = reasonOf(reply)
    order.failed = !order.quote
    const isFinal = Number(reply.code) === 500 && reply.data
    if (!road.placed) return void (isFinal ? refuseFinally : refuse)(order.reason)
    // An unpaid order of this form may hold the coupon or the last item. The page stays, as the next tap tells the user.
    showToast(order.reason)
    const rest = { ...wish, ...settings.without }
    if (JSON.stringify(rest) !== JSON.stringify(wish)) change(rest)
  }

  /** Changes the wish and requests a new quote. If that is refused, the change is reverted and `refuse` gets the reason. */
  function change(wish: Partial<Wish>, refuse: (reason: string) => void = showToast) {
    order.wish = { ...order.wish, ...wish }
    void getQuote(refuse)
  }

  /**
   * `make` returns the order to place, a payment that is `due` without an order, or a message about what is missing. If the order ships,
   * `make` always gets an address. If the quote or address failed to load, this only reloads them.
   */
  function pay(make: (quote: Quote, address: UserAddress) => NewOrder | { due: PayOrder } | string): void {
    const { quote, address } = order
    if (settings.missing) return
    if (order.failed || order.ships && address === undefined) return void load()
    const wanted = (quote && settings.prompt?.(quote)) || (order.ships && !address && '请选择收货地址') || make(quote!, address!)
    if (typeof wanted === 'string') showToast(wanted)
    else if ('due' in wanted) road.payOrder(wanted.due)
    else if (!road.locked) road.placeOrder({ ...complete(wanted), renew })

    /** The order by a new quote. */
    async function renew() {
      const renewed = await getQuote() ? make(order.quote!, order.address!) : undefined
      return typeof renewed === 'object' && 'endpoint' in renewed ? complete(renewed) : undefined
    }
  }

  const complete = (wanted: NewOrder): NewOrder =>
    ({ ...wanted, quote: order.quote as object, details: [wanted.details, order.ships && destination(order.address)] })

  return order
}

export type Checkout<Quote, Wish extends object = object> = ReturnType<typeof useCheckout<Quote, Wish>>
