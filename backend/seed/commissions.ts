/** One row of a commission table: what a member of a level earns, and what their inviters earn. */
export interface Commission {
  level: string
  self_rate: string
  up_rate_1: string
  up_rate_2: string
  team_rate: string
  team_rate_eq: string
}

const levels = ['普通会员', '银牌会员', '金牌会员', '钻石会员', '黑金会员']
export const topLevel = levels.at(-1)!

/**
 * A member level's shares of the provider's commission, in cents rounded to whole yuan. Guests and unknown levels get the lowest level's.
 */
export function sharesOf(cents: number, level = '') {
  const rank = Math.max(0, levels.indexOf(level))
  const part = (percent: number) => Math.round((cents * percent) / 10_000) * 100
  return { self: part(40 + rank * 5), upper: part(12 + rank * 2), indirect: part(6 + rank), team: part(rank * 2), peer: part(rank) }
}

/** The commission table for all levels. An offer's card shows the amounts of the user's row. */
export const commissions = (cents: number): Commission[] => levels.map(level => {
  const { self, upper, indirect, team, peer } = sharesOf(cents, level)
  const text = (share: number) => `${share / 100}元`
  return {
    level, self_rate: text(self), up_rate_1: text(upper), up_rate_2: text(indirect), team_rate: text(team), team_rate_eq: text(peer),
  }
})
