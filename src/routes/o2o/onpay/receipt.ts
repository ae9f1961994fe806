/** An in-store payment, as passed to the receipt page. */
export interface OnsitePayment {
  smid: string
  /** The typed amount, before any points deduction. */
  pay_price: string
  order_no: Id
  pay_type: Code
  /** One of the shop's goods, used to request recommendations; "" if it has none. */
  goods_id: Id
}
