import { showToast } from './feedback'
import { jumpTo } from './navigation'

/** A link as the operator sets it; codes arrive as numbers or as their digits. */
export interface PageLink {
  /** 0 page, 1 web page, 2 other app, 4 WeChat mini program, 6 action, 7 outside activity, 8 member web page. */
  type?: number | string | null
  url?: string
  params?: Record<string, unknown> | unknown[] | null
  link_id?: string
  /** 1: the link costs points, the user is asked first. */
  point_switch?: number | string
  user_cps_link?: { addon?: string } & Record<string, unknown>
  uid?: number | string
  [field: string]: unknown
}

/** The designer's goods pages, by the kind of goods that the link names. */
const genericGoodsPages = ['/mp/chang/goods_detail', '/mall/goods_detail']
const goodsPages: Record<string, string> = {
  1: '/pages/goods/goodsDetail',
  2: '/integral/goods/goods',
  6: '/tourism/goods/goods',
}

/** Follows a link that the operator has set. */
export function jumpPage(link: PageLink = {}): void {
  if (link.type === undefined || link.type === null) return
  const url = (link.url ?? '').trim()
  switch (Number(link.type)) {
    case -1:
      return
    case 0:
      return openPage(url, link.params)
    case 1:
      return jumpTo(url, 5)
    default:
      showToast('参数错误')
  }
}

function openPage(url: string, params: PageLink['params']): void {
  if (!url) return
  if (!params) return jumpTo(url)
  const { category_image, ...passed } = params as Record<string, unknown>
  if (Number(passed.wechart) === 2 || Number(passed.h5) === 2) return jumpTo(url, 2)
  const route = genericGoodsPages.includes(url) && goodsPages[String(passed.goods_type)] || url
  // Raw JSON, as in the links that operators write by hand; pages read both.
  jumpTo(`${route}${route.includes('?') ? '&' : '?'}params=${JSON.stringify(passed)}`)
}
