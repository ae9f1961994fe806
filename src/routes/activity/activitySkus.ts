import type { SkuContent, SpecValue } from '@/kits/goods/options'

/** An option as activities tell it: their last level comes first. */
export const activitySku = (
  price: number | string, stock: number | string, { spec_img, spec_param }: { spec_img?: string; spec_param?: readonly SpecValue[] },
): SkuContent => ({ picture: spec_img, price, stock, values: [...spec_param ?? []].reverse() })

/** How some goods are chosen: one at a time, by their options if they have any. */
export const oneOf = (goods: { value?: { is_multi_spec?: Code } }) => ({
  offered: () => Number(goods.value?.is_multi_spec) === 1,
  limits: () => ({ least: 1, most: 1 }),
})
