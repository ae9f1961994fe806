/*
 * Checks the price, the required fields, the start times and the list summary of a task form as
 * plain function calls, without rendering a page. Fields are built by hand or with `formItem`,
 * then passed to the function under test. Start times get a fixed `now`, so the results don't
 * depend on the clock.
 */
import { expect, it } from 'vitest'
import { firstAnswers } from './answers'
import { momentOf, startTimes } from './startTimes'
import { formItem, neededAnswers, totalPrice, withAnswers, type TaskFormItem } from './taskForm'

/**
 * The type doubles as the field's name unless `back` overrides it, which is why the messages
 * expected below end in "select" or "text".
 */
const item = (type: string, param_value: TaskFormItem['front_data']['param_value'], back: Partial<TaskFormItem['back_data']> = {}): TaskFormItem =>
  ({ type, back_data: { param_name: type, ...back }, front_data: { param_value } })
const options = [{ option_name: '猫' }, { option_name: '狗', option_price: '8.10' }]

it('adds up the price of a task without rounding errors', () => {
  const step = (count: number | '') => item('step', count, { fee: '2.5' })
  expect(totalPrice('5.00', [step(''), item('balance', ''), item('time_fee', '', { fee: '3' }), item('select', '', { options })])).toBe(5)
  expect(totalPrice('5.00', [step(3), item('balance', '10')])).toBe(22.5)
  // 0.10 + 0.2 + 8.10 for option 1, and nothing for option 0, which has no price.
  expect(totalPrice('0.10', [item('balance', '0.2'), item('select', 1, { options }), item('select', 0, { options })])).toBe(8.4)
  expect(totalPrice('5', [item('number', '30')])).toBe(5)
  // A "number" field counts towards the price only in kind 4, so 5 + 30 here but just 5 above.
  expect(totalPrice('5', [item('number', '30')], 4)).toBe(35)
  expect(totalPrice('5', [item('balance', 'many')])).toBe('')
})

it('lists the missing fields, accepting the first option and an empty bounty as filled in', () => {
  const missing = (items: TaskFormItem[], kind?: 2 | 3) => neededAnswers(items, kind).filter(([holds]) => !holds).map(([, text]) => text)
  expect(missing([item('select', 0, { options }), item('balance', ''), item('text', 'x')])).toEqual([])
  expect(missing([item('select', ''), item('text', ''), item('time', '')])).toEqual(['请选择select', '请输入text', '请选择time'])
  // Null answers of a "child" field become an empty array, which isn't the "" that counts as
  // missing.
  expect(missing([withAnswers({ ...item('child', ''), front_data: null! }), formItem('child', '物品信息')])).toEqual([])
  // The checks on the items to pick up precede those on the fields, whatever the field order.
  expect(missing([formItem('address', '收件地址'), formItem('child', '物品信息')], 2)[0]).toBe('请选择取件重量')
  expect(missing([formItem('select_type', '物品类型'), formItem('image', '图片')], 3)).toEqual(['请选择物品类型', '请输入/选择图片'])
})

it('offers start times from an hour ahead, and none for today late at night', () => {
  const times = startTimes(new Date(2024, 2, 5, 14, 7, 30))
  const [days, hours, minutes] = times([])
  expect([days![0]!.text, hours![0]!.text, hours!.at(-1)!.text, minutes![0]!.text]).toEqual(['2024-3-5(今)', '15时', '23时', '7分'])
  // Only the first hour, 15, starts at the current minute; 16 has all 60.
  expect(times([0, 16])[2]).toHaveLength(60)
  expect(times([1, 0]).map(wheel => wheel.length)).toEqual([3, 24, 60])
  expect(momentOf([days![2], { value: 0 }, { value: 5 }])).toEqual(new Date(2024, 2, 7, 0, 5))

  const late = startTimes(new Date(2024, 2, 5, 23, 30))([])
  expect(late.map(wheel => wheel.length)).toEqual([3, 0, 0])
  // An hour after 23:30 is already the next date, so "今" shows the 6th.
  expect(late[0]![0]!.text).toBe('2024-3-6(今)')
  expect(momentOf([late[0]![0], undefined, undefined])).toBeUndefined()
})

it('summarises the first two fields of a task for lists', () => {
  const address = { ...formItem('address', '收件地址'), front_data: { city: '杭州市', area: '西湖区', detail_address: '文三路' } }
  const lines = (content: Parameters<typeof firstAnswers>[0]) => firstAnswers(content).map(({ label, text }) => label + text)
  // The picture gives no line, and the third field doesn't take its place.
  expect(lines(JSON.stringify([item('image', '/a.png'), item('text', '两盒'), item('text', '三盒')]))).toEqual(['text:两盒'])
  expect(lines([address, item('select', 1, { options, param_name: '宠物' })])).toEqual(['杭州市- 西湖区-文三路', '宠物:狗'])
  expect(lines('')).toEqual([])
  expect(lines([{ type: 'text' }, item('text', '两盒')])).toEqual(['text:两盒'])
})
