/** A time slot of flash sales. `type`, `time` and `date` must be sent back to the backend unchanged. */
export interface SeckillSlot {
  title: string
  second_title: string
  /** 1 not started, 2 and 3 running. */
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
