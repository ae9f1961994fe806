import { yuan } from '../../money'
import type { Service } from '../../server/call'
import { dueTo, earnedBy, totalOf } from '../../services/finance'
import { seedPlatforms } from './seed'

/** A deterministic figure for a platform and period; `salt` distinguishes the metrics. */
const figure = (platform: number, period: number, salt: number, below: number) => ((platform + 3) * 7919 * period + salt * 104_729) % below
/** The length of each period in days, used to scale the figures. */
const length = [0, 1, 1, 18, 30]

/** Earnings of the user and their team, by period and platform. */
export const report: Service = {
  member: {
    postHe_addonsList: () => seedPlatforms(),

    postHe_financialCredit: ({ books, user }) => ({
      withdrawable_commission: yuan(user.credit3),
      total_commission: yuan(earnedBy(books, user)), withdrawn_commission: yuan(totalOf(books, user, 'credit3', 3)),
      unsettled_commission: yuan(dueTo(books, user, 'credit3')),
    }),

    postHe_financialIndex({ params }) {
      const period = params.choice('time', [1, 2, 3, 4])
      const name = params.text('name', { or: '' })
      const rows = seedPlatforms().flatMap((platform, at) => (name && platform.name !== name ? [] : [{
        own: figure(at, period, 1, 3) * length[period]!, team: figure(at, period, 2, 8) * length[period]!,
        price: 120 + figure(at, period, 3, 700),
      }]))
      const sum = (of: (row: (typeof rows)[number]) => number) => rows.reduce((total, row) => total + of(row), 0)
      return {
        settlement_amount: yuan(sum(({ own, team, price }) => Math.round((own + team * 0.4) * price * 0.8))),
        order_count: sum(({ own }) => own), estimated_amount: yuan(sum(({ own, price }) => own * price)),
        order_count_team: sum(({ team }) => team), estimated_amount_team: yuan(sum(({ team, price }) => Math.round(team * price * 0.4))),
      }
    },
  },
}
