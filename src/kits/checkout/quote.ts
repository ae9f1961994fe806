/** Goods in a checkout, as most services price them. */
export interface QuotedGoods {
  spec_img: string
  title: string
  sku_name: string
  price: Amount
  points?: Amount
  number: Amount
}

/** What the goods of one merchant come to. */
export interface QuotedMerchant<Goods extends QuotedGoods = QuotedGoods> {
  /** Some services sell everything themselves. */
  merchant_logo?: string
  merchant_name?: string
  sku_list: Goods[]
  /** What is sent nowhere has none. */
  express_price?: Amount
  /** Why they can't be ordered; empty when they can. */
  prompt?: string
  count_number: Amount
  total_price: Amount
  total_points?: Amount
}

export interface AmountRow {
  alias: string
  value: Amount
  /** 2 the coupon, 3 a total that shows below the rows; what others mean is up to the service. */
  type?: Code
  /** Set by the page where the value is points, not money. */
  inPoints?: boolean
  /** Under which name the order gives the value back. */
  field?: string
}

/** The fields of an order that give the quoted amounts back. */
export const quotedAmounts = (rows: readonly AmountRow[]): Record<string, Amount> =>
  Object.fromEntries(rows.map(({ field, value }) => [field, value]))
