import { jumpTo } from '@/common/navigation'
import { findPage } from '@/stack/pages'
import { whenStill } from '@/stack/stack'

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

const whenIdle = window.requestIdleCallback ?? ((step: () => void) => setTimeout(step))
let expected = false

/** Where goods are shown, their page comes next: it is fetched as soon as nobody waits for anything else. */
export function expectGoodsPage(): void {
  if (expected) return
  expected = true
  setTimeout(() => void whenStill().then(() => whenIdle(() => void findPage('pages/goods/goodsDetail'))), 1500)
}
