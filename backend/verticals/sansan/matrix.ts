/*
 * Runs a scheme in which members hold consumption points and V points, stand in a queue of levels
 * and receive awards. The two point accounts live in `matrixBooks` and are reached through account
 * books, while awards and queue places are worked out from the list of people on each call. Only
 * the test user has awards and a queue. V points leave through `postSan_vjfTransfer`, which pays
 * into one of the member's mall accounts.
 */
import { ownBooks, userByNo } from '../../books'
import { accountBook, seedAccount } from '../../kits/accountBook'
import { move, points, yuan } from '../../money'
import { testUser } from '../../seed/users'
import { Done, refuse, refuseWith, type MemberCall, type Service } from '../../server/call'
import { timeText } from '../../times'
import { asEarner, people } from './people'

type VType = 'rel_add' | 'to_yue' | 'to_yj' | 'to_jf' | 'back_add' | 'back_dec'
type ConsumptionType = 'add' | 'release' | 'back_add' | 'back_dec'

/** Exchange rates: V points per unit of balance, points or commission. A status of 0 disables that exchange. */
const config = { yue_status: 1, yue_sw_num: 10, jifen_status: 1, jifen_sw_num: 1, yj_status: 1, yj_sw_num: 12 }

/**
 * `config` is copied, so a change made in one set of books doesn't reach the constant that others
 * start from.
 */
export const matrixBooks = ownBooks(() => ({
  /** Levels of the queue that are open to the test user. */
  levels: 4,
  config: { ...config },
  vPoints: seedAccount<VType>(testUser.no, Array.from({ length: 46 }, (_, n) => {
    // Falls from 60 for the first record to 1.5 for the last.
    const days = 60 - n * 1.3
    // Records 7, 18, 29 and 40 are exchanges of 60 points. This test comes first, so record 29 is
    // an exchange although it also meets the `back_add` condition below.
    if (n % 11 === 7) return [(['to_yue', 'to_jf', 'to_yj'] as const)[n % 3]!, -60_00, days]
    return [n % 15 === 14 ? 'back_add' : 'rel_add', 18_50 + n * 23 % 700, days]
  })),
  consumption: seedAccount<ConsumptionType, { buy_time: number }>(testUser.no, Array.from({ length: 31 }, (_, n) =>
    (n % 4 ? ['release', -(18_50 + n * 17 % 500), 60 - n * 1.9, { buy_time: 0 }] : ['add', 399_00, 60 - n * 1.9, { buy_time: n / 4 + 1 }]))),
}))

const vPoints = accountBook('V积分', books => matrixBooks(books).vPoints)
/**
 * Every fourth seeded record, from the first on, adds 399 points and carries a purchase number
 * from 1 to 8; those between are releases.
 */
const consumption = accountBook('消费积分', books => matrixBooks(books).consumption)

/**
 * Other members get empty lists of awards and people, and a level count of 0.
 */
const isTester = ({ user }: MemberCall) => user.no === testUser.no
/** The newest awards are pending until their order is received. */
const awardsOf = (call: MemberCall) => (isTester(call) ? people(call.books) : []).slice(0, 27).map((person, n) => ({
  ...asEarner(person), price: 8_00 + n * 130 % 1900, status: n < 5 ? 2 : 1, dis_uid_buy_time: n % 3 ? 1 + n % 4 : 0,
}))

/** The matrix scheme: a queue of levels, consumption points, V points and awards. */
export const matrix: Service = {
  member: {
    getSan_userInfo(call) {
      const { books, user } = call
      const parent = userByNo(books, user.inviter)
      const { levels, config } = matrixBooks(books)
      // Sums the awards of one status, in cents. The five pending ones come to 800 + 930 + 1060 +
      // 1190 + 1320 = 5_300.
      const awards = (status: number) =>
        yuan(awardsOf(call).reduce((sum, each) => sum + (each.status === status ? each.price : 0), 0))
      return {
        xiaofei_integral: points(consumption.held(call)),
        v_integral: points(vPoints.held(call)), v_integral_total: points(vPoints.gained(call)),
        jiandian_dj: awards(2), jiandian: awards(1), parent: parent && { avatar: parent.avatar, nickname: parent.nickname },
        config: { ...config, circulate_num: isTester(call) ? levels : 0 },
      }
    },

    postSan_userArrange(call) {
      const { books, params } = call
      const level = params.integer('add_leve', { min: 1, max: matrixBooks(books).levels })
      // Cuts the list of people into levels by position: the first 3 are level 1, the next 6 level
      // 2, the next 13 level 3 and the rest level 4. Raising `levels` above 4 needs another bound
      // here.
      const rows = (isTester(call) ? people(books) : []).filter((_, n) => [3, 9, 22, Infinity].findIndex(end => n < end) + 1 === level)
      return {
        list: params.pageOf(rows, 10, 'page_size').map((person, n) => ({ ...person, level, team_money: yuan((n + 1) * 4_357 % 98_000) })),
      }
    },

    getSan_xfLog: call => ({
      list: call.params.pageOf(consumption.records(call), 20).map(({ type, amount, at, buy_time }) =>
        ({ type, price: points(amount), created_at: timeText(at), buy_time })),
    }),

    getSan_vxfLog: call => ({
      list: call.params.pageOf(vPoints.records(call), 20).map(({ type, amount, at }) =>
        ({ type, price: points(amount), created_at: timeText(at) })),
    }),

    getSan_jdLog: call => ({ list: call.params.pageOf(awardsOf(call), 20).map(({ price, ...row }) => ({ ...row, price: yuan(price) })) }),

    postSan_vjfTransfer(call) {
      const { books, params, user } = call
      const amount = params.amount('amount')
      const type = params.choice('type', ['yue', 'jf', 'yj'] as const)
      // Refused before the comparison, so an account without a trading password never gets as far
      // as matching one.
      if (!user.trading_password) refuse('请先设置交易密码')
      if (params.text('password') !== user.trading_password) refuseWith('CR200001', '交易密码错误')
      const { yue_sw_num, jifen_sw_num, yj_sw_num } = matrixBooks(books).config
      // Maps the request's type to the member's account and the V points that one unit of it
      // costs.
      const [account, rate] = ({ yue: ['credit2', yue_sw_num], jf: ['credit1', jifen_sw_num], yj: ['credit3', yj_sw_num] } as const)[type]
      // Rounds down, yet the full amount is deducted below: 1_000 V points at rate 12 give 83, and
      // the remaining 4 are spent too. A rate of 0 skips the division and leads to the refusal.
      const got = rate && Math.floor(amount / rate)
      if (!got) refuse(rate ? '兑换数量过少' : '该兑换方式未开启')
      // The debit comes before the credit, so if it throws, nothing has been paid out.
      vPoints.move(call, `to_${type}`, -amount)
      move(books, user, account, got, { type: 2, name: 'V积分兑换' })
      return new Done('兑换成功')
    },
  },
}
