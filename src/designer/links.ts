import { jumpPage, type PageLink } from '@/common/links'
import { jumpTo, withQuery } from '@/common/navigation'

/** Follows the link of a block that stores can use too: a store's category link opens that store's goods list. */
export function followBlockLink(link: PageLink | null | undefined, spid: string | number = ''): void {
  if (!link || !String(link.link_id).includes('goods_cls_')) return void jumpPage(link ?? {})
  const { category_id } = (link.params ?? {}) as { category_id?: string | number }
  jumpTo(withQuery('/merchant/goodslist/index', { params: { category_id, spid } }))
}
