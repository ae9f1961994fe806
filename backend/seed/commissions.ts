/** What somebody of a member level earns, and what those above them do. */
export interface Commission {
  level: string
  self_rate: string
  up_rate_1: string
  up_rate_2: string
  team_rate: string
  team_rate_eq: string
}

const levels = ['普通会员', '银牌会员', '金牌会员', '钻石会员']
export const commissions = (cents: number): Commission[] => levels.map((level, at) => {
  const part = (hundredths: number) => `${Math.round((cents * hundredths) / 10_000)}元`
  return {
    level, self_rate: part(60 + at * 10), up_rate_1: part(20 + at * 4), up_rate_2: part(8 + at * 2),
    team_rate: part(at * 5), team_rate_eq: part(at * 2),
  }
})
