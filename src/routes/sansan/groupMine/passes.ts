export const passName = '绿色通行证'

/** A member's passes in the group-buy zone, including those not released yet. */
export interface PassAssets {
  green_pass: string
  release_wait: string
  release_wait_num?: string
  gain_total: string
  release_total: string
  consume_total: string
  /** Today's value of a pass, in yuan. */
  unit_price: string
}

export interface PassLog {
  change_type: Code
  change_type_name: string
  created_at: string
  amount: Amount
  after: Amount
  /** The passes that resulted from a change in value. */
  green_pass?: Amount
}

/** A listing or a purchase on the pass market. */
export interface PassTrade {
  order_no: string
  green_pass: Amount
  unit_price: Amount
  pay_price?: Amount
  pay_time?: string
  created_at?: string
  /** 2: sold. */
  order_status?: Code
}
