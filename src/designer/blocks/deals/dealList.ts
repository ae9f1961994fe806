import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { joined } from '@/api'
import { usePagedList } from '@/kits/lists/pagedList'
import { usePlace, type PlaceOptions } from '@/kits/place/place'
import type { Deal } from './deals'

export interface DealCategory { id: number | string; cat_name: string }

/** Group-buy deals near a place, by category and subcategory. `<DealCategories :deals>` renders the category tabs. */
export function useDeals(placing: Omit<PlaceOptions, 'onChange'> = {}) {
  const tablist = shallowRef<DealCategory[]>([])
  const current = ref(0)
  /** The subcategories of each category that has been opened. */
  const parts = shallowReactive(new Map<DealCategory['id'], DealCategory[]>())
  const tabTwolist = computed(() => parts.get(tablist.value[current.value]?.id ?? ''))
  const currentTwo = ref(0)

  const place = usePlace({ ...placing, onChange: () => void list.reload({ empty: true }) })

  const list = usePagedList({
    async prepare(need) {
      await need(place.find())
      if (!tablist.value.length) tablist.value = (await need(joined<DealCategory[] | null>('post', 'getTa_mtCats'))).data ?? []
      const category = tablist.value[current.value]
      if (!category) return false
      if (!parts.has(category.id)) {
        parts.set(category.id, (await need(joined<DealCategory[] | null>('post', 'getTa_mtCats', { cat0_id: category.id }))).data ?? [])
      }
      return tabTwolist.value!.length > 0
    },
    request: (page, quiet) => joined<{ goods?: Deal[]; has_next?: boolean }>('post', 'getTa_mtShops', {
      cat_id: tablist.value[current.value]!.id, cat1_id: tabTwolist.value![currentTwo.value]!.id,
      latitude: place.position!.lat, longitude: place.position!.lng, page,
    }, quiet),
    rows: reply => reply.data.goods,
    isEnd: (reply, rows) => !rows.length || !reply.data.has_next,
    wait: 600,
  })
  void list.reload()

  return {
    place, list, tablist, current, tabTwolist, currentTwo,
    chooseCategory(index: number) {
      if (index === current.value) return
      current.value = index
      currentTwo.value = 0
      void list.reload({ empty: true })
    },
    choosePart(index: number) {
      if (index === currentTwo.value) return
      currentTwo.value = index
      void list.reload({ empty: true })
    },
  }
}

export type DealList = ReturnType<typeof useDeals>
