import type { SkuContent, SpecValue } from '@/kits/goods/options'

/** An option as activities tell it: their last level comes first. */
export const activitySku = (
  price: number | string, stock: number | string, { spec_img, spec_param }: { spec_img?: string; spec_param?: readonly SpecValue[] },
): SkuContent => ({ picture: spec_img, price, stock, values: [...spec_param ?? []].reverse() })

/** Everybody buys one at a time. */
export const singly = () => ({ least: 1, most: 1 })
