import { pointsName, platformDefaultConfig } from '@/common/settings'
import { known, splitList } from '@/common/utils'
import { formerPrice } from '@/kits/goods/cardContent'
import { serviceLink } from '@/kits/goods/GoodsActions.vue'
import type { GoodsView } from '@/kits/goods/GoodsPage.vue'
import type { SkuContent, SpecGroup } from '@/kits/goods/options'

/** The details of goods in the supply-chain shop. */
export interface SupplyGoods {
  /** 1: on sale. */
  status: Code
  goods_name: string
  main_img: string
  /** Comma-separated URLs. */
  goods_imgs?: string
  detail_imgs?: string
  cost_price: Amount
  market_price: Amount
  /** The part of the price that points can pay. */
  point_price?: Amount
  min_buy_num?: Amount
  step_num?: Amount
  stock_num?: Amount
  spec_info?: SpecGroup[]
  goods_exts: SupplySku[]
}

export interface SupplySku {
  /** The supplier's code, used for ordering. */
  third_goods_code: string
  goods_name?: string
  main_img?: string
  /** The option values in any order. `specifications` has them with their group names, if the supplier provides those. */
  spec_info?: string[]
  specifications?: { name: string; value: string }[]
  cost_price: Amount
  stock_num: Amount
}

export function viewOf(goods: SupplyGoods): GoodsView {
  const { min_buy_num, point_price } = goods
  return {
    title: goods.goods_name,
    pictures: splitList(goods.goods_imgs),
    notes: Number(min_buy_num) > 0 || Number(point_price) > 0
      ? [known`最少购买${min_buy_num}件`, known`${pointsName()}最低可抵${point_price}元`].filter(Boolean)
      : [],
    cost: Number(goods.status) === 1 ? { price: goods.cost_price, after: '起', was: formerPrice(goods.market_price) } : undefined,
    figures: [known`库存:${goods.stock_num}件`],
    links: [serviceLink(platformDefaultConfig()?.platform_tel, '未设置客服电话')],
  }
}

/** Assigns unlabelled option values to the spec groups, one each. Undefined if they don't fit. */
function inOrder([group, ...others]: readonly SpecGroup[], texts: readonly string[]): string[] | undefined {
  if (!group) return texts.length ? undefined : []
  for (const [index, text] of texts.entries()) {
    const rest = group.spec_values.includes(text) ? inOrder(others, texts.filter((_, at) => at !== index)) : undefined
    if (rest) return [text, ...rest]
  }
}

/** Returns the function with which the options sheet reads a SKU of these goods. */
export const skuReader = ({ spec_info: groups = [] }: SupplyGoods) => (sku: SupplySku): SkuContent => {
  const { spec_info: texts = [], specifications = [] } = sku
  const named = groups.map(({ spec_name }) => specifications.find(({ name }) => name === spec_name)?.value)
  const values = named.includes(undefined) ? inOrder(groups, texts) ?? [] : named as string[]
  return {
    picture: sku.main_img,
    title: sku.goods_name,
    price: sku.cost_price,
    stock: sku.stock_num,
    chosen: texts.length ? `已选：${texts.join()}` : undefined,
    values: groups.map(({ spec_name }, level) => ({ spec_name, spec_value: values[level] ?? '' })),
  }
}
