import { ref } from 'vue'
import type { Call, CallOptions } from '@/api'
import type { ShopRow } from '@/designer/blocks/shops/shops'
import { useListPage } from '@/kits/lists/pagedList'
import { findPosition, type LngLat } from '@/kits/place/position'

export interface ShopPage { list: ShopRow[] }

/** A list of shops with their distance, which requires the user's position. Rendered by `<NearbyShops :shops>`. */
export function useNearbyShops(request: (page: number, position: LngLat, quiet: CallOptions) => Call<ShopPage>, wait: number) {
  let position: LngLat | undefined
  /** The position couldn't be determined. */
  const lost = ref(false)

  const list = useListPage({
    async prepare() {
      position ??= await findPosition({ keep: false })
      lost.value = !position
      return !lost.value
    },
    request: (page, quiet) => request(page, position!, quiet),
    rows: ({ data }) => data.list,
    id: ({ id }) => id,
    wait,
  })
  return { list, lost }
}

export type NearbyShopList = ReturnType<typeof useNearbyShops>
