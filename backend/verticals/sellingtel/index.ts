import { yuan } from '../../money'
import { commissions, sharesOf } from '../../seed/commissions'
import type { Service } from '../../server/call'
import applications from './applications'
import { phoneCardBooks } from './books'

export default [applications, {
  guest: {
    postMobileGoodsCardList({ books, params, user }) {
      const operator = params.choice('type', [0, 1, 2, 3, 4], { or: 0 })
      const rows = phoneCardBooks(books).cards.filter(each => !operator || each.operator === operator)
      return {
        list: params.pageOf(rows).map(({ payout, teamAward, hasTable, operator: type, ...card }) => {
          const { self, upper, indirect } = sharesOf(payout, user?.user_level.name)
          const table = commissions(payout).map(({ level, ...rates }) => ({ lv_name: level, ...rates, team_award: `${teamAward / 100}元` }))
          return {
            ...card, type,
            self_money: yuan(self), uper_money: yuan(upper), indirect_money: yuan(indirect), team_award_money: yuan(teamAward),
            // The service sends null where there is no table.
            rebate_list: hasTable ? table : null,
          }
        }),
      }
    },
  },
}] satisfies Service[]
