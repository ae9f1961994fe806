import { parcelNumber } from '../../kits/parcels'
import { logoPicture } from '../../pictures'
import { regionPath } from '../../regions'
import type { Address } from '../../seed/addresses'
import { testUser } from '../../seed/users'
import { hour } from '../../times'

/** A carrier's offer. Amounts in cents, as everywhere. */
export interface Channel {
  id: number
  name: string
  logo: string
  /** The prefix of its tracking numbers. */
  prefix?: string
  /** Same-city delivery, at a flat price regardless of weight. */
  sameCity?: true
  /** The price of the first kilogram, and of each further one. */
  first: number
  more: number
  /** Offers insurance, for 0.5 % of the declared value. */
  insures: boolean
  /** The discount on a user's first parcel with this carrier, or on each of the first `eachOffNumber`. */
  firstOff: number
  eachOff: number
  eachOffNumber: number
  subhead: string
  label: string
}

/** A sender or receiver, with the form's field names. */
export interface Party {
  name: string
  mobile: string
  province: string
  city: string
  area: string
  location: string
}

/** Extra charges after the carrier weighed the parcel. */
export interface Surcharge {
  kilos: number
  freight: number
  packing: number
  returning: number
  insurance: number
  paid: boolean
}

export interface CourierOrder {
  order_sn: string
  user: string
  /** 0 a parcel, 1 within the city, 2 a heavy item. */
  express_type: 0 | 1 | 2
  /** 0 to pay, 1 in transit, 2 cancelled, 3 done, 4 refunded, 99 surcharge due. */
  order_status: 0 | 1 | 2 | 3 | 4 | 99
  /** 1 awaiting pickup and still cancellable, 2 picked up, 4 cancelled. */
  status_code: 0 | 1 | 2 | 4
  /** 2: refunded already. */
  refund_status: 0 | 2
  /** 2: rejected by the carrier, with the reason in `out_trade_msg`. */
  out_trade_status: 0 | 2
  out_trade_msg: string
  channel: Channel
  way_bill: string
  sender: Party
  receiver: Party
  package_name: string
  package_weight: number
  /** The declared value and its insurance premium. `freight` includes the premium. */
  insured: number
  premium: number
  freight: number
  company_discount: number
  /** The points deduction and the points that it costs, both in hundredths. */
  coupon_price: number
  point_price: number
  /** The amount to pay after discounts. */
  pay_price: number
  remark: string
  pickup_time: string
  created_at: number
  pay_type?: number
  pay_time?: number
  received_at?: number
  surcharge?: Surcharge
}

/** "name|first kg|each further kg|firstOff|eachOff|eachOffNumber|subhead|label", with amounts in yuan. */
const carriers = [
  '北辰快递|9.5|2|3|0|0|今日可上门取件|省心之选',
  '青鸟速递|8.8|1.8|0|2|3|预计次日送达|',
  '云驰快运|12.6|1.5|0|0|0|大件更划算|',
  '山海物流|11|2.2|0|0|0||',
  '鸿雁特快|18|5|0|0|0|航空件，最快当日达|时效最快',
]
const runners = ['闪步同城|16', '同城小哥|14.5', '即刻送|19.8']

const cents = (yuan: string | undefined) => Math.round(Number(yuan) * 100)

export function seedChannels(): Channel[] {
  const wide = carriers.map((line, at): Channel => {
    const [name = '', first, more, firstOff, eachOff, eachOffNumber, subhead = '', label = ''] = line.split('|')
    return {
      id: 11 + at, name, prefix: ['BC', 'QN', 'YC', 'SH', 'HY'][at], logo: logoPicture(name), first: cents(first), more: cents(more), insures: name !== '山海物流',
      firstOff: cents(firstOff), eachOff: cents(eachOff), eachOffNumber: Number(eachOffNumber), subhead, label,
    }
  })
  return [...wide, ...runners.map((line, at): Channel => {
    const [name = '', first] = line.split('|')
    return {
      id: 31 + at, name, logo: logoPicture(name), sameCity: true, first: cents(first), more: 0, insures: false,
      firstOff: 0, eachOff: 0, eachOffNumber: 0, subhead: '', label: '',
    }
  })]
}

export const seedCategories = () => ({ 1: '日用品', 2: '服饰鞋包', 3: '食品', 4: '数码家电', 5: '文件', 6: '美妆护肤', 7: '图书', 8: '其他' })

const party = ({ name, mobile, province, city, area, address }: Address): Party => {
  const named = (code: string) => regionPath(code)!.at(-1)!.name
  return { name, mobile, province: named(province), city: named(city), area: named(area), location: address }
}

/** The status fields for each order outcome. */
const fates = {
  unpaid: { order_status: 0, status_code: 0 },
  waiting: { order_status: 1, status_code: 1 },
  moving: { order_status: 1, status_code: 2 },
  cancelled: { order_status: 2, status_code: 4 },
  done: { order_status: 3, status_code: 2 },
  refunded: { order_status: 4, status_code: 4, refund_status: 2 },
  refused: { order_status: 4, status_code: 4, refund_status: 2, out_trade_status: 2, out_trade_msg: '该地址暂停收寄，运费已原路退回' },
  overweight: { order_status: 99, status_code: 2 },
} satisfies Record<string, Partial<CourierOrder>>

/** The test user's orders, oldest first, in every state except "surcharge due", which would block sending. */
const own: (keyof typeof fates)[] = [
  'done', 'done', 'refunded', 'done', 'done', 'cancelled', 'done', 'done', 'refused', 'done', 'moving', 'waiting', 'moving', 'waiting', 'unpaid', 'unpaid',
]

export function seedOrders(channels: readonly Channel[], [home, , parents]: readonly Address[]): CourierOrder[] {
  const now = Math.floor(Date.now() / hour) * hour // Rounded, so that two instances get the same data.
  const team = Array.from({ length: 12 }, (_, n) => [['100003', '100004', '100005'][n % 3]!, n > 9 ? 'overweight' : 'done'] as const)
  const sent = [...team, ...own.map(fate => [testUser.no, fate] as const)]
  return sent.map(([user, fate], at): CourierOrder => {
    const channel = channels[2 + at % 3]!
    const package_weight = 1 + at % 4
    const freight = channel.first + channel.more * (package_weight - 1)
    const created_at = now - (sent.length - at) * (fate === 'unpaid' ? 0.2 : 7) * hour
    const paid = fate !== 'unpaid' && fate !== 'cancelled'
    const [sender, receiver] = at % 3 ? [home!, parents!] : [parents!, home!]
    return {
      order_sn: `KD${created_at}${at}`, user, express_type: channel.name === '云驰快运' ? 2 : 0, refund_status: 0, out_trade_status: 0, out_trade_msg: '',
      ...fates[fate], channel, way_bill: paid && fate !== 'refused' ? parcelNumber(created_at, at, channel.prefix) : '',
      sender: party(sender), receiver: party(receiver), package_name: Object.values(seedCategories())[at % 7]!, package_weight,
      insured: 0, premium: 0, freight, company_discount: 0, coupon_price: 0, point_price: 0, pay_price: freight,
      remark: at % 4 ? '' : '请带上文件袋', pickup_time: '', created_at,
      ...paid && { pay_type: 1 + at % 3, pay_time: created_at + hour / 30 },
      ...fate === 'done' && { received_at: created_at + 45 * hour },
      ...fate === 'overweight' && { surcharge: { kilos: 2, freight: channel.more * 2, packing: 1_00, returning: 0, insurance: 0, paid: false } },
    }
  })
}
