import type { OrderState } from '@/kits/payment/payment'

/**
 * The label of an order's total; `paid` is that of a paid order. One that is neither paid nor payable was cancelled or has failed: perhaps
 * nobody has paid anything.
 */
export function sumLabel(state: OrderState, paid = '实付:'): string {
  if (state === 'paid') return paid
  return state === 'payable' ? paid.replace('实付', '需付') : paid.replace(/实付款?(金额)?/, '订单金额')
}
