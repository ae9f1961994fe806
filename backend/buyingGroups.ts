import type { User } from './books'
import type { BuyingGroup, Order } from './seed/sales'

/** 0 forming, 1 formed, 2 expired. */
export function groupState({ users, num, ends_at }: BuyingGroup): 0 | 1 | 2 {
  if (users.length >= num) return 1
  return Date.now() < ends_at ? 0 : 2
}

export const groupHasFormed = ({ group }: Order) => Boolean(group) && groupState(group!) === 1

/** Adds a buyer who has paid. The first member is the leader. */
export const enterGroup = ({ users }: BuyingGroup, { no, nickname, avatar }: User) =>
  void users.push({ no, nickname, avatar, is_leader: users.length ? 0 : 1 })

/** Frees a refunded buyer's seat, if the group is still forming. */
export function leaveGroup({ group, user }: Order): void {
  if (group && !groupState(group)) group.users = group.users.filter(({ no }) => no !== user)
}
