/*
 * Shows credit cards with the reward that the viewer would get, and a member's own applications.
 * The books hold only the bank's payout; sharesOf and commissions turn it into amounts by level on
 * each request, so a change of level shows at once. Guests have no level and pass undefined to
 * sharesOf.
 */
import { ownBooks } from '../../books'
import { yuan } from '../../money'
import { commissions, sharesOf, topLevel } from '../../seed/commissions'
import { refuse, type Call, type Service } from '../../server/call'
import { seconds } from '../../times'
import { seedApplications, seedCreditCards } from './cardSeed'

export const creditCardBooks = ownBooks(() => ({ cards: seedCreditCards(), applications: seedApplications() }))

/**
 * `field` differs because the detail call names the card `id` and the commission call
 * `product_id`.
 */
const cardOf = ({ books, params }: Call, field: string) => {
  const id = params.id(field)
  return creditCardBooks(books).cards.find(each => each.id === id) ?? refuse('产品不存在')
}

/** Credit cards that users apply for at the bank, and recommend. */
export const creditCards: Service = {
  guest: {
    postTa_CardProduct({ books, params, user }) {
      const id = params.id('product_id', { or: undefined })
      const word = params.text('productName', { or: '' })
      // Without an id or a word, the matching half of the test passes for all cards; given both, a
      // card must meet both.
      const rows = creditCardBooks(books).cards.filter(each => (!id || each.id === id) && each.productName.includes(word))
      return {
        list: params.pageOf(rows).map(({ id: number, productLogo, productName, settlementCycle, payout }) => {
          const { self, indirect } = sharesOf(payout, user?.user_level.name)
          return { id: number, productLogo, productName, settlementCycle, self_amount: yuan(self), jiantui_amount: yuan(indirect) }
        }),
      }
    },

    postTa_CardProductDetail(call) {
      // payout is taken out here so that the bank's full payment does not reach the client through
      // ...card.
      const { payout, hasTable, ...card } = cardOf(call, 'id')
      const { self } = sharesOf(payout, call.user?.user_level.name)
      return {
        ...card, rewardAmount: yuan(self), demotedAmount: yuan(self / 2), extraAmount: yuan(self + 20_00),
        max_reward_amount: hasTable ? yuan(sharesOf(payout, topLevel).self) : 0,
      }
    },
  },

  member: {
    postTa_CardProductCommission(call) {
      const { payout, hasTable } = cardOf(call, 'product_id')
      // Card 8 has no published table, so it gets an empty list here and a maximum of 0 in the
      // detail.
      return {
        commission: hasTable ? commissions(payout).map(({ level, ...rates }) => ({ level_name: level, ...rates })) : [],
        user_level: call.user.user_level.name,
      }
    },

    // An application that is not settled has no settleTime and a settleStatus of 0, whatever its
    // state.
    postTa_CardOrderList: ({ books, params, user }) =>
      params.pageOf(creditCardBooks(books).applications.filter(each => each.user === user.no)).map(
        ({ user: _, created_at, settled_at, money, ...application }) => ({
          ...application, created_at: seconds(created_at), settleStatus: settled_at ? 1 : 0,
          settleTime: settled_at && seconds(settled_at), settleMoney: yuan(money),
        }),
      ),
  },
}
