/** A shop in the local-life service's list. */
export interface ShopRow {
  id: number | string
  logo?: string
  merchant_name?: string
  /** Average spend per person. */
  consumption?: number | string
  shop_address_info?: string
  distance?: string
  goods?: { id: number | string; main_img?: string; title?: string; price?: number | string; line_price?: number | string }[] | null
}

export interface ShopFilter {
  /** Code and name of an area. */
  code: string
  business: string
  distance: number | string
  /** Sorts by average spend per person. */
  order_type: '' | 'asc' | 'desc'
}
