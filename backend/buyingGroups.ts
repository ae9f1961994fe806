import type { User } from './books'
import type { BuyingGroup, Order } from './seed/sales'

/** 0 forming, 1 formed, 2 failed as its time has run out. */
export function groupState({ users, num, ends_at }: BuyingGroup): 0 | 1 | 2 {
  if (users.length >= num) return 1
  return Date.now() < ends_at ? 0 : 2
}

export const groupHasFormed = ({ group }: Order) => Boolean(group) && groupState(group!) === 1

/** Who has paid is in; the first one leads. */
export const enterGroup = ({ users }: BuyingGroup, { no, nickname, avatar }: User) =>
  void users.push({ no, nickname, avatar, is_leader: users.length ? 0 : 1 })

/** Who gets their money back makes room for others, unless the group has formed. */
export function leaveGroup({ group, user }: Order): void {
  if (group && !groupState(group)) group.users = group.users.filter(({ no }) => no !== user)
}
