import type { seedMall } from '../../seed/goods'

export interface SupplyGoods {
  id: number
  cat_id: number
  main_img: string
  goods_name: string
  point_price: number
  cost_price: number
  market_price: number
}

const brands = ['松屿', '禾木', '云上集', '拾光里', '南坡']

export function seedGoods({ goods }: ReturnType<typeof seedMall>): SupplyGoods[] {
  const items = goods.slice(0, goods.length / 4)
  return brands.flatMap((brand, n) => items.map((item, index): SupplyGoods => {
    const { price, line_price } = item.sku_list[0]!
    return {
      id: 70_001 + n * items.length + index,
      cat_id: item.category_id,
      main_img: item.banner_img[n % 3]!,
      goods_name: `${brand}严选 ${item.title}`,
      point_price: (index + n) % 2 ? Math.ceil(price / 2000) * 100 : 0,
      cost_price: Math.round(price * (0.6 + n * 0.05) / 10) * 10,
      market_price: line_price,
    }
  }))
}
