/** Shops around the user, as the local-life service lists them. */
export interface ShopRow {
  id: number | string
  logo?: string
  merchant_name?: string
  /** What one person spends. */
  consumption?: number | string
  shop_address_info?: string
  distance?: string
  goods?: { id: number | string; main_img?: string; title?: string; price?: number | string; line_price?: number | string }[] | null
}

/** What a list of shops is narrowed down to. */
export interface ShopFilter {
  /** Code and name of an area. */
  code: string
  business: string
  distance: number | string
  /** By what one person spends. */
  order_type: '' | 'asc' | 'desc'
}
