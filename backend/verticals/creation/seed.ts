import { filmAddress } from '../../film'
import { bannerPicture, logoPicture, type GoodsKind } from '../../pictures'
import { testUser } from '../../seed/users'
import { day, hour } from '../../times'

/** A creator account's binding. Status: 0 awaiting the invitation, 2 awaiting its acceptance, 1 bound, 3 failed. */
export interface Binding {
  id: number
  user: string
  delivery_person_id: string
  binding_status: 0 | 1 | 2 | 3
  remark: string
  bound_at?: number
}

/** Amounts in cents, times in milliseconds. */
export interface CreatorOrder {
  user: string
  trade_id: string
  delivery_person_id: string
  order_status: -1 | 0 | 1 | 2 | 3
  goods_name: string
  pay_price: number
  points: number
  created_at: number
  pay_time: number
  /** When its earnings were settled. */
  received_at?: number
}

export interface Card {
  id: number
  title: string
  price: number
  original_price: number
  days: number
  recommend: 0 | 1
}

export interface CardOrder {
  user: string
  order_no: string
  card_id: number
  price: number
  created_at: number
  pay_status: 0 | 1
}

export interface Video {
  id: number
  title: string
  v_url: string
  v_img: string
  v_d: number
  v_w: number
  v_h: number
  p_time: number
  skus: string
}

export const seedBindings = (): Binding[] => ['1001728394', '1002846017'].map((delivery_person_id, index) => ({
  id: index + 1, user: testUser.no, delivery_person_id, binding_status: 1, remark: '', bound_at: Date.now() - (90 - index * 60) * day,
}))

const wares: [name: string, kind: GoodsKind, price: number][] = [
  ['纯棉圆领短袖 T 恤 男女同款', 'tshirt', 79_00],
  ['手冲咖啡马克杯 陶瓷 350ml', 'mug', 49_90],
  ['轻便缓震跑步鞋 透气网面', 'sneakers', 329_00],
  ['头戴式无线耳机 主动降噪', 'headphones', 459_00],
  ['大容量通勤双肩包 防泼水', 'backpack', 189_00],
  ['客厅绿植盆栽 龟背竹', 'plant', 68_00],
]

export function seedOrders(): CreatorOrder[] {
  const buyers = [testUser.no, '100003', testUser.no, '100004', '100005']
  return Array.from({ length: 70 }, (_, index) => {
    const [goods_name, , pay_price] = wares[index % wares.length]!
    const created_at = Date.now() - index * 0.9 * day - hour
    const settled = created_at + 12 * day
    const order_status = settled < Date.now() ? ([2, 2, 2, -1] as const)[index % 4]! : ([0, 1, 3, -1] as const)[index % 4]!
    return {
      user: buyers[index % buyers.length]!, trade_id: `2${String(89_460_173_052 - index * 7_310_977)}`, goods_name, pay_price,
      delivery_person_id: index % 3 ? '1001728394' : '1002846017', order_status, points: index % 4 ? 0 : 20 + index,
      created_at, pay_time: created_at + 60_000, ...order_status === 2 && { received_at: settled },
    }
  })
}

export const seedCards = (): Card[] => [
  { id: 1, title: '年卡', price: 365_00, original_price: 599_00, days: 365, recommend: 1 },
  { id: 2, title: '半年卡', price: 218_00, original_price: 299_00, days: 182, recommend: 0 },
  { id: 3, title: '月卡', price: 39_90, original_price: 59_00, days: 30, recommend: 0 },
]

const tones = ['orange', 'green', 'blue', 'purple', 'gold', 'pink'] as const
const scenes = ['到手实拍', '开箱体验', '细节特写', '使用一周后的感受', '送礼推荐', '回购理由']

export const seedVideos = (): Video[] => Array.from({ length: 34 }, (_, index) => {
  const [name, kind] = wares[index % wares.length]!
  const scene = scenes[Math.floor(index / wares.length) % scenes.length]!
  return {
    id: 500 - index, title: `${name}｜${scene}`, v_url: filmAddress(`promotion-${index}`),
    v_img: bannerPicture({ title: scene, subtitle: name.split(' ')[0], kind, tone: tones[index % tones.length], width: 640, height: 360 }), v_d: 12 + (index * 7) % 40, v_w: 640, v_h: 360,
    p_time: Date.now() - (index * 0.7 + 0.2) * day, skus: `${100_028_374_650 + index * 371},${100_031_902_118 + index * 193}`,
  }
})

export const seedDevices = () => [
  { user: testUser.no, device_name: '小满的 Windows 电脑', device_info: 'Windows 11 · 采集助手 2.4.1', status: 1 },
  { user: testUser.no, device_name: 'MacBook Air', device_info: 'macOS 14 · 采集助手 2.3.0', status: 0 },
]

export const groupLogo = () => logoPicture('京东创作')
