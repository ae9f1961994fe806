import { reactive, shallowReactive, watch } from 'vue'
import { insistent, settled, type Call, type CallOptions } from '@/api'
import { globalEvents } from '@/common/events'
import { failureOf, reasonOf, showToast } from '@/common/feedback'
import { goBack } from '@/common/navigation'
import { onReconnect } from '@/common/reconnect'
import { checkoutAddress, pickedAddress, type UserAddress } from '@/kits/address/checkoutAddress'
import { checkoutLines } from '@/kits/goods/checkoutLines'
import { openEntries } from '@/kits/payment/journal'
import { usePaymentRoad, type NewOrder, type PaymentSettings, type PayOrder } from '@/kits/payment/paymentRoad'
import { serviceOf } from '@/kits/payment/settings'
import { checkOpenEntries } from '@/kits/payment/warnings'
import { onPageLoad, onPageShow, onPageUnload, usePage, usePageTimer } from '@/stack/page'

interface CheckoutSettings<Quote, Wish extends object> {
  /** Nothing was handed over that could be ordered: the page says so and goes back. */
  missing?: boolean
  /** What the user can change and the price hangs on, such as quantities or a coupon. */
  wish?: Wish
  /** Asks what it costs. */
  quote: (wish: Wish, address: UserAddress | null, options: CallOptions) => Call<Quote>
  /** Nobody can say what it costs before there is an address. */
  pricedByAddress?: boolean
  /** It costs the same wherever it goes: the price doesn't wait for an address. */
  pricedAnywhere?: boolean
  /** Off for what isn't sent anywhere; some quotes tell. */
  ships?: false | ((quote?: Quote) => boolean)
  /** Why the quoted goods can't be ordered, if they can't. */
  prompt?: (quote: Quote) => string | undefined
  payment: PaymentSettings
  /** There is no price, and so nothing to stay for; by default it says why and goes back. */
  refused?: (reason: string) => void
}

/**
 * A checkout from its opening to its payment. It finds the address, has the order priced each time the page shows, and
 * takes it down the payment road; `<CheckoutPage :order>` draws what all of them have in common. A page names its
 * requests and its fields, and draws its rows:
 *
 *     const order = useCheckout({
 *       quote: (_, address, options) => post<Quote>('postMe_orderExpenses', { goods_sku_id }, options),
 *       payment: { endpoint: 'postMe_handlePay', kind: 'vipShop', isPaid, result: { page: '/member/order/orderResult', after: 600 } },
 *     })
 *     const payOrder = () => order.pay((quote, address) => ({ endpoint: 'postMe_placeOrder', fields: { address_id: address.id }, … }))
 *
 * Whatever the user changes shows at once and is priced by the backend; what is refused goes back to how it was.
 */
export function useCheckout<Quote, Wish extends object = object>(settings: CheckoutSettings<Quote, Wish>) {
  const page = usePage()
  const later = usePageTimer()
  const road = usePaymentRoad(settings.payment)
  const refused = settings.refused ?? ((reason: string) => {
    showToast(reason)
    later(1000, goBack)
  })

  /** What the quote was made for. */
  let quoted = settings.wish ?? {} as Wish
  let [asked, applied] = [0, 0]
  /** Searches for the address that go on: a price follows, whatever an earlier question has brought meanwhile. */
  let finding = 0
  /** Why the address book couldn't be read. */
  let addressFailure = ''

  const order = shallowReactive({
    road,
    wish: quoted,
    /** null: there is none; nothing while it isn't known. */
    address: undefined as UserAddress | null | undefined,
    quote: undefined as Quote | undefined,
    /** A price is on its way. */
    asking: false,
    /** The price of what shows could not be learnt. */
    failed: false,
    reason: '',
    /** What the buyer tells each merchant. */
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
    // What is ordered already is no longer priced.
    if (!settings.missing && !road.ordered) void load()
  })

  onReconnect(() => order.failed && void load())
  onPageUnload(() => checkoutLines.drop(page))
  watch(() => road.orderNumber, number => {
    if (!number) return
    checkoutLines.remove()
    globalEvents.emit('ordered')
  })

  /** Finds out where the order goes, and what it costs there. */
  async function load() {
    order.asking = true
    // An order whose response was lost may hold the coupon or the last piece, so the user hears of it before the quote.
    if (!asked && openEntries().length) await checkOpenEntries(page, serviceOf(settings.payment), settings.payment, { confirmedOnly: true })
    if (settings.pricedAnywhere) void findAddress().then(found => found || !order.ships || lost(addressFailure))
    else if (settings.ships !== false) {
      finding++
      const found = await findAddress()
      finding--
      if (!found) return lost(addressFailure)
    }
    await getQuote(refused)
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

  async function getQuote(refuse: (reason: string) => void) {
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
    if (reply?.code === 200) return
    order.wish = quoted
    if (!reply) return lost(failureOf({ how }))
    order.reason = reasonOf(reply)
    order.failed = !order.quote
    refuse(order.reason)
  }

  /** Asks for the price of something else. Unless the page reacts in its own way, a refusal is told and all stays as it was. */
  function change(wish: Partial<Wish>, refuse: (reason: string) => void = showToast) {
    order.wish = { ...order.wish, ...wish }
    void getQuote(refuse)
  }

  /**
   * Orders what `make` makes of the quote, takes what is `due` without an order to its payment, or says in its words what is still
   * missing. There is an address wherever it ships; a price that got lost is asked for first.
   */
  function pay(make: (quote: Quote, address: UserAddress) => NewOrder | { due: PayOrder } | string) {
    const { quote, address } = order
    if (settings.missing) return
    if (order.failed || order.ships && address === undefined) return void load()
    const wanted = (quote && settings.prompt?.(quote)) || (order.ships && !address && '请选择收货地址') || make(quote!, address!)
    if (typeof wanted === 'string') showToast(wanted)
    else if ('due' in wanted) road.payOrder(wanted.due)
    else road.placeOrder(wanted)
  }

  return order
}

export type Checkout<Quote, Wish extends object = object> = ReturnType<typeof useCheckout<Quote, Wish>>
