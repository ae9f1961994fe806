import { jumpTo } from '@/common/navigation'

/** What a card shows of its goods. */
export interface Glimpse {
  picture?: string
  title?: string
  price?: string | number
  points?: string | number
  address?: string
}

let tapped: Glimpse = {}

/** Opens the page of the goods on a card. What the card shows stands there at once, until the page knows more. */
export function openGoods(goods: Glimpse): void {
  if (!goods.address) return
  tapped = goods
  jumpTo(goods.address)
}

export const glimpseOf = (address: string): Glimpse => (tapped.address === address ? tapped : {})
