/*
 * Checks whole sentences from `taskTxt`, punctuation included, so a changed template has to be
 * changed here too.
 */
import { expect, it } from 'vitest'
import { taskTxt } from './taskTxt'

// The cases cover plain fields, `include_self` as 0 and missing, `order_status` as 1 and 2, and a
// kind without a template.
it.each([
  ['self_purchase_order', { order_num: 10, order_price: '99.90' }, '自购订单满10笔，自购订单满99.90元'],
  ['team_merchant', { recommend_num: 1, total_num: 3, include_self: 0 }, '直推有效店铺>=1 家，团队下有效店铺>=3 家。(包含自己)'],
  ['recommend_merchant', { recommend_num: 1, total_num: 3 }, '直推有效店铺>=1 家，直推+间推有效店铺>=3 家。(不包含自己)'],
  ['mobile_card', { self_order_num: 1, recommend_order_num: 2, second_order_num: 3, team_order_num: 4, order_status: 1 },
    '号卡: 自购满1单，直推满2单，间推满3单，团队满。4单,且订单状态为已激活'],
  ['new_user', { self_order_num: 1, recommend_order_num: 2, second_order_num: 3, team_order_num: 4, order_status: 2 },
    '拉新任务赚: 自下单满1单，直推满2单，间推满3单，团队满。4,且订单状态为已结算'],
  ['something_new', {}, '以下进度条到达100%,即完成此条件'],
])('describes the condition %s', (kind, fields, text) => {
  // `fields` is spread last, so a case could override the default `status` and `rate`.
  expect(taskTxt({ status: 1, rate: 0, ...fields }, kind)).toBe(text)
})
