import { shallowReactive } from 'vue'
import { showToast } from '@/common/feedback'
import { jumpTo, withQuery } from '@/common/navigation'
import { isLogin } from '@/common/session'

export interface SchoolItem {
  id: Amount
  cid: Amount
  /** 1 an article, 2 a video. */
  type: Amount
  /** 0: open to everybody; locks are drawn for 1. */
  lock: Amount
  /** The member level that a locked one is for. */
  level_id: Amount
  image: string
  title: string
  read: Amount
  release_time: Amount
  share: Amount
  praise: Amount
  /** 1: the user likes it. */
  is_praise: Amount
}

export interface LevelRule {
  id: Amount
  name: string
  /** How somebody gets there. */
  content: string
}

const pages: Record<number, string> = { 1: '/business/article/detail', 2: '/business/article/videoDetail' }

/** Opens what is in the school, or says in `<zqNoPermission :notice>` which level it takes; `login` sends guests there. */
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
