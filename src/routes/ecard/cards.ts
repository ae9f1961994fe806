import { pointsName } from '@/common/settings'
import type { Fact } from '@/components/FactRows.vue'
import { findRow } from '@/kits/lists/findRow'

/** Type 1 is an electronic card. Physical cards are shipped to the buyer. */
export const isElectronic = (type: Code) => Number(type) === 1
export const kindName = (type: Code) => (isElectronic(type) ? '电子卡' : '实体卡')

/** Some cards never expire. */
export const lasting = (end_time?: string | null) => end_time || '永久'

/** A batch of cards from one purchase or one incoming transfer. */
export interface CardBatch {
  id: Id
  order_id: Id
  all_goods_num: Amount
  active_num: Amount
  /** Number of cards transferred to others. */
  assign_num: Amount
  user_from?: { nickname: string } | null
  point: Amount
  level_name: string
  created_at: string
  orderGoods: { card_name: string; type: Code; end_time: string }[]
}

/** Number of cards that can still be transferred. */
export const cardsLeft = ({ all_goods_num, active_num, assign_num }: CardBatch) =>
  Number(all_goods_num) - Number(active_num) - Number(assign_num)

export const findBatch = <Answer>(id: Id, answer: (batch?: CardBatch) => Answer) => findRow(
  { endpoint: 'getEc_cardList', method: 'get', fields: { type: '', car_name: '', order_id: '', car_num: '' }, rows: ({ data }: { data: CardBatch[] }) => data },
  batch => String(batch.id) === String(id),
  answer,
)

/** The rewards for activating a card. */
export const gifts = ({ point, level_name }: { point: Amount; level_name?: string | null }): Fact[] => [
  [`赠送${pointsName()}:`, Number(point) > 0 ? `${point}${pointsName()}` : ''],
  ['赠送等级:', level_name],
]
