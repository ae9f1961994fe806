import { chosenOption, entriesOf, type TaskFormItem } from './taskForm'

/** A field's value as display text; "" for a list of items. */
function answerText({ type, front_data }: TaskFormItem): string {
  const { param_value = '', param_name = '' } = front_data
  if (type.startsWith('select_')) return param_name
  return Array.isArray(param_value) ? '' : String(param_value ?? '')
}

/** The first two fields of a task, one line each. Lists return the content as a JSON string. */
export function firstAnswers(content: TaskFormItem[] | string): { icon: string; label: string; text: string }[] {
  const items = typeof content === 'string' ? JSON.parse(content) as TaskFormItem[] : content
  return items.slice(0, 2).flatMap(item => {
    const { type, back_data: { param_name }, front_data: { city, area, detail_address } } = item
    if (type === 'image' || type === 'child') return []
    if (type === 'address') return { icon: 'location', label: '', text: `${city}- ${area}-${detail_address}` }
    const text = type === 'select' ? chosenOption(item)?.option_name ?? '' : answerText(item)
    return { icon: type.endsWith('time') ? 'clock' : 'label', label: `${param_name}:`, text }
  })
}

/** Who is viewing a task: its publisher, a visitor of the task hall, or its worker. */
export type Reader = 'publisher' | 'hall' | 'worker'

/** One field's full value, as lines. */
export function answerLines(item: TaskFormItem, reader: Reader): string[] {
  const { type, front_data: { name, mobile, province, city, area, detail_address } } = item
  if (type === 'address') {
    return [...name && reader !== 'worker' ? [`${name}-${mobile}`] : [], [province, city, area, detail_address].join('-')]
  }
  if (type === 'child') {
    return entriesOf(item).flatMap(({ kgName, code, address }) => [`重量 ${kgName}`, `取件码 ${code}`, `取件地址 ${address}`])
  }
  if (type === 'select' || type === 'type' && reader !== 'hall') return [chosenOption(item)?.option_name ?? '']
  const text = answerText(item)
  if (type === 'end_time') return [`${text}小时`]
  return [text || (reader === 'worker' ? '' : '--')]
}
