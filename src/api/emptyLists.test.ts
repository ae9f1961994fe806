import { expect, it } from 'vitest'
import { withEmptyLists } from './emptyLists'

it.each([
  ['postSe_address', '', []],
  ['getSh_index', null, { list: [] }],
  ['getSh_index', [], { list: [] }],
  ['postSh_orderExpenses', { date_list: '', every_biz_money: [{ param_form: null, tag: '' }] }, { date_list: [], every_biz_money: [{ param_form: [], tag: '' }] }],
])('puts lists into a response of %s that is %o', (key, data, lists) => {
  expect(withEmptyLists(key, data)).toEqual(lists)
})
