import type { EndpointKey } from '@/api'
import { known } from '@/common/utils'
import type { Fact } from '@/components/FactRows.vue'

/** Points earned by an order or, for the `business` kind, by a staff member's month. */
export interface PointEntry {
  id: Id
  merchant_name?: string
  order_no?: string
  pay_price?: string
  pay_time?: string
  month?: string
  cur_month_yj?: Amount
  created_at?: string
  amount: Amount
  /** 1: still pays dividends. */
  status?: Code
  /** 1: not exchanged for vouchers yet. */
  fashionista_status?: Code
  bonus_total?: Amount
  advance_total?: Amount
  convert_voucher?: Amount
}

interface PointKind {
  name: string
  total: 'user_point' | 'merchant_point' | 'shop_point' | 'business_point' | 'fashionista_point'
  endpoint: EndpointKey
  /** The label of their source. */
  badge: string
}

export const pointKinds: readonly PointKind[] = [
  { name: '会员积分', total: 'user_point', endpoint: 'getSanLf_pointUserList', badge: '购物所得' },
  { name: '补贴积分', total: 'merchant_point', endpoint: 'getSanLf_pointMerchantList', badge: '店铺业绩' },
  { name: '商城积分', total: 'shop_point', endpoint: 'getSanLf_pointShopList', badge: '选品官推荐' },
  { name: '业务积分', total: 'business_point', endpoint: 'getSanLf_pointBusinessList', badge: '业绩补贴' },
  { name: '潮客积分', total: 'fashionista_point', endpoint: 'getSanLf_pointFashionistaList', badge: '推荐所得' },
]

/** Indexes into `pointKinds`. */
export const business = 3
export const trendSetter = 4

export const titleOf = ({ merchant_name }: PointEntry, kind: number) => (kind === business ? '商务业绩补贴' : merchant_name)

export const factsOf = (entry: PointEntry, kind: number): Fact[] => (kind === business
  ? [['补贴月份', entry.month], ['当月业绩', entry.cur_month_yj], ['补贴时间', entry.created_at]]
  : [['订单编号', entry.order_no], ['订单金额', known`¥${entry.pay_price}`]])
