import { shallowReactive } from 'vue'
import { showToast } from '@/common/feedback'
import { jumpTo, withQuery } from '@/common/navigation'
import { isLogin } from '@/common/session'

export interface SchoolItem {
  id: Id
  cid: Id
  /** 1 an article, 2 a video. */
  type: Code
  /** 0: open to everybody. The lock icon is shown for 1. */
  lock: Code
  /** The member level that a locked item requires. */
  level_id: Id
  image: string
  title: string
  read: Amount
  release_time: Timestamp
  share: Amount
  praise: Amount
  /** 1: liked by the user. */
  is_praise: Code
}

export interface LevelRule {
  id: Id
  name: string
  /** How to reach this level. */
  content: string
}

const pages: Record<number, string> = { 1: '/business/article/detail', 2: '/business/article/videoDetail' }

/**
 * Opens a school item or, if it is locked, shows the required level in `<zqNoPermission :notice>`. Guests get `login` instead of the
 * notice.
 */
export function useLevelNotice(rules: () => readonly LevelRule[] | undefined, login: () => void) {
  const notice = shallowReactive({
    show: false,
    rule: undefined as LevelRule | undefined,

    open({ id: articleId, cid, type, lock, level_id }: SchoolItem) {
      const page = pages[Number(type)]
      if (Number(lock)) {
        if (!isLogin()) return login()
        notice.rule = rules()?.find(({ id }) => String(id) === String(level_id))
        notice.show = true
      } else if (page) jumpTo(withQuery(page, { articleId, cid }))
      else showToast('暂不支持此类型')
    },
  })
  return notice
}

export type LevelNotice = ReturnType<typeof useLevelNotice>
