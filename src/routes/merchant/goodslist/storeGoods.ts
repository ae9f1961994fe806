/*
 * Loads a store's goods page by page, in the chosen sorting, and converts rows into card contents.
 * A change of sorting empties the list and reloads it with the new `sorting.order`.
 */
import { shallowReactive } from 'vue'
import { joined } from '@/api'
import { pointsName } from '@/common/settings'
import { upwardsFirst, useSorting } from '@/kits/catalogue/sorting'
import { mallGoods, type GoodsContent, type MallRow } from '@/kits/goods/cardContent'
import { usePagedList } from '@/kits/lists/pagedList'

/** Stores sell only mall goods, so their rows have no `goods_type`. */
export type StoreRow = Omit<MallRow, 'goods_type'>

/** A store's goods cost money, points or both. */
export function storeGoods(row: StoreRow): GoodsContent {
  // A row with 0 money and 50 points has a cost and keeps its price of 0; if both are 0 or
  // missing, `price` is undefined.
  const costs = Number(row.min_price) > 0 || Number(row.min_points) > 0
  return {
    ...mallGoods({ ...row, goods_type: 1 }),
    tags: Number(row.min_deduce_price) > 0 ? [{ text: `${pointsName()}可抵扣￥${row.min_deduce_price}` }] : [],
    price: costs ? row.min_price ?? '' : undefined,
    points: row.min_points,
  }
}

const columns = upwardsFirst([['综合', 'sort'], ['销量', 'sale_num'], ['价格', 'price'], ['评分', 'score']])

interface Wanted { spid?: string | number; category_id?: string | number; keyword?: string }

/** A store's goods list and its sorting. */
export function useStoreGoods({ spid = '', category_id = '', keyword = '' }: Wanted) {
  // The callback uses `list`, which is declared below, so it must not run before that declaration
  // has.
  const sorting = useSorting(columns, { change: () => void list.reload({ empty: true }) })

  const list = usePagedList({
    request: page => joined<{ list?: StoreRow[] | null }>('post', 'postMer_goodsList', {
      page, pageSize: 10, categoryId: category_id, ...sorting.order, keyWord: keyword, spid,
    }),
    // Tolerates a reply without data as well as a null list.
    rows: ({ data }) => data?.list,
    id: row => row.id,
    wait: 200,
  })
  return shallowReactive({ list, sorting })
}
