/*
 * Builds the shelves of cards and the sample orders that refer to them. Products are unpacked from
 * compact strings, with ids and prices derived from counters and positions instead of random
 * numbers, so each run gives the same shelves. The orders pick products by index and hold the
 * product and face objects themselves, so the shelves must be built first and passed in. The
 * creation times of the orders are counted back from the current hour.
 */
import { packPicture, logoPicture } from '../../pictures'
import { testUser } from '../../seed/users'
import { hour } from '../../times'

/** One face value. Amounts in cents. */
export interface FaceValue {
  id: number
  /** The supplier's id for it. */
  specification_id: number
  specification_name: string
  /**
   * What the buyer pays before the points deduction; official_price is the reference price beside
   * it.
   */
  real_price: number
  official_price: number
  /** The points deduction, at a cent per point. */
  coupon_price: number
  /** 4 a card code, 5 and 6 a top-up of an account. */
  product_type: number
  /** Phone verification: "code1" takes one SMS code, "code2" a second one later. */
  codetype: '' | 'code1' | 'code2'
  remark: string
}

export interface PrivilegeProduct {
  id: number
  product_name: string
  icon_url: string
  product_image: string
  /**
   * One entry for each type of the product, with its face values. A product without types has one
   * entry with an empty name.
   */
  specs: { name: string; spec: FaceValue[] }[]
}

export interface PrivilegeOrder {
  order_no: string
  user: string
  order_status: number
  product: PrivilegeProduct
  face: FaceValue
  /**
   * Empty for card codes, which top up nothing.
   */
  account: string
  coupon_price: number
  /**
   * The real price less coupon_price, fixed when the order is made.
   */
  pay_price: number
  created_at: number
  pay_time?: number
  received_at?: number
}

/**
 * 'card' delivers a code; the other three top up an account, two of them after SMS verification.
 */
type Kind = 'card' | 'account' | 'code1' | 'code2'

const remarks: Record<Kind, string> = {
  card: '1. 支付后系统自动发放卡密，可在订单中复制。\n2. 卡密有效期为自购买之日起 90 天，请尽快兑换。\n3. 卡密属于虚拟商品，售出后不支持退换。',
  account: '1. 请填写已注册的手机号或账号，充值后立即生效。\n2. 会员权益到账时间一般为 1 至 10 分钟，高峰期可能延迟。\n3. 充值成功后不支持退换，请仔细核对账号。',
  code1: '1. 需验证充值手机号，请填写运营商发送的短信验证码。\n2. 流量当月有效，月底清零，不结转。',
  code2: '1. 办理需两次短信验证，请保持手机畅通。\n2. 第二条验证码一般在提交后 1 分钟内送达。\n3. 仅限本地区号码办理。',
}

/** "name|face value types|face values with their official prices in yuan|delivery method" */
const shelves: [name: string, products: string[]][] = [
  ['影音会员', [
    '星河视频|黄金会员,白金会员|月卡 25,季卡 68,年卡 248|account', '蓝鲸影视|VIP 会员|月卡 30,季卡 78,年卡 258|account', '橘子 TV|大屏会员|月卡 39,季卡 99,年卡 328|account',
    '云雀音乐|豪华绿钻|月卡 18,季卡 45,年卡 168|account', '听山 FM||周卡 8,月卡 20,年卡 198|card', '漫影动漫|大会员|月卡 25,年卡 168|account',
  ]],
  ['美食饮品', [
    '山野咖啡|中杯券,大杯券|单杯 29,双杯 58,五杯 145|card', '茶小满|通兑券|15 元 15,20 元 20,30 元 30|card', '麦田汉堡|代金券|20 元 20,50 元 50,100 元 100|card',
    '暖炉烘焙||50 元 50,100 元 100,200 元 200|card', '鲜果日记|通用券|30 元 30,50 元 50|card',
  ]],
  ['通讯流量', [
    '星联流量包|全国流量,省内流量|1GB 10,5GB 30,10GB 50|code1', '云信加油包|全国流量|3GB 20,10GB 60|code2', '游戏点卡|通用点|30 元 30,50 元 50,100 元 100,300 元 300|account',
  ]],
  ['出行生活', [
    '畅行加油卡||100 元 100,200 元 200,500 元 500,1000 元 1000|account', '轻骑单车|骑行卡|7 天 12,30 天 25,90 天 60|account', '洗悦洗车|轿车,SUV|单次 35,五次 165|card',
    '同城跑腿|代金券|10 元 10,20 元 20|card', '闪光停车||20 元 20,50 元 50|card',
  ]],
  ['购物网盘', [
    '云匣网盘|超级会员|月卡 30,季卡 88,年卡 298|account', '拾光文库|会员|月卡 25,年卡 168|account', '青禾超市|购物卡|50 元 50,100 元 100,500 元 500|card',
  ]],
]

export function seedShelves() {
  // Both counters run across all shelves, so ids are unique throughout. Inserting a product
  // changes the ids of those after it.
  let id = 0
  let faces = 800
  return shelves.map(([name, products]) => ({
    name,
    product: products.map((line): PrivilegeProduct => {
      const [product_name, types, values, kind] = line.split('|') as [string, string, string, Kind]
      // Only 4 and 5 are produced here; the verified kinds count as top-ups too.
      const product_type = kind === 'card' ? 4 : 5
      return {
        id: ++id,
        product_name,
        icon_url: logoPicture(product_name),
        product_image: packPicture(product_name, 'card'),
        specs: types.split(',').map((type, dearer) => ({
          name: type,
          spec: values.split(',').map((value, at): FaceValue => {
            // The greedy match splits at the last space, so "15 元 15" gives the name "15 元" and
            // the price 15. An entry that doesn't end in a space and digits would break here.
            const [, specification_name, yuan] = /^(.*) (\d+)$/.exec(value)!
            // Each further type costs 20% of the base price more: 季卡 68 is 6 800 cents for the
            // first type and 8 160 for the second.
            const official_price = Number(yuan) * 100 * (1 + dearer * 0.2)
            // Discount and deduction vary with product id plus position, rounded to 10 cents. For
            // product 1 at position 1 the sum is 2: 6 800 × 0.90 gives a real price of 6 120, and
            // 5% gives a deduction of 340. At position 2 the sum is 3, divisible by 3, so there is
            // no deduction.
            return {
              id: ++faces,
              specification_id: 60_000 + faces,
              specification_name: specification_name!,
              real_price: Math.round(official_price * (0.98 - ((id + at) % 5) * 0.04) / 10) * 10,
              official_price,
              coupon_price: (id + at) % 3 ? Math.round(official_price * 0.05 / 10) * 10 : 0,
              product_type,
              codetype: kind === 'code1' || kind === 'code2' ? kind : '',
              remark: remarks[kind],
            }
          }),
        })),
      }
    }),
  })).concat({ name: '即将上线', product: [] })
}

export function seedOrders(shelves: ReturnType<typeof seedShelves>): PrivilegeOrder[] {
  // Gives 22 products, which is why the indexes below are taken modulo 22. A shorter list would
  // leave some orders without a product.
  const products = shelves.flatMap(({ product }) => product)
  const now = Math.floor(Date.now() / hour) * hour // Rounded, so that two instances get the same data.
  const team = Array.from({ length: 12 }, (_, n): [string, number, number] => 
    [['100003', '100004', '100005'][n % 3]!, n % 4 === 3 ? 5 : 2, n * 5 % 22])
  const own = [2, 6, 2, 2, -1, 2, 3, 2, 9, 2, 8, 2, 5, 0, 0]
    .map((status, n): [string, number, number] => [testUser.no, status, (n * 3 + 4) % 22])
  const bought = [...team, ...own]
  return bought.map(([user, order_status, index], at) => {
    const product = products[index]!
    // Relies on every product having at least two face values for its first type.
    const face = product.specs[0]!.spec[at % 2]!
    // Orders lie nine hours apart, the oldest of the 27 being 243 hours back. The two unpaid ones
    // at the end use 0.2 hours instead, which puts them 24 and 12 minutes before the rounded hour.
    const created_at = now - (bought.length - at) * (order_status === 0 ? 0.2 : 9) * hour
    // Every fourth order uses the deduction, if its face value has one.
    const coupon_price = at % 4 ? 0 : face.coupon_price
    // Payment comes two minutes after creation and delivery one minute later. Unpaid and closed
    // orders, at 0 and -1, get neither time.
    return {
      order_no: `TQ${created_at}${at}`, user, order_status, product, face, account: face.product_type === 4 ? '' : '13800000002',
      coupon_price, pay_price: face.real_price - coupon_price, created_at,
      ...order_status > 0 && { pay_time: created_at + hour / 30 },
      ...order_status === 2 && { received_at: created_at + hour / 20 },
    }
  })
}
