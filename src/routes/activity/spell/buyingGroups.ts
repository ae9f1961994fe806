import type { CheckoutLine } from '@/kits/goods/checkoutLines'

/** A group that others can still join. */
export interface OpenGroupRow {
  id: Id
  /** The members, leader first. */
  orderUser: { nickname?: string; avatar?: string }[]
  num: Amount
  left_num: Amount
  /** The deadline for filling the group, in seconds. */
  end_time: Timestamp
}

/** A group purchase. Without a `group_id` it starts a new group. */
export interface GroupCheckoutLine extends Omit<CheckoutLine, 'cart_id' | 'level_buy_price'> {
  pid: Id
  group_id: Id
  /** The group size. */
  num: Amount
}

/** Nicknames can be empty. */
export const leaderOf = (group?: OpenGroupRow) => group?.orderUser[0]?.nickname || 'XXX'
