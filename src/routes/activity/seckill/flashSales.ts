/** Sales that begin at the same time. The backend wants `type`, `time` and `date` back as they are. */
export interface SeckillSlot {
  title: string
  second_title: string
  /** 1 hasn't begun, 2 and 3 are running. */
  hot: Code
  type: Code
  time: Timestamp
  date: Timestamp
}

export const hasBegun = ({ hot }: Pick<SeckillSlot, 'hot'>) => Number(hot) === 2 || Number(hot) === 3

export interface SeckillGoodsRow {
  goods_id: Id
  main_img: string
  title: string
  min_price: string
  original_min_price: string
  /** Percent of the stock. */
  buy_rate: Amount
  sale_num: Amount
  sale_person_num: Amount
  /** 1: sold out. */
  is_sold_out: Code
}
