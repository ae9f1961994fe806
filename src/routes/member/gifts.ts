/** Goods that grant their buyer a member level. */
export interface GiftBagGoods {
  id: Id
  main_img: string
  title: string
  price: Amount
  line_price?: Amount
  /** The granted duration and level. */
  right_description?: string
  level_name?: string
}

export const giftAddress = ({ id }: Pick<GiftBagGoods, 'id'>) => `/member/goodsDetail/index?goodsId=${id}`
export const giftList = '/member/goodsList/index'
