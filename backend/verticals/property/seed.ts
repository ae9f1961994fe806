/*
 * Builds the property sample data: estates, their homes, and one user's bindings, fee orders and
 * repairs. Homes are not stored; homesOn generates the four on a floor, and findHome rebuilds one
 * from the digits of its id. The seeders chain in order: plots feed applications, whose owner_id
 * leads seedFees back to a home and its price, and repairs take the user and home from the first
 * two applications. Dates count back from the current time.
 */
import { estatePicture } from '../../pictures'
import { testUser } from '../../seed/users'
import { day } from '../../times'

export interface Plot {
  id: number
  plot_name: string
  plot_address: string
  pic_url: string
  buildings: number
  /** The monthly fee per square metre, in cents. */
  unit_price: number
  /**
   * The mobile can be empty, as it is for every seventh seeded plot.
   */
  steward: { name: string; mobile: string }
  /** The `no` of the estate's community leader. */
  leader?: string
}

/** One home. Its id encodes its location. */
export interface Home {
  id: number
  plot: Plot
  building_num: number
  building_unit: number
  floor: number
  room_num: string
  acreage: number
}

/** An application to bind a home in some role. Status: 1 under review, 2 approved, 3 rejected. */
export interface Application {
  id: number
  user: string
  /**
   * The id of a Home, which findHome can resolve without a lookup table.
   */
  owner_id: number
  status: 1 | 2 | 3
  role: string
  apply_name: string
  apply_mobile: string
  created_at: number
}

/** Amounts in cents. */
export interface FeeOrder {
  order_no: string
  user: string
  owner_id: number
  /** 1 to pay, 2 paid, 3 closed. */
  order_status: 1 | 2 | 3
  /**
   * The year and months that the fee covers, not when it was paid.
   */
  year: number
  months: number[]
  original_price: number
  /** Deductions paid with points and with commission. */
  point_discount: number
  commission_discount: number
  price: number
  created_at: number
  pay_time?: number
}

export interface Repair {
  id: number
  user: string
  owner_id: number
  /** 0 reported, 1 accepted, 2 done. */
  stage: 0 | 1 | 2
  type: string
  content: string
  /** Comma-separated picture paths. */
  image: string
  repairs_mobile: string
  created_at: number
}

const places = `翠湖花园 杭州市西湖区文二西路 738 号|云栖里 杭州市西湖区转塘街道云栖路 18 号|江南春晓 杭州市滨江区江南大道 3588 号|桂语江南 杭州市余杭区良睦路 1288 号
锦绣华庭 杭州市拱墅区莫干山路 972 号|星澜湾 杭州市上城区之江路 1122 号|阳光海岸 杭州市钱塘区金沙大道 600 号|听松苑 杭州市西湖区古墩路 656 号|梧桐公馆 杭州市拱墅区湖墅南路 271 号
紫荆雅苑 杭州市西湖区紫荆花路 48 号|半山云顶 杭州市拱墅区半山路 199 号|和风里 杭州市萧山区市心北路 857 号|采荷人家 杭州市上城区采荷路 20 号|运河上院 杭州市拱墅区小河路 488 号
兰溪别院 杭州市余杭区文一西路 1500 号|白鹭郡 杭州市萧山区建设四路 2300 号|东方福邸 杭州市滨江区滨盛路 1870 号|枫林晚 杭州市临平区藕花洲大街 303 号|大华西溪 杭州市西湖区文二西路 551 号
青枫墅园 杭州市余杭区五常大道 168 号|望江府 杭州市上城区望江东路 39 号|水岸莲庭 杭州市滨江区闻涛路 77 号|格林小筑 杭州市临平区世纪大道 101 号`

const stewards = ['王晓琳', '赵志强', '孙佳怡', '李海峰', '何静'] as const

/**
 * Entries are split at bars and line breaks, and the first space ends the name. The index drives
 * the rest, with * and % binding tighter than +: the third plot (at 2) gets 4 + 10 % 9 = 5
 * buildings and 180 + 70 = 250 cents per square metre.
 */
export const seedPlots = (): Plot[] => places.split(/[|\n]/).map((place, at) => {
  const [plot_name, ...address] = place.split(' ')
  return {
    id: at + 1, plot_name: plot_name!, plot_address: address.join(' '), pic_url: estatePicture(plot_name!),
    buildings: 4 + at * 5 % 9, unit_price: 180 + at * 35 % 210,
    steward: { name: stewards[at % stewards.length]!, mobile: at % 7 === 6 ? '' : `1390571${2200 + at * 13}` },
    ...at % 2 === 0 && { leader: testUser.no },
  }
})

export const units = [1, 2]
export const floors = Array.from({ length: 11 }, (_, n) => n + 1)
const acreages = [89, 106, 128, 143]

/**
 * Packs the location into decimal fields: plot, two digits of building, one of unit, two of floor,
 * two of room. Plot 1, building 3, unit 2, floor 5, first room gives 10320501 and room number 501.
 * A wider value would spill into the next field, and findHome must change together with this
 * layout.
 */
export const homesOn = (plot: Plot, building_num: number, building_unit: number, floor: number): Home[] => acreages.map((acreage, at) => ({
  id: ((plot.id * 100 + building_num) * 10 + building_unit) * 10_000 + floor * 100 + at + 1,
  plot, building_num, building_unit, floor, room_num: `${floor}0${at + 1}`, acreage,
}))

export function findHome(plots: readonly Plot[], id: number): Home | undefined {
  const plot = plots.find(each => each.id === Math.floor(id / 10_000_000))
  // Drops the digits below a field, then those above it: for 10320501 the building is 103 % 100 =
  // 3. The final find compares the whole id, so a room beyond the fourth yields undefined.
  const part = (size: number, count: number) => Math.floor(id / size) % count
  return plot && homesOn(plot, part(100_000, 100), part(10_000, 10), part(100, 100)).find(home => home.id === id)
}

export function seedApplications(plots: readonly Plot[]): Application[] {
  // Plot and room are array indexes from 0, while building, unit and floor are the real numbers.
  // The first row is therefore plot id 1 and room 501.
  const homes: [plot: number, building: number, unit: number, floor: number, room: number, status: 1 | 2 | 3][] = [
    [0, 3, 2, 5, 0, 2], [5, 1, 1, 9, 2, 2], [1, 2, 1, 3, 1, 1], [2, 4, 2, 7, 3, 3],
  ]
  return homes.map(([plot, building, unit, floor, room, status], at) => ({
    id: at + 1, user: testUser.no, owner_id: homesOn(plots[plot]!, building, unit, floor)[room]!.id, status, role: at ? '3' : '1',
    apply_name: '林小满', apply_mobile: testUser.mobile, created_at: Date.now() - (status === 1 ? 0 : 300 - at * 40) * day,
  }))
}

/** The first home's fees are paid for January to September of last year, and for part of this year. */
export function seedFees(plots: readonly Plot[], [{ owner_id, user }]: readonly [Application, ...Application[]]): FeeOrder[] {
  const { acreage, plot } = findHome(plots, owner_id)!
  const year = new Date().getFullYear()
  const paid: [year: number, months: number[]][] = [[year - 1, [1, 2, 3]], [year - 1, [4, 5, 6]], [year - 1, [7, 8, 9]], [year, [1, 2]]]
  return paid.map(([of, months], at) => {
    // Square metres times monthly cents times months: 89 * 180 * 3 = 48060 cents for a quarter of
    // the first home. Nothing is deducted, so price equals original_price.
    const price = acreage * plot.unit_price * months.length
    // Spaces the four orders 30 days apart, from 120 days ago to 30 days ago.
    const created_at = Date.now() - (paid.length - at) * 30 * day
    return {
      order_no: `WY${created_at}${at}`, user, owner_id, order_status: 2, year: of, months, original_price: price, point_discount: 0,
      commission_discount: 0, price, created_at, pay_time: created_at + 40_000,
    }
  })
}

export function seedRepairs([first, second]: readonly Application[]): Repair[] {
  const reports: [content: string, type: string, home: Application][] = [
    ['厨房水槽下方的角阀一直在滴水，关紧了也没有用，麻烦尽快派人来看一下。', '2', first!],
    ['3栋2单元的门禁刷卡没有反应，晚上回家只能等别人开门。', '1', first!],
    ['客卫的排风扇噪音很大，转起来有摩擦声，可能需要更换。', '2', second!],
    ['地下车库 B 区入口的照明灯坏了两盏，光线很暗。', '1', second!],
  ]
  // Older reports are further along: those from 40 and 27 days ago are done, the one from 14 days
  // ago is accepted, and yesterday's is only reported.
  return reports.map(([content, type, home], at) => ({
    id: at + 1, user: home.user, owner_id: home.owner_id, stage: at === 3 ? 0 : at === 2 ? 1 : 2, type, content, image: '',
    repairs_mobile: testUser.mobile, created_at: Date.now() - (40 - at * 13) * day,
  }))
}
