import type { EndpointKey } from '@/api'
import { withQuery } from '@/common/navigation'
import { known } from '@/common/utils'

/** A list item of any activity, normalised from that activity's own field names. */
export interface ActivityItem {
  picture: string
  title: string
  price: Amount
  was: Amount
  page: string
  /** Text that says how many users have taken part. */
  done?: string
  /** Group buying only: the group size and the participants. */
  group?: { num: Amount; buy_num: Amount; avatars: string[] }
}

interface Activity<Row> {
  title: string
  tag: string
  slides: EndpointKey
  /** The slide field that holds the image URL. A presale's slide may be the URL itself. */
  picture: string
  list: EndpointKey
  read: (row: Row) => ActivityItem
}

interface BargainRow {
  goods_id: Id
  cut_goods_id: Id
  main_img: string
  title: string
  min_price: Amount
  min_line_price: Amount
  cut_count: Amount
}

interface GroupRow {
  goods_id: Id
  p_id: Id
  thumb: string
  title: string
  group_price: Amount
  price: Amount
  num: Amount
  buy_num: Amount
  avatars?: string[]
}

interface PresaleRow {
  advance_sale_goods_id: Id
  main_img: string
  title: string
  min_price: Amount
  original_min_price: Amount
  sale_person_num: Amount
}

const activity = <Row>(own: Activity<Row>) => own as unknown as Activity<unknown>

/** Keyed by the page's `type` query parameter. */
export const activities: Record<string, Activity<unknown>> = {
  1: activity<BargainRow>({
    title: '砍价活动', tag: '砍价', slides: 'getCu_Banners', picture: 'banner', list: 'getCu_getGoodslist',
    read: ({ goods_id: goodsId, cut_goods_id: cutGoodsId, main_img: picture, title, min_price: price, min_line_price: was, cut_count }) => (
      { picture, title, price, was, done: known`${cut_count}人已砍价成功`, page: withQuery('/activity/details/details', { goodsId, cutGoodsId }) }
    ),
  }),
  2: activity<GroupRow>({
    title: '拼团活动', tag: '拼团', slides: 'getSpe_carouselMap', picture: 'thumb', list: 'getSpe_list',
    read: ({ goods_id: goodsId, p_id: pid, thumb: picture, title, group_price: price, price: was, num, buy_num, avatars = [] }) => (
      { picture, title, price, was, group: { num, buy_num, avatars }, page: withQuery('/activity/details/detailsTwo', { goodsId, pid }) }
    ),
  }),
  3: activity<PresaleRow>({
    title: '预售活动', tag: '预售', slides: 'getPre_List', picture: 'image', list: 'getPre_List',
    read: ({ advance_sale_goods_id: goodsId, main_img: picture, title, min_price: price, original_min_price: was, sale_person_num }) => (
      { picture, title, price, was, done: known`${sale_person_num}人已付`, page: withQuery('/activity/details/detailsThree', { goodsId }) }
    ),
  }),
}
