import { ownBooks, type Books, type User } from '../../books'
import { move } from '../../money'
import { dayOf } from '../../seed/signIn'
import { Done, refuse, type Service } from '../../server/call'
import { completeTask } from '../../services/sign'
import { addDraws } from '../integral/draw'

export const advertBooks = ownBooks(() => ({
  adpid: '1507000689' as string,
  /** The number of rewarded videos per day. */
  limit: 5,
  /** Rewarded views so far, with the request's `type`. */
  watched: [] as { no: string; day: number; type: string }[],
}))

const left = ({ books, user }: { books: Books; user: User }) => {
  const { limit, watched } = advertBooks(books)
  return limit - watched.filter(each => each.no === user.no && each.day === dayOf(Date.now()) && ['1', '5'].includes(each.type)).length
}

/** Rewards for watching adverts. */
export const adverts: Service = {
  member: {
    getHe_pangleUnion: ({ books }) => ({ adpid: advertBooks(books).adpid }),

    getHe_pangleCount(call) {
      call.params.text('type')
      return { flag: left(call) > 0 ? 1 : 0 }
    },

    getHe_pangleCallback(call) {
      const { books, params, user } = call
      params.choice('tower', [1])
      const type = params.text('type')
      const counted = ['1', '5'].includes(type)
      if (counted && left(call) <= 0) refuse('今日观看次数已上限')
      advertBooks(books).watched.push({ no: user.no, day: dayOf(Date.now()), type })
      if (type === '3') return new Done('观看成功，已增加1次红包开启机会', {})
      if (type === '4') {
        completeTask(call, 'video')
        return new Done('任务已完成，快去领取奖励吧', {})
      }
      move(books, user, 'credit1', 8_00, { type: 0, name: '看视频奖励' })
      if (type === '1') addDraws(books, user, 1)
      return { reward_amount: 8, reward_name: books.settings.config.integral.name, ...type === '1' && { draw_num: 1 } }
    },
  },
}
