/** One grant of contribution from one source. It is released over time and pays dividends. */
export interface ContributionEntry {
  id: Id
  /** 1 from the operator, 2 or 4 for points, 3 for a shop's orders. */
  change_type: Code
  /** The kind of shop. */
  module?: string
  /** 1 being released, 2 released. */
  status: Code
  /** The points spent on it. */
  point?: Amount
  contribution: Amount
  order_num?: Amount
  remark?: string
  bonus_total?: Amount
  bonus_num?: Amount
  created_at: string
}

export const isForPoints = ({ change_type }: ContributionEntry) => [2, 4].includes(Number(change_type))

/** The fields of the list request. */
export const listFields = (page: number, status = '') =>
  ({ page, page_size: 20, status, start_time: '', end_time: '', change_type: '' })
