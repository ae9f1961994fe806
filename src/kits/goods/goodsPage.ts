import { watch } from 'vue'
import { joined, type Call, type CallOptions, type EndpointKey } from '@/api'
import { onGlobalEvent } from '@/common/events'
import { showToast } from '@/common/feedback'
import { useLoaded, type Loaded } from '@/common/loaded'
import { goBack } from '@/common/navigation'
import type { PageQuery } from '@/stack/address'
import { onPageLoad, usePage, usePageTimer } from '@/stack/page'
import { glimpseOf, type Glimpse } from './tappedGoods'

/** The goods id in a page's query, whether it was opened by a link, an operator's record or a scanned code ("id=42"). */
export function idOf(query: PageQuery): string {
  const record = query.json<Record<string, string | number | undefined>>('params')
  return query.text('goodsId') || query.text('id') || query.text('scene').split('=')[1] || String(record?.goodsId ?? record?.goods_id ?? '')
}

/** A page's goods, with the tapped card's data as a preview. */
export interface LoadedGoods<Goods> extends Loaded<Goods> {
  readonly id: string
  readonly glimpse: Glimpse
  /** For goods that can't be shown: shows the reason and goes back. */
  leave: (why: string) => void
}

/**
 * Loads the goods for `<GoodsPage :of>` when the page opens. Without an id the page goes back.
 *
 *     const goods = useGoods((id, options) => post<TourGoods>('postTo_shopDetail', { good_id: id }, options))
 */
export function useGoods<Data, Goods = Data>(
  request: (id: string, options: CallOptions) => Call<Data>,
  read?: (data: Data) => Goods | null | undefined,
  { missing = '商品出现异常,请联系管理员解决', gone = '', leavesRefused = false }: {
    /** The toast for a page opened without an id. */
    missing?: string
    /** Why these goods are no longer sold. If set, the page shows it and goes back without a request. */
    gone?: string
    /** Goes back after a final refusal. By default, and after any other, the page shows the reason and offers a retry. */
    leavesRefused?: boolean
  } = {},
): LoadedGoods<Goods> {
  const page = usePage()
  const later = usePageTimer()
  const id = idOf(page.query)
  // Rendered during the page transition, which runs off the main thread.
  const loaded = useLoaded(options => request(id, { ...options, atOnce: true }), read)
  const goods = Object.assign(loaded, {
    id,
    glimpse: glimpseOf(page.path),
    leave(why: string) {
      showToast(why)
      later(1000, goBack)
    },
  })

  onPageLoad(() => (id && !gone ? void goods.load() : goods.leave(gone || missing)))
  onGlobalEvent('goodsKept', ({ id: changed, kept }) => {
    if (changed === id && goods.value) goods.value = { ...goods.value, is_collect: Number(kept) }
  })
  if (leavesRefused) {
    watch(() => goods.final, final => {
      if (!final) return
      Object.assign(goods, { failed: false }) // Offer no retry while the page is leaving.
      goods.leave(goods.reason || '接口出现异常')
    })
  }
  return goods
}

/**
 * Whether goods are on sale; shows a toast if not. The options of withdrawn goods can still be looked at, so check it before an order.
 */
export function isForSale({ status }: { status?: Code | null }): boolean {
  const forSale = Number(status) === 1
  if (!forSale) showToast('商品已下架')
  return forSale
}

/** The goods' SKUs, if they have their own endpoint. They are requested in parallel with the goods. */
export function useSkus<Sku>(goods: { id: string }, method: 'get' | 'post', key: EndpointKey, fields: object): Loaded<readonly Sku[]> {
  const skus = useLoaded(
    // A tap before the SKUs arrive joins the pending request.
    options => joined<{ list?: readonly Sku[] } | readonly Sku[] | null>(method, key, fields, options),
    data => (data && 'length' in data ? data : data?.list ?? []),
  )
  if (goods.id) void skus.load()
  return skus
}
