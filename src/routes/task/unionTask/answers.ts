import { known } from '@/common/utils'
import { chosenOption, entriesOf, type TaskFormItem } from './taskForm'

/** A field's value as display text; "" for a list of items. */
function answerText({ type, front_data }: TaskFormItem): string {
  const { param_value, param_name } = front_data
  const value = type.startsWith('select_') ? param_name : param_value
  return isObject(value) ? '' : String(value ?? '')
}

const isObject = (value: unknown) => typeof value === 'object' && value !== null
const isItem = (item: Partial<TaskFormItem> | null): item is TaskFormItem =>
  typeof item?.type === 'string' && isObject(item.back_data) && isObject(item.front_data)

/** Task contents come from other users' phones, so any part may be missing. Lists return them as a JSON string. */
function contentOf(content: unknown) {
  try {
    const items: unknown = typeof content === 'string' ? JSON.parse(content) : content
    if (Array.isArray(items)) return items as (Partial<TaskFormItem> | null)[]
  } catch {}
}

/** Whether all fields of a task can be shown. Nobody should take a task without seeing what it asks for. */
export const isReadable = (content: unknown) => contentOf(content)?.every(isItem) ?? false
/** The fields of a task that can be shown. */
export const itemsOf = (content: unknown) => contentOf(content)?.filter(isItem) ?? []

/** The first two fields of a task, one line each. */
export function firstAnswers(content: unknown): { icon: string; label: string; text: string }[] {
  return itemsOf(content).slice(0, 2).flatMap(item => {
    const { type, back_data: { param_name }, front_data: { city, area, detail_address } } = item
    if (type === 'image' || type === 'child') return []
    if (type === 'address') return { icon: 'location', label: '', text: [known`${city}- `, known`${area}-`, detail_address].filter(Boolean).join('') }
    const text = type === 'select' ? chosenOption(item)?.option_name ?? '' : answerText(item)
    return { icon: type.endsWith('time') ? 'clock' : 'label', label: `${param_name ?? ''}:`, text }
  })
}

/** Who is viewing a task: its publisher, a visitor of the task hall, or its worker. */
export type Reader = 'publisher' | 'hall' | 'worker'

/** One field's full value, as lines. */
export function answerLines(item: TaskFormItem, reader: Reader): string[] {
  const { type, front_data: { name, mobile, province, city, area, detail_address } } = item
  if (type === 'address') {
    const lines = [[name, mobile], [province, city, area, detail_address]].map(parts => parts.filter(Boolean).join('-'))
    return reader === 'worker' ? lines.slice(1) : lines.filter(Boolean)
  }
  if (type === 'child') {
    return entriesOf(item).filter(Boolean)
      .flatMap(({ kgName, code, address }) => [known`重量 ${kgName}`, known`取件码 ${code}`, known`取件地址 ${address}`].filter(Boolean))
  }
  if (type === 'select' || type === 'type' && reader !== 'hall') return [chosenOption(item)?.option_name ?? '']
  const text = answerText(item)
  return [(type === 'end_time' ? known`${text}小时` : text) || (reader === 'worker' ? '' : '--')]
}
