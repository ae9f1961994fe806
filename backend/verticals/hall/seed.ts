/*
 * Describes stored tasks and worker applications, and builds the ones that the market starts with.
 * rows gives each task in short form, with its answers keyed by field name; seedTasks finds the
 * type, lets fill place the answers into the form and has totalOf price it, as for an order sent
 * by a client. A row's last part then overrides the defaults of an open, paid task. Times are
 * relative to the clock at the moment of the call, so deadlines run from the seeding.
 */
import type { Booked } from '../../kits/orderBook'
import { goodsPicture, packPicture } from '../../pictures'
import { testUser } from '../../seed/users'
import { hour, minute, timeText } from '../../times'
import { fixedTypes, ownTypes, parcelOptions, totalOf, type Item, type TaskType } from './forms'

/** A paid task. Amounts in cents, points in hundredths. */
export interface TaskOrder extends Booked {
  type: TaskType
  content: Item[]
  lat: number
  lng: number
  address: string
  plot_id?: number
  /**
   * The price before the points deduction; pay_price is total less coupon, and the worker is paid
   * by total.
   */
  total: number
  /** The points deduction. */
  coupon: number
  point_num: number
  /** The worker's `no`. */
  worker?: string
  taken_at?: number
  voucher?: { success_content: string; success_img: string; success_phone: string }
  /**
   * When the publisher approved or rejected the work; after a rejection, the operator's decision
   * is timed from here.
   */
  reviewed_at?: number
  /**
   * The publisher's reason; sys_fail_reason is the operator's.
   */
  fail_reason?: string
  sys_fail_reason?: string
  /** An extra charge requested by the worker. */
  topUp?: { price: number; remark: string; paid?: boolean }
  refunded?: boolean
}

/** An application to become a worker. Status: 0 under review, 1 approved, 2 rejected. */
export interface WorkerApplication {
  user: string
  status: 0 | 1 | 2
  refuse_reason?: string
  /**
   * Counts only while status is 0, when it decides how long the review lasts.
   */
  sent_at: number
  fields: Record<'phone' | 'realname' | 'sex' | 'id_number' | 'address' | 'id_card_front' | 'id_card_back', string>
}

/**
 * Keyed by a field's param_name; a key that matches no field of the form is ignored.
 */
type Answers = Record<string, unknown>

const person = (area: string, detail_address: string, name: string, mobile: string) =>
  ({ province: '浙江省', city: '杭州市', area, detail_address, name, mobile })
const people = {
  何静: person('西湖区', '文三路 478 号华星时代 1203', '何静', '13857102233'),
  方一舟: person('拱墅区', '登云路 518 号 6 幢 702', '方一舟', '13605718845'),
  沈知远: person('上城区', '延安路 292 号天阳明珠 9 楼', '沈知远', '15068801276'),
  顾念: person('滨江区', '江南大道 3688 号 2 单元 1601', '顾念', '13588046190'),
  林小满: person('西湖区', '天目山路 217 号江南电子大厦 3 楼', '林小满', '13800000002'),
  罗奶奶: person('拱墅区', '大关东五苑 12 幢 201', '罗素珍', '13957160328'),
}
/**
 * The names must match those used in rows exactly, since seedTasks and entry take the pair apart
 * without a check.
 */
const places: Record<string, [lat: number, lng: number]> = {
  黄龙体育中心: [30.2678, 120.1297], 城西银泰城: [30.2996, 120.1036], 武林广场: [30.2741, 120.1638], 浙大玉泉校区: [30.2638, 120.1206],
  大关地铁站: [30.3021, 120.1573], 湖滨银泰: [30.2546, 120.1601], 龙湖滨江天街: [30.2068, 120.2129], 拱宸桥: [30.3207, 120.1388],
}
/**
 * Takes name and price from one option, as weightPrice refuses a pair that doesn't belong
 * together.
 */
const kg = (at: number) => {
  const { option_name: param_name, option_price: param_value } = parcelOptions.select_kg[at]!
  return { param_name, param_value }
}
/**
 * One parcel for a field of type child; its address is the name of the place where it is picked
 * up.
 */
const entry = (at: number, code: string, place: string) => {
  const [lat, lng] = places[place]!
  return { kgName: kg(at).param_name, price: kg(at).param_value, code, address: place, lat, lng }
}

/**
 * Titles must be unique over both lists, because the first match is taken.
 */
const typeNamed = (name: string) => [...fixedTypes, ...ownTypes].find(({ task_cat_title }) => task_cat_title === name)!

function fill({ items }: TaskType, answers: Answers): Item[] {
  return items.map(({ front_data, ...item }) => {
    // An unanswered deadline becomes 24 hours. Other gaps become '', which suits a tip, priced at
    // 0, but is blamed for a field that must be filled in.
    const answer = answers[item.back_data.param_name] ?? (item.type === 'end_time' ? '24' : '')
    // An object is merged into the blank answer, as with an address. Plain values and arrays go
    // whole into param_value; a list of parcels is such an array, and typeof alone would take it
    // for an object.
    const isRecord = typeof answer === 'object' && !Array.isArray(answer)
    return { ...item, front_data: { ...front_data, ...isRecord ? answer : { param_value: answer } } }
  })
}

/** A time `hours` from now, rounded up to a quarter of an hour. A time at night is moved twelve hours later. */
function at(hours: number): string {
  // With 1 hour from 10:07, the time is 11:07, rounded up to 11:15.
  const time = Math.ceil((Date.now() + hours * hour) / (15 * minute)) * 15 * minute
  // Cuts the date off, leaving the clock as text with two-digit hours, so comparing strings orders
  // it by time.
  const clock = timeText(time).slice(11)
  // For example, 22:15 becomes 10:15 the next day and 03:00 becomes 15:00, both inside the span
  // from 08:00 up to 20:00.
  return timeText(clock < '08' || clock >= '20' ? time + 12 * hour : time)
}

/** A seeded task: type, publisher, minutes ago, place, form values and current state. */
type Row = [type: string, user: number, ago: number, place: string, answers: Answers, now?: Partial<TaskOrder>]

/**
 * A function and not a constant, so that the clock is read anew for each seeding.
 */
function rows(): Row[] {
  // The default phone belongs to worker 3; rows done by others pass their own.
  const voucher = (success_content: string, success_img: string, success_phone = '13800000003') => ({ voucher: { success_content, success_img, success_phone } })
  // Worker 3 becomes '100003', the form of `no` that orders are compared by. The minutes must be
  // fewer than the row's ago, or the task would be taken before it was published.
  const taken = (worker: number, minutes: number, order_status: number): Partial<TaskOrder> =>
    ({ order_status, worker: String(100_000 + worker), taken_at: Date.now() - minutes * minute })
  const reviewed = (minutes: number) => ({ reviewed_at: Date.now() - minutes * minute })
  // Rows without a last part are open tasks. Those at status 5 were reviewed 2 or 3 minutes ago,
  // inside the pace of 10 minutes, so they start out undecided; with an older review, catchUp
  // would refund them. Those at 7 carry a top-up that is still unpaid. A row's position decides
  // its order number, so inserting one shifts the numbers after it.
  return [
    ['帮我送', 2, 9000, '浙大玉泉校区', { 取件地址: people.林小满, 收件地址: people.方一舟, 需求信息: '一本借阅的书，别淋湿', 图片: packPicture('图书', 'school'), 取货时间: at(-148), 物品类型: { param_name: '文件证件' }, 物品重量: kg(0), 赏金: 3 }, {
      ...taken(3, 8900, 4), ...voucher('书已交到方先生手里，他当面拆开看过', packPicture('图书', 'school')), ...reviewed(8700), received_at: Date.now() - 8700 * minute,
    }],
    ['取快递', 1, 7300, '武林广场', { 收件地址: people.沈知远, 取货时间: at(-120), 物品信息: [entry(1, '3-2-6017', '武林广场')], 其他信息: '放公司前台即可', 赏金: 4 }, {
      ...taken(2, 7250, 4), ...voucher('快递放在九楼前台，已请前台小姐签收', packPicture('快递', 'courier'), '13800000002'), ...reviewed(7100), received_at: Date.now() - 7100 * minute,
    }],
    ['遛狗喂猫', 1, 6100, '城西银泰城', { 宠物体型: 2, 上门时间: at(-100), 上门地址: people.何静, 注意事项: '豆包怕鞭炮声，别走大马路', 赏金: 10 }, {
      ...taken(3, 6000, 4), ...voucher('遛了四十分钟，水和粮都添了', packPicture('狗粮', 'pet')), ...reviewed(5900), received_at: Date.now() - 5900 * minute,
    }],
    ['家具组装', 1, 4800, '拱宸桥', { 家具类型: 1, 件数: 2, 上门时间: at(-78), 上门地址: people.罗奶奶, 家具照片: packPicture('书柜', 'home'), 安装要求: '靠墙固定，需要自带冲击钻', 赏金: 20 }, {
      ...taken(2, 4700, 6), ...voucher('两个柜子都装好了，有一块背板原来就是裂的', packPicture('书柜', 'home'), '13800000002'), ...reviewed(4600),
      fail_reason: '背板开裂，说好固定在墙上也没有做', sys_fail_reason: '经核实，柜子未按要求固定', refunded: true,
    }],
    ['帮我买', 2, 4400, '湖滨银泰', { 需求信息: '龙井酥两盒，要当天日期', 店铺名称: '知味观', 店铺地址: { param_value: '湖滨银泰', lat: 30.2546, lng: 120.1601 }, 收件地址: people.罗奶奶, 任务时间: at(-72), 商品总金额: 76, 物品重量: kg(0) }, {
      ...taken(4, 4350, 6), ...voucher('店里卖完了，换了桂花糕', goodsPicture('mooncakes', 2), '13800000004'), ...reviewed(4200),
      fail_reason: '没有买到指定的点心', sys_fail_reason: '临工未与您确认就更换了商品', refunded: true,
    }],
    ['代排队', 1, 2900, '湖滨银泰', { 排队地点: '湖滨银泰一楼新品柜台', 开始时间: at(-46), 排队时长: 2.5, 取号人数: 2, 赏金: 5 }, {
      ...taken(5, 2800, 4), ...voucher('拿到 18 号，已把号码牌交给周先生', packPicture('18 号', 'card'), '13800000005'), ...reviewed(2600), received_at: Date.now() - 2600 * minute,
    }],
    ['取外卖', 2, 55, '黄龙体育中心', { 收件地址: people.林小满, 取货时间: at(2), 外卖信息: [entry(0, '8816', '黄龙体育中心')], 其他信息: '汤别洒了' }, {
      ...taken(4, 48, 5), ...voucher('外卖放在三楼茶水间', goodsPicture('noodles', 3), '13800000004'), ...reviewed(3), fail_reason: '汤洒了一半，面也坨了',
    }],
    ['陪诊', 2, 200, '浙大玉泉校区', { 就诊医院: '浙江医院灵隐院区', 就诊时间: at(20), 陪诊时长: 3, 病人情况: '老人腿脚不便，需要推轮椅', 赏金: 20 }, {
      ...taken(3, 150, 7), topUp: { price: 35_00, remark: '复查比预计多排了一小时' },
    }],
    ['取快递', 2, 180, '城西银泰城', { 收件地址: people.林小满, 取货时间: at(1), 物品信息: [entry(0, '12-1-3308', '城西银泰城'), entry(2, 'A7-05', '大关地铁站')], 其他信息: '第二件是书架，有点沉', 赏金: 6 }, {
      ...taken(3, 120, 3), ...voucher('两件都放在三楼门口，已拍照', packPicture('快递', 'courier')),
    }],
    ['帮我送', 2, 90, '武林广场', { 取件地址: people.林小满, 收件地址: people.沈知远, 需求信息: '合同两份，请对方签字后拍照', 图片: packPicture('合同', 'orders'), 取货时间: at(2), 物品类型: { param_name: '文件证件' }, 物品重量: kg(0), 赏金: 5 }, taken(4, 60, 2)],
    ['遛狗喂猫', 2, 40, '黄龙体育中心', { 宠物体型: 0, 上门时间: at(5), 上门地址: people.林小满, 注意事项: '钥匙在物业前台，报我的名字', 赏金: 8 }],
    ['帮我买', 2, 12, '城西银泰城', { 需求信息: '两束向日葵，不要包装纸', 店铺名称: '花间集', 店铺地址: { param_value: '城西银泰城', lat: 30.2996, lng: 120.1036 }, 收件地址: people.顾念, 任务时间: at(4), 商品总金额: 58.5, 物品重量: kg(0), 赏金: 6 }, { order_status: 0 }],

    ['陪诊', 1, 300, '拱宸桥', { 就诊医院: '杭州市中医院丁桥院区', 就诊时间: at(18), 陪诊时长: 4, 病人情况: '取报告并请医生看片子', 赏金: 15 }, {
      ...taken(2, 240, 3), ...voucher('报告已取，医生的话录了音发给您', packPicture('检查报告', 'medicine'), '13800000002'),
    }],
    ['帮我送', 1, 260, '龙湖滨江天街', { 取件地址: people.顾念, 收件地址: people.何静, 需求信息: '生日蛋糕，请平放', 图片: goodsPicture('cake', 1), 取货时间: at(2), 物品类型: { param_name: '鲜花蛋糕' }, 物品重量: kg(0), 赏金: 12 }, {
      ...taken(2, 200, 7), topUp: { price: 9_00, remark: '蛋糕太大，只能打车送' },
    }],
    ['取快递', 1, 130, '大关地铁站', { 收件地址: people.罗奶奶, 取货时间: at(3), 物品信息: [entry(1, '5-4-2209', '大关地铁站')], 其他信息: '奶奶耳背，请多敲几下门', 赏金: 5 }, taken(2, 70, 2)],
    ['家具组装', 1, 110, '黄龙体育中心', { 家具类型: 0, 件数: 4, 上门时间: at(22), 上门地址: people.何静, 家具照片: goodsPicture('chair', 4), 安装要求: '四把餐椅，螺丝刀我有', 赏金: 10 }, {
      ...taken(2, 50, 5), ...voucher('四把椅子装好，都试坐过', goodsPicture('chair', 4), '13800000002'), ...reviewed(2), fail_reason: '有一把椅子还在晃',
    }],

    ['帮我买', 1, 175, '湖滨银泰', { 需求信息: '儿童退热贴两盒，体温计一支', 店铺名称: '胡庆余堂', 店铺地址: { param_value: '湖滨银泰', lat: 30.2546, lng: 120.1601 }, 收件地址: people.沈知远, 任务时间: at(1), 商品总金额: 65, 物品重量: kg(0), 赏金: 10 }],
    ['代排队', 5, 160, '武林广场', { 排队地点: '武林夜市的网红烤鱼', 开始时间: at(4), 排队时长: 1.5, 取号人数: 4 }],
    ['遛狗喂猫', 4, 145, '龙湖滨江天街', { 宠物体型: 3, 上门时间: at(9), 上门地址: people.顾念, 注意事项: '阿拉斯加，力气大，最好有养狗经验', 赏金: 15 }],
    ['取外卖', 3, 120, '浙大玉泉校区', { 收件地址: people.何静, 取货时间: at(1), 外卖信息: [entry(0, '2043', '浙大玉泉校区'), entry(0, '2051', '浙大玉泉校区')], 其他信息: '会议室 1203，两份一起送' }],
    ['家具组装', 5, 100, '拱宸桥', { 家具类型: 2, 件数: 1, 上门时间: at(26), 上门地址: people.方一舟, 家具照片: packPicture('衣柜', 'home'), 安装要求: '三门衣柜，电梯进得去', 赏金: 30 }],
    ['取快递', 4, 85, '大关地铁站', { 收件地址: people.方一舟, 取货时间: at(2), 物品信息: [entry(2, '8-6-1175', '大关地铁站')], 其他信息: '一箱猫砂，没有电梯，辛苦了', 赏金: 8 }],
    ['帮我送', 3, 70, '黄龙体育中心', { 取件地址: people.何静, 收件地址: people.罗奶奶, 需求信息: '给外婆送药，交代她一天两次', 图片: packPicture('降压药', 'medicine'), 取货时间: at(2), 物品类型: { param_name: '日用百货' }, 物品重量: kg(0), 赏金: 6 }],
    ['陪诊', 5, 62, '武林广场', { 就诊医院: '浙大一院庆春院区', 就诊时间: at(16), 陪诊时长: 2.5, 病人情况: '做胃镜，醒来需要人陪', 赏金: 30 }],
    ['帮我买', 3, 46, '城西银泰城', { 需求信息: '三杯冰美式，一杯不加糖', 店铺名称: '城西咖啡研究所', 店铺地址: { param_value: '城西银泰城', lat: 30.2996, lng: 120.1036 }, 收件地址: people.方一舟, 任务时间: at(1), 商品总金额: 54, 物品重量: kg(0), 赏金: 5 }],
    ['遛狗喂猫', 5, 33, '湖滨银泰', { 宠物体型: 0, 上门时间: at(7), 上门地址: people.沈知远, 注意事项: '猫躲床底是正常的，铲屎换水就好' }],
    ['取快递', 1, 25, '浙大玉泉校区', { 收件地址: people.何静, 取货时间: at(3), 物品信息: [entry(0, '1-3-4420', '浙大玉泉校区'), entry(1, '6-2-0916', '黄龙体育中心')], 其他信息: '两个驿站离得不远', 赏金: 4 }],
    ['代排队', 4, 14, '龙湖滨江天街', { 排队地点: '滨江天街四楼儿童摄影', 开始时间: at(12), 排队时长: 3, 取号人数: 1, 赏金: 10 }],
    ['取外卖', 5, 6, '黄龙体育中心', { 收件地址: people.林小满, 取货时间: at(1), 外卖信息: [entry(0, '7730', '黄龙体育中心')], 其他信息: '奶茶少冰，别放久了', 赏金: 2 }],
  ]
}

export const seedTasks = () => rows().map(([name, user, ago, place, answers, now], index): TaskOrder => {
  const type = typeNamed(name)
  const content = fill(type, answers)
  // Prices the row by the same rules as a client's form, so a bad or missing answer is blamed
  // here.
  const total = totalOf(type, content)
  const created_at = Date.now() - ago * minute
  const [lat, lng] = places[place]!
  // An unpaid row must have no pay_time, because orderRow derives pay_status from it.
  const paid = now?.order_status === 0 ? {} : { pay_type: 3, pay_time: created_at + minute }
  // The row's own state comes last, so that its status and dates replace the defaults. The first
  // row gets the number RW20260800, and user 2 becomes '100002'.
  return {
    order_no: `RW${20_260_800 + index}`, user: String(100_000 + user), order_status: 1, type, content, lat, lng, address: place, total,
    pay_price: total, coupon: 0, point_num: 0, created_at, ...paid, ...now,
  }
})

/**
 * These are approved from the start, so workerOf doesn't weigh their sent_at of 0 against the
 * pace.
 */
export const seedWorkers = (): WorkerApplication[] => [
  [testUser.no, '13800000002', '林小满', '2'], ['100003', '13800000003', '陈屿', '1'], ['100004', '13800000004', '苏禾', '2'], ['100005', '13800000005', '许安然', '1'],
].map(([user, phone, realname, sex]) => ({
  user: user!, status: 1, sent_at: 0,
  fields: { phone: phone!, realname: realname!, sex: sex!, id_number: '330106199503124821', address: '杭州市西湖区文三路', id_card_front: packPicture('人像面'), id_card_back: packPicture('国徽面') },
}))
