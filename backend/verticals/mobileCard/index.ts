/*
 * Serves guests a page of phone cards, filtered by operator and with amounts turned into yuan, and
 * exports that list together with the applications service.
 */
import { yuan } from '../../money'
import type { Commission } from '../../seed/commissions'
import type { Service } from '../../server/call'
import applications from './applications'
import { phoneCardBooks } from './books'

export default [applications, {
  guest: {
    postMobileGoodsCardList({ books, params }) {
      // 0, which also applies when the request names no type, keeps all cards; 1 to 4 keep the
      // cards of that one operator.
      const operator = params.choice('type', [0, 1, 2, 3, 4], { or: 0 })
      const rows = phoneCardBooks(books).cards.filter(each => !operator || each.operator === operator)
      return {
        list: params.pageOf(rows).map(({ self, upper, indirect, team, rebates, operator: type, ...card }) => ({
          ...card, type,
          self_money: yuan(self), uper_money: yuan(upper), indirect_money: yuan(indirect), team_award_money: yuan(team),
          // The service writes null where nobody has set commissions.
          rebate_list: rebates.length ? rebates.map(levelRow) : null,
        })),
      }
    },
  },
}] satisfies Service[]

const levelRow = ({ level, ...rates }: Commission) => ({ lv_name: level, ...rates, team_award: '3元' })
