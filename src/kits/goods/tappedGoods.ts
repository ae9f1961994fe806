import { jumpTo } from '@/common/navigation'

/** The data that a card shows of its goods. */
export interface Glimpse {
  picture?: string
  title?: string
  price?: string | number
  points?: string | number
  address?: string
}

let tapped: Glimpse = {}

/** Opens a card's goods page, which shows the card's data until its own has loaded. */
export function openGoods(goods: Glimpse): void {
  if (!goods.address) return
  tapped = goods
  jumpTo(goods.address)
}

export const glimpseOf = (address: string): Glimpse => (tapped.address === address ? tapped : {})
