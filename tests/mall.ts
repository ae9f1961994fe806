import type { CheckoutLine } from '../src/common/checkoutLines'

export const checkout = '/pages/order/confirmOrder'

/** What a phone keeps while some SKUs wait for the checkout; a goods item's SKUs are numbered after it. */
export const ordering = (...skus: [id: number, number: number][]) => ({
  orderArr: JSON.stringify(skus.map(([id, number]): CheckoutLine => (
    { goods_id: Math.floor(id / 100), goods_sku_id: id, number, price: '', weight: 0, spid: '', cart_id: '' }
  ))),
})
