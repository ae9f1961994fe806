import { computed, reactive, ref } from 'vue'
import { joined } from '@/api'
import { pointsName } from '@/common/settings'
import { mallGoods, type GoodsContent, type MallRow } from '@/kits/goods/cardContent'
import { usePagedList } from '@/kits/lists/pagedList'

/** Stores sell goods of the mall only, and their rows don't say so. */
export type StoreRow = Omit<MallRow, 'goods_type'>

/** A store sells for money, for points or for both. */
export function storeGoods(row: StoreRow): GoodsContent {
  const costs = Number(row.min_price) > 0 || Number(row.min_points) > 0
  return {
    ...mallGoods({ ...row, goods_type: 1 }),
    tags: Number(row.min_deduce_price) > 0 ? [{ text: `${pointsName()}可抵扣￥${row.min_deduce_price}` }] : [],
    price: costs ? row.min_price ?? '' : undefined,
    points: row.min_points,
  }
}

export const sortColumns = [
  { name: '综合', field: 'sort' }, { name: '销量', field: 'sale_num' }, { name: '价格', field: 'price' }, { name: '评分', field: 'score' },
] as const

interface Wanted { spid?: string | number; category_id?: string | number; keyword?: string }

/** A store's goods and their order. Of the codes 1 to 8 each column has two: the odd one sorts upwards. */
export function useStoreGoods({ spid = '', category_id = '', keyword = '' }: Wanted, layout: 1 | 2) {
  const sort = ref(1)
  const sortType = computed(() => Math.ceil(sort.value / 2))
  /** 1 two cards a row, 2 one. */
  const listType = ref<number>(layout)

  const list = usePagedList({
    request: page => joined<{ list?: StoreRow[] | null }>('post', 'postMer_goodsList', {
      page,
      pageSize: 10,
      categoryId: category_id,
      field: sortColumns[sortType.value - 1]!.field,
      type: sort.value % 2 ? 'asc' : 'desc',
      keyWord: keyword,
      spid,
    }),
    rows: ({ data }) => data?.list,
    id: row => row.id,
    wait: 200,
  })

  function sortBy(column: number) {
    const upwards = 2 * column - 1
    sort.value = sort.value === upwards ? upwards + 1 : upwards
    void list.reload({ empty: true })
  }

  return reactive({ list, sort, sortType, listType, sortBy })
}

export type StoreGoods = ReturnType<typeof useStoreGoods>
