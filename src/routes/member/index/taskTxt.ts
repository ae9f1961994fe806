/*
 * Turns an upgrade condition of the new scheme into a Chinese sentence. The kind of condition
 * selects a template, whose placeholders are filled from the condition's own fields and from three
 * words computed in `taskTxt`.
 */
import type { LevelCondition } from './levels'

/**
 * A name in braces is a field of the condition, or one of `activated`, `completed` and `not`. A
 * misspelt name raises no error; it leaves a gap in the sentence.
 */
const sentences: Record<string, string> = {
  self_purchase_order: '自购订单满{order_num}笔，自购订单满{order_price}元',
  recommend_user: '直推用户满{recommend_user_num}人，且客户订单满{recommend_user_order_num}笔， 且用户订单满{recommend_user_order_price}元。',
  second_user: '间推用户满{second_user_num}人，且客户订单满{second_user_order_num}笔， 且客户订单满{second_user_order_price}元。',
  recommend_user_consume: '直推客户消费满{consume_price}元，人数满{consume_user_num}个。',
  second_user_consume: '间推客户消费满{consume_price}元，人数满{consume_user_num}个。',
  recommend_user_level: '直推会员等级>={level_name}等级，且数量满{recommend_user_num}个。',
  team_user: '团队人数(直推和间推)等级>={level_name}等级，且数量满{team_user_num}个。',
  team_all_user: '所有下级会员等级>={level_name}等级，且数量满{team_user_num}个。',
  team_yeji: '总团队业绩达到{total_team_yeji}元，大市场业绩达到{big_team_yeji}元，小市场业绩达到{small_team_yeji}元。',
  line: '团队下支线数{line_num}个，每支线{line_user_num}人，最低{level_name}等级',
  balance: '预估收益满{yugu_balance}元，结算收益满{jiesuan_balance}元，累计总收益满{total_balance}元。',
  mobile_card: '号卡: 自购满{self_order_num}单，直推满{recommend_order_num}单，间推满{second_order_num}单，团队满。{team_order_num}单,且订单状态为{activated}',
  new_user: '拉新任务赚: 自下单满{self_order_num}单，直推满{recommend_order_num}单，间推满{second_order_num}单，团队满。{team_order_num},且订单状态为{completed}',
  recommend_merchant: '直推有效店铺>={recommend_num} 家，直推+间推有效店铺>={total_num} 家。({not}包含自己)',
  team_merchant: '直推有效店铺>={recommend_num} 家，团队下有效店铺>={total_num} 家。({not}包含自己)',
  recommend_user_level_withdraw:
    '直推{level_name} 等级会员，满{recommend_num} 人；直推+间推{total_user_level_name}等级会员，满{total_num}人且累计提现{withdraw_price} 元。',
}

/** Describes a condition of the new scheme as a sentence. */
export function taskTxt(item: LevelCondition, val: string): string {
  const first = Number(item.order_status) === 1
  // The computed words follow the spread, so they win over fields of the same name. A missing
  // `include_self` becomes NaN, not 0, and gives 不.
  const words: Record<string, unknown> = {
    ...item, activated: first ? '已激活' : '已结算', completed: first ? '已完成' : '已结算', not: Number(item.include_self) === 0 ? '' : '不',
  }
  // With `order_num: 10`, "满{order_num}笔" becomes "满10笔". `??` keeps a 0 and blanks only null or
  // undefined. An unknown kind skips the replacement and gets the general sentence.
  return sentences[val]?.replace(/\{(\w+)\}/g, (_, name: string) => String(words[name] ?? '')) ?? '以下进度条到达100%,即完成此条件'
}
