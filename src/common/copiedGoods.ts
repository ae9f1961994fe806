import { post, settled } from '@/api'
import { whenUnoccupied } from '@/stack/occupied'
import { readCopied, setAside } from './copiedText'
import { jumpTo } from './navigation'

/** Goods of an outside marketplace that a copied text names, with what the user earns by them. */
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
  /** Vipshop has this in place of coupons. */
  discount: string
  price: string
  origin_price: string
  shop?: { logo?: string; title?: string }
}

type Found = { goods_detail?: CopiedGoods | null; istanchuang?: number | string } | null

/** What was found last, for the page that offers it. */
let recognised: CopiedGoods | undefined
export const lastRecognised = () => recognised

/** Digits alone name no goods: they are a code, a card or somebody's papers, and stay on the phone. */
const isNumber = (text: string) => /^[\d\s.()+-]+x?\s*$/i.test(text)

let looking = false

/**
 * Offers the goods that a copied text names, or to authorise Taobao where it takes that to find them. It waits until the
 * user has finished what they are doing, reads the clipboard only then, and asks about each text once.
 */
export async function offerCopiedGoods(): Promise<void> {
  if (looking) return
  looking = true
  try {
    await whenUnoccupied()
    const keyword = await readCopied()
    if (!keyword || isNumber(keyword)) return
    const { reply } = await settled(post<Found>('postTk_newClipboard', { keyword }, { warning: false }))
    if (!reply) return
    setAside(keyword)
    const { code, data } = reply
    recognised = code === 200 && Number(data?.istanchuang) === 1 ? data?.goods_detail ?? undefined : undefined
    const type = recognised ? 1 : Number(code) === 50021 ? 0 : undefined
    if (type === undefined) return
    await whenUnoccupied()
    jumpTo(`/pages/index/popup?type=${type}`)
  } finally {
    looking = false
  }
}
