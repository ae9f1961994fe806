/** Goods that grant a member level to who buys them. */
export interface GiftBagGoods {
  id: Id
  main_img: string
  title: string
  price: Amount
  line_price?: Amount
  /** What is granted: for how long, and which level. */
  right_description?: string
  level_name?: string
}

export const giftAddress = ({ id }: Pick<GiftBagGoods, 'id'>) => `/member/goodsDetail/index?goodsId=${id}`
export const giftList = '/member/goodsList/index'
