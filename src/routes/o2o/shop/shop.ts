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
  /** The days and the hours at which it is open. */
  cycle: string
  open_time: string
  /** What one person spends. */
  consumption: Amount
  shop_address_info: string
  /** 1: the user follows it. */
  is_follow: Code
  mobile?: string
  lat: Coordinate
  lng: Coordinate
  /** Its number with the payment service. */
  pmid: Id
}

/** The shop that a page is about: one without an id asks for none. */
export function useShop() {
  const id = idOf(usePage().query)
  const shop = useLoaded(options => get<LocalShop>('postOt_MerchantIndex', { id }, options))
  onPageLoad(() => void (id && shop.load()))
  return { id, shop }
}

export const callShop = ({ mobile }: LocalShop) => (mobile ? makeTel(mobile) : showToast('暂无商家电话'))

export const showWay = ({ lat, lng }: LocalShop) => location.openMap({ latitude: Number(lat), longitude: Number(lng) })
