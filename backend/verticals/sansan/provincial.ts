import { yuan } from '../../money'
import { testUser } from '../../seed/users'
import { refuse, type MemberCall, type Service } from '../../server/call'
import { seconds } from '../../times'
import { people } from './people'

/** The test user's referrals in four groups: promoters and merchants, each direct and indirect. */
function team({ books, user }: MemberCall) {
  if (user.no !== testUser.no) refuse('您还不是省团成员')
  const all = people(books)
  const kinds = [all.slice(0, 14), all.slice(14, 25), all.slice(4, 10), all.slice(10, 13)]
  return kinds.map((members, kind) => members.map(({ no, created_at, ...person }, n) => ({
    ...person, mobile: `138${no.padStart(8, '0')}`, level_name: kind < 2 ? ['推手', '高级推手', '省团长'][n % 3]! : '本地商家',
    created_at: seconds(Date.parse(`${created_at.replace(' ', 'T')}+08:00`)), total_merchant: n * 3 % 8, earnings: 180_00 + n * 47_30,
    today_earnings: yuan(n * 1_90 % 23_00), today_invite: n % 3, total_invite: 4 + n * 5 % 37,
  })))
}

/** The provincial team scheme: referrals within a province. */
export const provincial: Service = {
  member: {
    getSanIn_proStatistics(call) {
      const kinds = team(call)
      return {
        push_hand_count: kinds[0]!.length + kinds[1]!.length, merchant_count: kinds[2]!.length + kinds[3]!.length,
        earnings: yuan(kinds.flat().reduce((sum, { earnings }) => sum + earnings, 0)),
      }
    },

    getSanIn_proRecommendList(call) {
      const rows = team(call)[call.params.choice('type', [1, 2, 3, 4]) - 1]!
      return {
        list: call.params.pageOf(rows, 10, 'page_size').map(({ earnings, ...person }) => ({ ...person, total_earnings: yuan(earnings) })),
      }
    },
  },
}
