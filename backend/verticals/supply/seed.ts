import type { Address } from '../../seed/addresses'
import type { seedMall } from '../../seed/goods'
import { testUser } from '../../seed/users'
import { hour } from '../../times'

/** Amounts in cents. */
export interface SupplyGoods {
  id: number
  /** The first-level and last-level category. */
  cat_id: number
  subcategory_id: number
  /** 1: on sale. */
  status: 0 | 1
  main_img: string
  goods_imgs: string
  detail_imgs: string
  goods_name: string
  /** The part of the price that can be paid with points. */
  point_price: number
  cost_price: number
  market_price: number
  min_buy_num: number
  step_num: number
  spec_info: { spec_name: string; spec_values: string[] }[]
  goods_exts: SupplySku[]
}

export interface SupplySku {
  /** The supplier's code, used for ordering. */
  third_goods_code: string
  goods_name: string
  main_img: string
  spec_info: string[]
  specifications: { name: string; value: string }[]
  cost_price: number
  stock_num: number
}

export interface SupplyOrder {
  order_no: string
  user: string
  /** 1 to pay, 2 to ship, 3 shipped, 4 received, 5 in after-sales, 6 closed. */
  order_status: number
  goods: SupplyGoods
  sku: SupplySku
  goods_num: number
  freight: number
  /** The points deduction and the points that it costs, both in hundredths. */
  point_price: number
  point_num: number
  pay_price: number
  address: Address
  created_at: number
  pay_type?: number
  pay_time?: number
  shipped_at?: number
  received_at?: number
}

const brands = ['松屿', '禾木', '云上集', '拾光里', '南坡']

/** Derived from the mall's goods, with other names and prices. */
export function seedGoods({ goods }: ReturnType<typeof seedMall>): SupplyGoods[] {
  const items = goods.slice(0, goods.length / 4)
  return brands.flatMap((brand, n) => items.map((item, index): SupplyGoods => {
    const id = 70_001 + n * items.length + index
    const goods_name = `${brand}严选 ${item.title}`
    const cheaper = (price: number) => Math.round(price * (0.6 + n * 0.05) / 10) * 10
    const { price, line_price, spec_values } = item.sku_list[0]!
    const wholesale = index % 5 === 4 ? 2 : 1
    return {
      id,
      cat_id: item.category_id,
      subcategory_id: item.subcategory_id,
      status: id % 16 ? 1 : 0,
      main_img: item.main_img,
      goods_imgs: item.banner_img.join(),
      detail_imgs: item.detail,
      goods_name,
      point_price: (index + n) % 2 ? Math.ceil(price / 2000) * 100 : 0,
      cost_price: cheaper(price),
      market_price: line_price,
      min_buy_num: wholesale,
      step_num: wholesale,
      spec_info: spec_values.map(({ spec_name }, level) => (
        { spec_name, spec_values: [...new Set(item.sku_list.map(sku => sku.spec_values[level]!.spec_value))] }
      )),
      goods_exts: item.sku_list.map((sku, at) => ({
        third_goods_code: `GY${id}/${at + 1}`,
        goods_name,
        main_img: sku.spec_img,
        spec_info: sku.spec_values.map(({ spec_value }) => spec_value),
        specifications: sku.spec_values.map(({ spec_name, spec_value }) => ({ name: spec_name, value: spec_value })),
        cost_price: cheaper(sku.price),
        stock_num: sku.stock,
      })),
    }
  }))
}

type Purchase = [user: string, order_status: number, goods: number, number: number]

/** The test user's orders, oldest first, in every status. */
const own: Purchase[] = [
  [6, 12, 1], [4, 25, 2], [4, 9, 1], [4, 41, 1], [5, 3, 1], [4, 33, 2],
  [3, 22, 1], [3, 10, 2], [2, 28, 1], [2, 5, 1], [1, 0, 1], [1, 31, 2],
].map(([status, goods, number]) => [testUser.no, status!, goods!, number!])
/** The team's earlier orders. */
const team = Array.from({ length: 14 }, (_, n): Purchase => [['100003', '100004', '100005'][n % 3]!, 4, n * 11 % 50, 1 + n % 2])

export function seedOrders(goods: readonly SupplyGoods[], address: Address): SupplyOrder[] {
  const now = Math.floor(Date.now() / hour) * hour // Rounded, so that two instances get the same data.
  const bought = [...team, ...own]
  return bought.map(([user, order_status, index, goods_num], at) => {
    const item = goods[index]!
    const sku = item.goods_exts[0]!
    const created_at = now - (bought.length - at) * 7 * hour / (order_status < 3 ? 7 : 1)
    const paid = order_status > 1 && order_status < 6
    return {
      order_no: `G${created_at}`, user, order_status, goods: item, sku, goods_num, freight: 0, point_price: 0, point_num: 0,
      pay_price: sku.cost_price * goods_num, address: { ...address }, created_at,
      ...paid && { pay_type: 1 + at % 3, pay_time: created_at + hour / 20 },
      ...order_status > 2 && paid && { shipped_at: created_at + 5 * hour },
      ...order_status > 3 && paid && { received_at: created_at + 40 * hour },
    }
  })
}
