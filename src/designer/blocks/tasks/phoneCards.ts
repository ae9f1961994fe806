/** A SIM card that users can apply for or recommend. */
export interface PhoneCard {
  id: number | string
  hot_selling?: number | string
  diyName?: string
  goodsName?: string
  goodsImg?: string
  /** Regions that it isn't shipped to. */
  prohibit_region?: string
  /** Comma-separated. */
  label?: string
  first_money?: Amount
  self_money?: Amount
  uper_money?: Amount
  indirect_money?: Amount
  team_award_money?: Amount
  /** 1: settled on day `settle_day` of the next month, else after that many days. */
  settle_type?: number | string
  settle_day?: number | string
  rebate_list?: PhoneCardCommission[] | null
}

export interface PhoneCardCommission {
  lv_name: string
  self_rate: string
  up_rate_1: string
  up_rate_2: string
  team_rate: string
  team_rate_eq: string
  team_award: string
}
