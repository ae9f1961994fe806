import { digital } from './digital'
import { home } from './home'
import type { Drawing } from './shelf'

const { speaker, mug, pillow, lamp } = { ...digital, ...home }
const soon = {
  serum: lamp, lipstick: lamp, perfume: lamp, cream: mug, mask: pillow,
  tshirt: pillow, hoodie: pillow, sneakers: pillow, dress: pillow, bag: pillow, cap: pillow,
  fruit: mug, mooncakes: mug, tea: mug, coffee: mug, nuts: mug, wine: mug, honey: mug,
  babyBottle: mug, bear: pillow, blocks: speaker, stroller: speaker,
  yogaMat: pillow, dumbbell: speaker, ball: speaker, sportBottle: speaker,
  airFryer: speaker, vacuum: speaker, hairDryer: speaker, riceCooker: speaker, fan: speaker,
  hotpot: mug, milkTea: mug, noodles: mug, barbecue: mug, cake: mug, haircut: lamp, massage: pillow, cinema: speaker,
  phoneCard: speaker, creditCard: speaker, giftCard: speaker,
}
export const goods = { ...digital, ...home, ...soon } satisfies Record<string, Drawing>

export type GoodsKind = keyof typeof goods
export const isGoodsKind = (kind: unknown): kind is GoodsKind => typeof kind === 'string' && Object.hasOwn(goods, kind)
