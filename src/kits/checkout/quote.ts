/** Goods in a checkout, in the format most services quote them. */
export interface QuotedGoods {
  spec_img: string
  title: string
  sku_name?: string
  price: Amount
  points?: Amount
  number: Amount
}

/** One merchant's part of a quote. */
export interface QuotedMerchant<Goods extends QuotedGoods = QuotedGoods> {
  /** Missing if the service is the only seller. */
  merchant_logo?: string
  merchant_name?: string
  sku_list: Goods[]
  /** Missing if nothing is shipped. */
  express_price?: Amount
  /** Why the goods can't be ordered; empty if they can. */
  prompt?: string
  count_number: Amount
  total_price: Amount
  total_points?: Amount
}

export interface AmountRow {
  alias: string
  value: Amount
  /** 2: the coupon; 3: a total, shown below the rows. Other values depend on the service. */
  type?: Code
  /** Set by the page where the value is points, not money. */
  inPoints?: boolean
  /** The order request's field for this value. */
  field?: string
}

/** The order request's fields that echo the quoted amounts. */
export const quotedAmounts = (rows: readonly AmountRow[]): Record<string, Amount> =>
  Object.fromEntries(rows.map(({ field, value }) => [field, value]))
