import type { Books, User } from '../../books'
import { move, points } from '../../money'
import { blame, refuse, type Service } from '../../server/call'
import { timeText } from '../../times'
import { pointsBooks } from './books'

const drawsLeft = (books: Books, { no }: User) => pointsBooks(books).draw.left.get(no) ?? 3

/** Adds draws for a user; a negative number uses them up. */
export const addDraws = (books: Books, user: User, number: number) =>
  void pointsBooks(books).draw.left.set(user.no, drawsLeft(books, user) + number)

export const draw: Service = {
  guest: {
    postIn_drawRule: () => ({
      data: '<p><b>活动规则</b></p><p>1. 每次抽奖消耗 1 次抽奖机会；</p><p>2. 红包与佣金即时到账，可在“中奖记录”中查看；</p><p>3. 实物奖品由平台联系您领取；</p><p>4. 最终解释权归平台所有。</p>',
    }),

    postIn_drawProduct({ books }) {
      const { prizes, activity_id } = pointsBooks(books).draw
      return prizes.map(({ id, name, img_url }) => ({ id, activity_id, name, img_url }))
    },
  },

  member: {
    postIn_userScore({ books, user }) {
      const { task_type, cost } = pointsBooks(books).draw
      return { task_type, score: points(user.credit1), draw_num: drawsLeft(books, user), draw_reduce_score: task_type === 1 ? cost : 0 }
    },

    postIn_drawResult({ books, params, user }) {
      const { activity_id, prizes, next, wins, task_type, cost } = pointsBooks(books).draw
      if (params.id('activity_id') !== activity_id) blame('no such draw')
      if (drawsLeft(books, user) < 1) refuse('抽奖次数已用尽')
      if (task_type === 1) move(books, user, 'credit1', -cost * 100, { type: 4, name: '抽奖消耗' })
      addDraws(books, user, -1)

      const wanted = next.shift()
      const prize = prizes.find(({ id }) => id === wanted) ?? prizes[Math.floor(Math.random() * 8)]!
      const { id: prize_id, name, img_url: url, type, amount = 0 } = prize
      if (amount) move(books, user, type === 1 ? 'credit2' : 'credit3', amount, { type: 6, name: '抽奖奖励' })
      wins.unshift({ user: user.no, prize: prize_id, at: Date.now() })
      return { prize_id, name, url }
    },

    postIn_drawRecordList({ books, params, user }) {
      const { wins, prizes } = pointsBooks(books).draw
      return {
        list: params.pageOf(wins.filter(({ user: no }) => no === user.no)).map(({ prize, at }) => {
          const { name, img_url, type } = prizes.find(({ id }) => id === prize)!
          return { name, img_url, type, created_at: timeText(at) }
        }),
      }
    },
  },
}
