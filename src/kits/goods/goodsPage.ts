import { watch } from 'vue'
import { joined, type Call, type CallOptions, type EndpointKey } from '@/api'
import { showToast } from '@/common/feedback'
import { useLoaded, type Loaded } from '@/common/loaded'
import { goBack } from '@/common/navigation'
import { reportUnnoticed } from '@/kits/payment/ledgers'
import type { PageQuery } from '@/stack/address'
import { onPageLoad, onPageShow, usePage, usePageTimer } from '@/stack/page'
import { glimpseOf, type Glimpse } from './tappedGoods'

/** What a goods page is about, however it was opened: by a link, by an operator's record or by a scanned code ("id=42"). */
export function idOf(query: PageQuery): string {
  const record = query.json<Record<string, string | number | undefined>>('params')
  return query.text('goodsId') || query.text('id') || query.text('scene').split('=')[1] || String(record?.goodsId ?? record?.goods_id ?? '')
}

/** The goods of a page, with what the tapped card has shown of them. */
export interface LoadedGoods<Goods> extends Loaded<Goods> {
  readonly id: string
  readonly glimpse: Glimpse
  /** They can't be shown: says why, and goes back. */
  leave: (why: string) => void
}

/**
 * Loads what `<GoodsPage :of>` shows as the page opens. A page without an id leaves.
 *
 *     const goods = useGoods((id, options) => post<TourGoods>('postTo_shopDetail', { good_id: id }, options))
 */
export function useGoods<Data, Goods = Data>(
  request: (id: string, options: CallOptions) => Call<Data>,
  read?: (data: Data) => Goods | null | undefined,
  { missing = '商品出现异常,请联系管理员解决', gone = '', leavesRefused = false }: {
    /** What a page without an id says. */
    missing?: string
    /** Why there are no such goods any more: the page says so and leaves, without asking. */
    gone?: string
    /** The page goes back when the backend refuses the goods; else it says why and offers to try again. */
    leavesRefused?: boolean
  } = {},
): LoadedGoods<Goods> {
  const page = usePage()
  const later = usePageTimer()
  const id = idOf(page.query)
  // Drawn while the page still slides: the slide runs beside the page's own thread.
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
  // The user's own order, whose response was lost, may hold the last piece.
  onPageShow(reportUnnoticed)
  if (leavesRefused) {
    watch(() => goods.reason, why => {
      if (!why) return
      Object.assign(goods, { failed: false }) // A page that leaves doesn't offer to try again.
      goods.leave(why)
    })
  }
  return goods
}

/** The SKUs of some goods, where a request of its own brings them. It goes out beside that for the goods. */
export function useSkus<Sku>(goods: { id: string }, method: 'get' | 'post', key: EndpointKey, fields: object): Loaded<readonly Sku[]> {
  const skus = useLoaded(
    // Whoever taps before they are there waits for the same answer.
    options => joined<{ list?: readonly Sku[] } | readonly Sku[] | null>(method, key, fields, options),
    data => (data && 'length' in data ? data : data?.list ?? []),
  )
  if (goods.id) void skus.load()
  return skus
}
