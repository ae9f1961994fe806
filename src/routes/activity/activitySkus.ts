import type { SkuContent, SpecValue } from '@/kits/goods/options'

/** Converts an activity's SKU. Activities list the spec values in reverse order. */
export const activitySku = (
  price: number | string, stock: number | string, { spec_img, spec_param }: { spec_img?: string; spec_param?: readonly SpecValue[] },
): SkuContent => ({ picture: spec_img, price, stock, values: [...spec_param ?? []].reverse() })

/** Options settings for activity goods: the quantity is always 1, and options are offered only for multi-spec goods. */
export const oneOf = (goods: { value?: { is_multi_spec?: Code } }) => ({
  offered: () => Number(goods.value?.is_multi_spec) === 1,
  limits: () => ({ least: 1, most: 1 }),
})
