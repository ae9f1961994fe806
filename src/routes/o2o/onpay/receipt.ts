/** A payment at the counter, as its receipt gets to know it. */
export interface OnsitePayment {
  smid: string
  /** As it was typed, whatever points have taken off. */
  pay_price: string
  order_no: Id
  pay_type: Code
  /** Something that the shop sells, for what else the user may like; "" where it sells nothing. */
  goods_id: Id
}
