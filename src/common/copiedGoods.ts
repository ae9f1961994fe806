import { post, settled } from '@/api'
import { whenUnoccupied } from '@/stack/occupied'
import { readCopied, setAside } from './copiedText'
import { jumpTo } from './navigation'

/** A marketplace product recognised in the clipboard text, with the user's commission. */
export interface CopiedGoods {
  goodsid: string | number
  /** 1 Taobao, 2 JD, 3 Pinduoduo, 4 Vipshop, 5 Suning. */
  type: number | string
  img: string
  logo: string
  title: string
  estimated_earnings: string
  zg_commission_money: string
  coupon_price: string
  /** Vipshop has a discount instead of coupons. */
  discount: string
  price: string
  origin_price: string
  shop?: { logo?: string; title?: string }
}

type Found = { goods_detail?: CopiedGoods | null; istanchuang?: number | string } | null

/** The last product recognised, for the page that offers it. */
let recognised: CopiedGoods | undefined
export const lastRecognised = () => recognised

/** A plain number is never a product. It may be a code, a card number or an ID number, so it isn't sent to the backend. */
const isNumber = (text: string) => /^[\d\s.()+-]+x?\s*$/i.test(text)

let looking = false

/**
 * Offers the product that the clipboard text refers to, or Taobao authorisation if the look-up needs it. Reads the clipboard only once the
 * user isn't busy, and looks up each text until it gets an answer.
 */
export async function offerCopiedGoods(): Promise<void> {
  if (looking) return
  looking = true
  try {
    await whenUnoccupied()
    const keyword = await readCopied()
    if (!keyword || isNumber(keyword)) return
    const { reply } = await settled(post<Found>('postTk_newClipboard', { keyword }, { warning: false }))
    const needsTaobao = Number(reply?.code) === 50021
    if (reply?.code !== 200 && !needsTaobao) return // The next return to the client tries again.
    setAside(keyword)
    const { data } = reply!
    recognised = !needsTaobao && Number(data?.istanchuang) === 1 ? data?.goods_detail ?? undefined : undefined
    const type = recognised ? 1 : needsTaobao ? 0 : undefined
    if (type === undefined) return
    await whenUnoccupied()
    jumpTo(`/pages/index/popup?type=${type}`)
  } finally {
    looking = false
  }
}
