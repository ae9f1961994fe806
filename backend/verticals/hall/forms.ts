/*
 * Defines the forms of the tasks on offer, and checks and prices a form that was filled in. A form
 * is a list of items: back_data holds the fixed question, front_data the answer. readContent
 * compares only the questions with the type's own, and totalOf then adds to the base fee what
 * priceOf finds for each answer, rejecting bad answers on the way. A form therefore has to pass
 * both. Sums are in cents, while option prices and fees are kept as text in yuan.
 */
import { iconPicture } from '../../pictures'
import { parseCents, yuan } from '../../money'
import { blame } from '../../server/call'
import { isRecord } from '../../server/params'

interface Option {
  option_name: string
  option_price: string
  option_index?: number
}

/** One field of a task's form. `front_data` holds the publisher's input. */
export interface Item {
  type: string
  back_data: { param_name: string; options?: Option[]; fee?: string }
  front_data: Record<string, unknown>
}

export interface TaskType {
  id: number
  type: number
  task_cat_title: string
  task_cat_desc: string
  task_cat_logo: string
  /** In cents. */
  base_fee: number
  /** The form's fields. For the fixed task types, the client has the forms built in. */
  items: Item[]
}

/**
 * The blank answer depends on the type: an address has four parts, the rest have one param_value.
 * The key order in back_data matters, because readContent compares it as JSON text.
 */
const item = (type: string, param_name: string, more: Partial<Item['back_data']> = {}): Item =>
  ({ type, back_data: { param_name, ...more }, front_data: type === 'address' ? { province: '', city: '', area: '', detail_address: '' } : { param_value: '' } })
/**
 * Splits on spaces, then on the colon, so neither may occur inside a name. The second entry of
 * '5kg以内:0 5-10kg:3' becomes name 5-10kg, price yuan(300) and index 1.
 */
const optionsOf = (text: string): Option[] => text.split(' ').map((option, option_index) => {
  const [option_name, price] = option.split(':') as [string, string]
  return { option_name, option_price: yuan(Number(price) * 100), option_index }
})

const pickup = (entries: string) =>
  [item('address', '收件地址'), item('time', '取货时间'), item('child', entries), item('textarea', '其他信息'), item('end_time', '失效时间'), item('balance', '赏金')]

export const fixedTypes: TaskType[] = [
  { id: 1, type: 2, task_cat_title: '取快递', task_cat_desc: '驿站、快递柜，取了送到家', task_cat_logo: iconPicture('courier'), base_fee: 3_00, items: pickup('物品信息') },
  {
    id: 2, type: 3, task_cat_title: '帮我送', task_cat_desc: '文件、钥匙、礼物，同城送达', task_cat_logo: iconPicture('toShip'), base_fee: 8_00,
    items: [
      item('address', '取件地址'), item('address', '收件地址'), item('textarea', '需求信息'), item('image', '图片'), item('time', '取货时间'),
      item('select_type', '物品类型'), item('select_kg', '物品重量'), item('end_time', '失效时间'), item('balance', '赏金'),
    ],
  },
  {
    id: 3, type: 4, task_cat_title: '帮我买', task_cat_desc: '想买什么，说一声就好', task_cat_logo: iconPicture('cart'), base_fee: 5_00,
    items: [
      item('textarea', '需求信息'), item('text', '店铺名称'), item('text', '店铺地址'), item('address', '收件地址'), item('time', '任务时间'),
      item('number', '商品总金额'), item('select_kg', '物品重量'), item('end_time', '失效时间'), item('balance', '赏金'),
    ],
  },
  { id: 4, type: 5, task_cat_title: '取外卖', task_cat_desc: '外卖到楼下，帮你送上来', task_cat_logo: iconPicture('food'), base_fee: 2_50, items: pickup('外卖信息') },
]

/** The options for a parcel's weight and contents. */
export const parcelOptions = {
  select_kg: optionsOf('5kg以内:0 5-10kg:3 10-20kg:6 20kg以上:12'),
  select_type: optionsOf('文件证件:0 食品生鲜:0 鲜花蛋糕:0 电子产品:0 日用百货:0'),
}

/**
 * An order picks one of these by id, whereas the fixed types are picked by type; that is why type
 * 1 may occur here more than once.
 */
export const ownTypes: TaskType[] = [
  {
    id: 11, type: 1, task_cat_title: '家具组装', task_cat_desc: '柜子、床、书桌，带工具上门', task_cat_logo: iconPicture('home'), base_fee: 20_00,
    items: [
      item('select', '家具类型', { options: optionsOf('桌椅:0 书柜:15 衣柜:40 床架:30') }), item('step', '件数', { fee: '12.50' }), item('time', '上门时间'),
      item('address', '上门地址'), item('image', '家具照片'), item('textarea', '安装要求'), item('end_time', '失效时间'), item('balance', '赏金'),
    ],
  },
  {
    id: 12, type: 6, task_cat_title: '代排队', task_cat_desc: '挂号、餐厅、新品首发', task_cat_logo: iconPicture('team'), base_fee: 5_00,
    items: [
      item('text', '排队地点'), item('time', '开始时间'), item('time_fee', '排队时长', { fee: '18.00' }), item('number', '取号人数'),
      item('end_time', '失效时间'), item('balance', '赏金'),
    ],
  },
  {
    id: 13, type: 1, task_cat_title: '遛狗喂猫', task_cat_desc: '出门在外，宠物有人照看', task_cat_logo: iconPicture('pet'), base_fee: 15_00,
    items: [
      item('select', '宠物体型', { options: optionsOf('猫:0 小型犬:0 中型犬:8 大型犬:18') }), item('time', '上门时间'), item('address', '上门地址'),
      item('textarea', '注意事项'), item('end_time', '失效时间'), item('balance', '赏金'),
    ],
  },
  {
    id: 14, type: 1, task_cat_title: '陪诊', task_cat_desc: '挂号、取药、陪同检查', task_cat_logo: iconPicture('medicine'), base_fee: 30_00,
    items: [
      item('text', '就诊医院'), item('time', '就诊时间'), item('time_fee', '陪诊时长', { fee: '35.00' }), item('textarea', '病人情况'),
      item('end_time', '失效时间'), item('balance', '赏金'),
    ],
  },
]

/**
 * An empty answer counts as zero, so a tip may be left blank; text that is no amount, and negative
 * amounts, are blamed.
 */
const cents = (value: unknown, name: string): number => {
  const amount = value === '' ? 0 : parseCents(value)
  if (amount === undefined || amount < 0) return blame(`${name} is no amount: ${JSON.stringify(value)}`)
  return amount
}

/**
 * The client sends both name and price, and they must fit the same option. Prices are compared as
 * numbers, so 3 equals 3.00, and the result comes from the table.
 */
const weightPrice = (name: unknown, price: unknown) => {
  const option = parcelOptions.select_kg.find(({ option_name }) => option_name === name)
  if (!option || Number(option.option_price) !== Number(price)) blame(`no such weight: ${name} for ${price}`)
  return parseCents(option!.option_price)!
}

/** What one field adds to the price, in cents. A missing value or an unknown option is a client fault. */
function priceOf({ type, back_data: { param_name: name, options, fee }, front_data: answer }: Item): number {
  const { param_value: value } = answer
  // Only an empty string and undefined count as missing; a 0 is an answer.
  const given = (text: unknown) => text !== '' && text !== undefined || blame(`${name} is missing`)
  switch (type) {
    case 'address':
      given(answer.detail_address)
      return 0
    case 'child':
      if (!Array.isArray(value) || !value.length) return blame(`${name} has no entries`)
      // Each parcel is charged for its own weight: one at 0 and one at 6 yuan add 600 cents.
      return value.filter(isRecord).reduce((sum, { kgName, code, address, price }) => {
        ;[code, address].forEach(given)
        return sum + weightPrice(kgName, price)
      }, 0)
    case 'select_kg':
      return weightPrice(answer.param_name, value)
    case 'select_type':
      if (!parcelOptions.select_type.some(({ option_name }) => option_name === answer.param_name)) blame(`no such kind: ${answer.param_name}`)
      return 0
    case 'balance':
      return cents(value, name)
    case 'step':
    case 'time_fee':
      given(value)
      // cents turns the quantity into hundredths, so the product is divided by 100: 2.5 hours at
      // 18.00 give 250 * 1800 / 100 = 4500 cents.
      return Math.round(cents(value, name) * parseCents(fee)! / 100)
    case 'select': {
      const option = options?.[Number(value)]
      // The answer is the option's position. The empty string has to be ruled out separately,
      // because Number('') is 0 and would pick the first option.
      return value !== '' && option ? parseCents(option.option_price)! : blame(`no such option of ${name}: ${value}`)
    }
    case 'time':
      if (!/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(String(value))) blame(`${name} is no time: ${value}`)
      return 0
    case 'number':
      given(value)
      // Of the number fields, only the one for the value of the goods is money; a head count adds
      // nothing.
      return name === '商品总金额' ? cents(value, name) : 0
    default:
      given(value)
      return 0
  }
}

/**
 * Two bookcases with a tip of 20 yuan: 2000 base + 1500 option + 2500 for the pieces + 2000 tip =
 * 8000 cents.
 */
export const totalOf = ({ base_fee }: TaskType, content: readonly Item[]) => content.reduce((sum, each) => sum + priceOf(each), base_fee)

/** Validates a submitted task form. Omitting or altering a field's definition is a client fault. */
export function readContent({ items }: TaskType, raw: unknown): Item[] {
  // Leaves out front_data, since answers differ; a missing, extra, moved or changed field makes
  // the two texts differ.
  const asked = (list: readonly Item[]) => JSON.stringify(list.map(({ type, back_data }) => ({ type, back_data })))
  if (!Array.isArray(raw) || asked(raw as Item[]) !== asked(items)) return blame(`another form than was asked: ${JSON.stringify(raw)}`)
  return raw as Item[]
}
