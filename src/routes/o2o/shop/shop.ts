import { get } from '@/api'
import { makeTel } from '@/common/dial'
import { showToast } from '@/common/feedback'
import { useLoaded } from '@/common/loaded'
import { idOf } from '@/kits/goods/goodsPage'
import { location } from '@/phone/location'
import { onPageLoad, usePage } from '@/stack/page'

export interface LocalShop {
  logo: string
  merchant_name: string
  /** Opening days and hours. */
  cycle: string
  open_time: string
  /** Average spend per person. */
  consumption: Amount
  shop_address_info: string
  /** 1: the user follows the shop. */
  is_follow: Code
  mobile?: string
  lat: Coordinate
  lng: Coordinate
  /** The shop's id at the payment service. */
  pmid: Id
}

/** Loads the shop named in the page's query. Without an id, no request is sent. */
export function useShop() {
  const id = idOf(usePage().query)
  const shop = useLoaded(options => get<LocalShop>('postOt_MerchantIndex', { id }, options))
  onPageLoad(() => void (id && shop.load()))
  return { id, shop }
}

export const callShop = ({ mobile }: LocalShop) => (mobile ? makeTel(mobile) : showToast('暂无商家电话'))

export const showWay = ({ lat, lng }: LocalShop) => location.openMap({ latitude: Number(lat), longitude: Number(lng) })
