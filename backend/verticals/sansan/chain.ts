/*
 * Serves a member's line, the awards earned from it and the people they recommended. The sample
 * line and awards are built per set of books and belong to the test user alone; other members get
 * empty lists, zero totals and just their inviter. Award prices stay in cents until a response is
 * formed.
 */
import { ownBooks, userByNo } from '../../books'
import { yuan } from '../../money'
import { testUser } from '../../seed/users'
import type { MemberCall, Service } from '../../server/call'
import { asEarner, people } from './people'

const isTester = ({ user }: MemberCall) => user.no === testUser.no

/**
 * Every value comes from the position, so the data follows the order of people. Levels 1 to 4 take
 * six members each. Contributors are the next two, one or no people in the line: position 0 gets 1
 * and 2, position 1 gets 2, position 2 none.
 */
const chainBooks = ownBooks(books => {
  const line = people(books)
  return {
    /** The members in the test user's line, each with their contributing members. */
    line: line.slice(0, 24).map((person, n) => ({
      ...person, level: 1 + Math.floor(n / 6), m_node: Number(n % 3 === 0), recommend_relation: Number(n % 4 < 2),
      complete_contribution: Number(n % 5 === 0),
      contribution_user: line.slice(n + 1, n + 1 + [2, 1, 0][n % 3]!)
        .map(({ created_at, no: _, ...user }) => ({ ...user, created_time: created_at })),
    })),
    awards: {
      jiandian: line.slice(0, 26).map((person, n) => ({ ...asEarner(person), price: 12_00 + n * 370 % 2600 })),
      pj: line.slice(4, 13).map((person, n) => ({ ...asEarner(person), price: 3_50 + n * 120 % 900 })),
    },
  }
})

type Award = keyof ReturnType<typeof chainBooks>['awards']
/**
 * Totals and pages both read from here, which keeps the sum on the overview equal to the rows in
 * the log.
 */
const awardsOf = (call: MemberCall, kind: Award) => (isTester(call) ? chainBooks(call.books).awards[kind] : [])
/**
 * Adds cents and formats once at the end; an empty list gives the formatted zero.
 */
const total = (call: MemberCall, kind: Award) => yuan(awardsOf(call, kind).reduce((sum, { price }) => sum + price, 0))
const page = (call: MemberCall, kind: Award) =>
  ({ list: call.params.pageOf(awardsOf(call, kind), 20).map(award => ({ ...award, price: yuan(award.price) })) })

/** The chain scheme: members' lines and the awards that they earn. */
export const chain: Service = {
  member: {
    getSanTwo_userInfo(call) {
      const parent = userByNo(call.books, call.user.inviter)
      // Takes the fourth person of the line as the one above the test user.
      const [, , , above] = chainBooks(call.books).line
      // Passes on two fields only, so nothing else of the user record reaches the response. No
      // person gives undefined.
      const faceAndName = (person?: { avatar: string; nickname: string }) => person && { avatar: person.avatar, nickname: person.nickname }
      return {
        m_node: Number(isTester(call)), jiandian: total(call, 'jiandian'), pj: total(call, 'pj'), parent: faceAndName(parent),
        m_up_user: faceAndName(isTester(call) ? above : undefined), m_low_user: null,
      }
    },

    getSanTwo_jdLog: call => page(call, 'jiandian'),
    getSanTwo_pjLog: call => page(call, 'pj'),

    getSanTwo_wealthLine: call => ({ list: call.params.pageOf(isTester(call) ? chainBooks(call.books).line : [], 10, 'page_size') }),

    // The figures derive from the member number and so stay the same between calls: 100004 gives a
    // check of 1 and 2 recommendations. The number itself is removed from the row.
    getSanTwo_recommendList: call => ({
      list: call.params.pageOf(isTester(call) ? people(call.books) : [], 20).map(({ no, ...person }) => ({
        ...person, check_contribution: Number(Number(no) % 4 === 0), recommend_num: Number(no) % 7,
      })),
    }),
  },
}
