import { bannerPicture, sceneryPicture } from '../pictures'

/** A store's profile. */
export interface Store {
  /** 1: run by the operator. */
  is_self: 0 | 1
  kf_mobile: string
  /** The base follower count, excluding this backend's users. */
  fans: number
  star_level: number
  /** 1 individual, 2 company. */
  shop_type: 1 | 2
  shop_introduce: string
  shop_address_hz: string
  open_time: string
  business_license: string
  /** Null until the merchant has set it up. */
  design: { user_defined_img: string; single_setting: 0 | 1 } | null
  /** The store's own pages; each id names a template. */
  tags: { id: number; tag_name: string }[]
}

const licence = (name: string) => bannerPicture({ title: '营业执照', subtitle: name, tone: 'gold', icon: 'security', width: 750, height: 520 })
const tags = (first: number, ...names: string[]) => names.map((tag_name, at) => ({ id: first + at, tag_name }))

/**
 * One per merchant, in order: a store with every block; one not set up yet; one with a single page; the operator's own; one without a
 * header picture; the travel store.
 */
export const stores: Store[] = [
  {
    is_self: 0, kf_mobile: '0571-88001234', fans: 12860, star_level: 4.5, shop_type: 2,
    shop_introduce: '专注数码与家电的第七年。\n每一件都先在我们自己的桌上用过一个月。', shop_address_hz: '浙江省杭州市余杭区良渚街道松果路 18 号',
    open_time: '2019-04-12', business_license: licence('杭州松果数码科技有限公司'),
    design: { user_defined_img: sceneryPicture('松果'), single_setting: 1 },
    tags: tags(1, '精选', '影音耳机', '家电焕新', '新品首发', '会员专享'),
  },
  {
    is_self: 0, kf_mobile: '', fans: 386, star_level: 4, shop_type: 1,
    shop_introduce: '把日子过慢一点。', shop_address_hz: '江苏省苏州市姑苏区平江路 66 号', open_time: '2025-11-02', business_license: '', design: null, tags: [],
  },
  {
    is_self: 0, kf_mobile: '0871-63002266', fans: 5230, star_level: 5, shop_type: 1,
    shop_introduce: '山里有什么，我们就卖什么。', shop_address_hz: '云南省昆明市呈贡区斗南街道 7 号', open_time: '2021-06-30', business_license: '',
    design: { user_defined_img: '', single_setting: 0 }, tags: tags(11, '山野', '藏起来的一页'),
  },
  {
    is_self: 1, kf_mobile: '020-38004455', fans: 45210, star_level: 5, shop_type: 2,
    shop_introduce: '自营好棉，自己挑自己卖。', shop_address_hz: '广东省广州市海珠区新港西路 120 号', open_time: '2018-01-08',
    business_license: licence('广州棉里棉外服饰有限公司'), design: null, tags: [],
  },
  {
    is_self: 0, kf_mobile: '021-62007799', fans: 8920, star_level: 4.5, shop_type: 2,
    shop_introduce: '陪孩子动起来。', shop_address_hz: '上海市松江区九亭镇涞亭南路 99 号', open_time: '2020-09-01', business_license: licence('上海芽芽贸易有限公司'),
    design: { user_defined_img: '', single_setting: 1 }, tags: tags(21, '母婴', '运动'),
  },
  {
    is_self: 0, kf_mobile: '0571-85006677', fans: 3160, star_level: 5, shop_type: 2,
    shop_introduce: '小团慢游，不进购物店。', shop_address_hz: '浙江省杭州市西湖区北山街 32 号', open_time: '2017-03-21', business_license: '', design: null, tags: [],
  },
]
