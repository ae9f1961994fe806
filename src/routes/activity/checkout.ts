import { computed, reactive } from 'vue'
import type { Call, CallOptions, EndpointKey } from '@/api'
import type { UserAddress } from '@/kits/address/checkoutAddress'
import { useCheckout, type Checkout } from '@/kits/checkout/checkout'
import type { AmountRow, QuotedMerchant } from '@/kits/checkout/quote'
import type { NewOrder } from '@/kits/payment/paymentRoad'
import { orderKind } from '@/shared/mall/orders'
import { mallPayment } from '@/shared/mall/payment'

/** What an activity asks for one thing that somebody buys in it. */
export interface ActivityQuote {
  payId: string
  every_biz_money: QuotedMerchant[]
  date_list: AmountRow[]
}

interface ActivitySettings<Reply, Quote extends ActivityQuote> {
  /** Nothing was handed over that could be ordered. */
  missing?: boolean
  /** The type of its orders in the mall: 3 group, 4 flash sale, 8 bargain, 9 presale. */
  type: number
  quote: (options: CallOptions) => Call<Reply>
  /** Makes a quote of a reply that is none yet. */
  read?: (reply: Reply) => Quote
  /** What makes the order, with the buyer's words to each merchant. */
  place: (quote: Quote, address: UserAddress, remarks: string[]) => Pick<NewOrder, 'endpoint' | 'fields' | 'order'>
  pay: EndpointKey
  /** What merchants say of their delivery keeps nobody from ordering. */
  promptsInform?: boolean
  /** Milliseconds until the result shows. */
  after?: number
}

/**
 * The checkout of the activities, which `<ActivityCheckout :of>` draws. They differ in what they ask and send; all end in an
 * order of the mall.
 */
export function useActivityCheckout<Quote extends ActivityQuote, Reply = Quote>(settings: ActivitySettings<Reply, Quote>) {
  const { missing, type, promptsInform, after = 800, read = reply => reply as unknown as Quote } = settings
  const order = useCheckout({
    missing,
    quote: (_, __, options) => settings.quote(options),
    prompt: reply => (promptsInform ? '' : read(reply).every_biz_money.findLast(({ prompt }) => prompt)?.prompt),
    payment: { ...mallPayment, endpoint: settings.pay, kind: orderKind(type).kind, result: { page: '/pages/order/orderResult', after } },
  })
  const quote = computed(() => order.quote && read(order.quote))
  const price = computed(() => quote.value?.every_biz_money[0]?.total_price ?? '')

  const payOrder = () => order.pay((_, address) => {
    const { every_biz_money: merchants, payId } = quote.value!
    return {
      ...settings.place(quote.value!, address, merchants.map((__, index) => order.remarks[index] ?? '')),
      amount: price.value,
      mark: payId,
    }
  })

  return reactive({ order, quote, price, payOrder })
}

/** As the pages hand it to what draws it, whatever its service replies. */
export interface ActivityCheckout<Quote extends ActivityQuote> {
  order: Checkout<unknown>
  quote: Quote | undefined
  price: string | number
  payOrder: () => void
}
