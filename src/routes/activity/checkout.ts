import { computed, reactive } from 'vue'
import type { Call, CallOptions, EndpointKey } from '@/api'
import { showToast } from '@/common/feedback'
import type { UserAddress } from '@/kits/address/checkoutAddress'
import { useCheckout, type Checkout } from '@/kits/checkout/checkout'
import type { AmountRow, QuotedMerchant } from '@/kits/checkout/quote'
import type { NewOrder } from '@/kits/payment/paymentRoad'
import { orderKind } from '@/shared/mall/orders'
import { mallPayment } from '@/shared/mall/payment'

/** The quote for a single item bought in an activity. */
export interface ActivityQuote {
  payId: string
  every_biz_money: QuotedMerchant[]
  date_list: AmountRow[]
}

interface ActivitySettings<Reply, Quote extends ActivityQuote> {
  /** The page was opened without anything to order. */
  missing?: boolean
  /** The mall order type: 3 group, 4 flash sale, 8 bargain, 9 presale. */
  type: number
  quote: (options: CallOptions) => Call<Reply>
  /** Converts the response to a quote, where it has another shape. */
  read?: (reply: Reply) => Quote
  /** Builds the order request. `remarks` holds the buyer's note to each merchant. */
  place: (quote: Quote, address: UserAddress, remarks: string[]) => Pick<NewOrder, 'endpoint' | 'fields' | 'order'>
  pay: EndpointKey
  /** The merchants' delivery prompts are only shown and don't block the order. */
  promptsInform?: boolean
  /** Goes back if the backend refuses the quote for good. By default the page shows the reason and offers a retry. */
  leavesRefused?: boolean
  /** Delay before the result page opens, in milliseconds. */
  after?: number
}

/**
 * Checkout state for all activities, rendered by `<ActivityCheckout :of>`. Their quote and order requests differ, but all create a mall
 * order.
 */
export function useActivityCheckout<Quote extends ActivityQuote, Reply = Quote>(settings: ActivitySettings<Reply, Quote>) {
  const { missing, type, promptsInform, leavesRefused, after = 800, read = reply => reply as unknown as Quote } = settings
  const order = useCheckout({
    missing,
    quote: (_, __, options) => settings.quote(options),
    refused: leavesRefused ? undefined : showToast,
    prompt: reply => (promptsInform ? '' : read(reply).every_biz_money.findLast(({ prompt }) => prompt)?.prompt),
    payment: { ...mallPayment, endpoint: settings.pay, kind: orderKind(type).kind, result: { page: '/pages/order/orderResult', after } },
  })
  const quote = computed(() => order.quote && read(order.quote))
  const price = computed(() => quote.value?.every_biz_money[0]?.total_price ?? '')

  const payOrder = () => order.pay((_, address) => {
    const { every_biz_money: merchants } = quote.value!
    return {
      ...settings.place(quote.value!, address, merchants.map((__, index) => order.remarks[index] ?? '')),
      amount: price.value,
    }
  })

  return reactive({ order, quote, price, payOrder })
}

/** The checkout as the component receives it, independent of the service's response type. */
export interface ActivityCheckout<Quote extends ActivityQuote> {
  order: Checkout<unknown>
  quote: Quote | undefined
  price: string | number
  payOrder: () => void
}
