import type { CheckoutLine } from '@/kits/goods/checkoutLines'

/** A group that others can still join. */
export interface OpenGroupRow {
  id: Id
  /** Who is in, the leader first. */
  orderUser: { nickname?: string; avatar?: string }[]
  num: Amount
  left_num: Amount
  /** Until when it can form, in seconds. */
  end_time: Timestamp
}

/** What is bought in a group; without a `group_id` it opens a new one. */
export interface GroupCheckoutLine extends Omit<CheckoutLine, 'cart_id' | 'level_buy_price'> {
  pid: Id
  group_id: Id
  /** How many make a group. */
  num: Amount
}

/** Nicknames can be empty. */
export const leaderOf = (group?: OpenGroupRow) => group?.orderUser[0]?.nickname || 'XXX'
