import { decimal } from '@/common/utils'

/** A category in which tasks can be published. */
export interface TaskCategory {
  id: Id
  type: Code
  task_cat_title: string
  task_cat_desc: string
  task_cat_logo: string
}

/** 2 to 5 have built-in forms. All other tasks are 1, with fields defined by the operator. */
export type TaskKind = 1 | 2 | 3 | 4 | 5

export interface TaskOption {
  option_name: string
  option_price?: Amount
}

/** One of several items to pick up. */
export interface ChildEntry {
  kgName: string
  /** The fee for its weight. */
  price: Amount
  code: string
  address: string
  lat: Coordinate
  lng: Coordinate
}

/** A form field: its definition in `back_data`, and the publisher's input in `front_data`. All later pages read both. */
export interface TaskFormItem {
  type: string
  back_data: { param_name: string; options?: TaskOption[]; fee?: Amount }
  front_data: Partial<Record<'param_name' | 'province' | 'city' | 'area' | 'detail_address' | 'name' | 'mobile', string>> & {
    param_value?: Scalar | ChildEntry[]
    lat?: Coordinate
    lng?: Coordinate
  }
}

export const newEntry = (): ChildEntry => ({ kgName: '', code: '', lng: '', lat: '', address: '', price: 0 })
export const entriesOf = ({ front_data: { param_value } }: TaskFormItem) => (Array.isArray(param_value) ? param_value : [])

const emptyAnswers: Record<string, () => TaskFormItem['front_data']> = {
  address: () => ({ province: '', city: '', area: '', detail_address: '', name: '', mobile: '' }),
  child: () => ({ param_value: [newEntry()] }),
  select_kg: () => ({ param_value: '', param_name: '' }),
  select_type: () => ({ param_name: '' }),
  end_time: () => ({ param_value: '1' }),
}

export const formItem = (type: string, param_name: string): TaskFormItem =>
  ({ type, back_data: { param_name }, front_data: emptyAnswers[type]?.() ?? { param_value: '' } })

/** An operator's field may come without the empty values that the form fills in. Only the built-in forms can fill in items to pick up. */
export const withAnswers = (item: TaskFormItem): TaskFormItem => {
  const empty = item.type === 'child' ? { param_value: [] } : formItem(item.type, '').front_data
  return { ...item, front_data: Object.keys(item.front_data ?? {}).length ? item.front_data : empty }
}

export const chosenOption = ({ back_data, front_data: { param_value } }: TaskFormItem) =>
  (param_value === '' ? undefined : back_data.options?.[Number(param_value)])

/** In a purchasing task, the cost of the goods is added to the price. */
const isGoodsTotal = ({ type }: TaskFormItem, kind: TaskKind) => kind === 4 && type === 'number'
/** Whether the field is a typed amount, which stays a string until it is sent. */
export const isAmount = (item: TaskFormItem, kind: TaskKind) =>
  item.type === 'balance' || isGoodsTotal(item, kind) || kind === 1 && ['time_fee', 'end_time'].includes(item.type)

function feeOf(item: TaskFormItem, kind: TaskKind): Amount {
  const { type, back_data: { fee = 0 }, front_data: { param_value } } = item
  if (Array.isArray(param_value)) return param_value.reduce<Amount>((sum, { price }) => decimal.add(sum, price || 0), 0)
  const value = param_value || 0
  if (type === 'balance' || type === 'select_kg' || isGoodsTotal(item, kind)) return value
  if (type === 'step' || type === 'time_fee') return decimal.multiply(fee, value) || 0
  return type === 'select' ? chosenOption(item)?.option_price || 0 : 0
}

/** A task's exact total; "" if any part isn't a valid amount. */
export function totalPrice(base_fee: Amount, items: readonly TaskFormItem[], kind: TaskKind = 1): Amount {
  const total = items.reduce<Amount>((sum, item) => decimal.add(sum, feeOf(item, kind)), base_fee || 0)
  return Number.isNaN(total) ? '' : total
}

function lacks({ type, front_data }: TaskFormItem, kind: TaskKind): boolean {
  if (type === 'balance') return false
  if (type === 'address') return !front_data.detail_address
  if (kind > 1 && type.startsWith('select_')) return !front_data.param_name
  return front_data.param_value === ''
}

/** The form's checks, in the order in which their messages are shown. */
export function neededAnswers(items: readonly TaskFormItem[], kind: TaskKind = 1): [holds: boolean, complaint: string][] {
  const chosen = ['time', 'address', 'select', ...kind > 1 ? ['select_type', 'select_kg'] : []]
  const typed = kind === 3 || kind === 4 ? '请输入/选择' : '请输入'
  return [
    ...(kind > 1 ? items.flatMap(entriesOf) : []).flatMap(({ kgName, code, address }): [boolean, string][] =>
      [[Boolean(kgName), '请选择取件重量'], [Boolean(code), '请输入取件码'], [Boolean(address), '请选择取件地址']]),
    ...items.map((item): [boolean, string] =>
      [!lacks(item, kind), `${chosen.includes(item.type) ? '请选择' : typed}${item.back_data.param_name}`]),
  ]
}

export const readyToSend = (items: readonly TaskFormItem[], kind: TaskKind = 1): TaskFormItem[] => items.map(item => {
  const { front_data } = item
  if (front_data.param_value === '' || !isAmount(item, kind)) return item
  return { ...item, front_data: { ...front_data, param_value: Number(front_data.param_value) } }
})
