import { post } from '@/api'
import { makeTel } from '@/common/dial'
import { globalEvents } from '@/common/events'
import { showToast } from '@/common/feedback'
import { withQuery } from '@/common/navigation'
import { useWriteLock } from '@/common/writeLock'

/** A user of the map. Which fields are present depends on the page. */
export interface Person {
  uid: Id
  avatar?: string
  nickname: string
  signature?: string
  mobile?: string
  wechat?: string
  /** 0: the user doesn't follow them. */
  care_flag?: Code
  /** When they opened, shared or viewed the post. */
  receive_at?: string
}

export const personPage = (uid: Id) => withQuery('/map/user/index', { uid })

export const isFollowed = ({ care_flag }: Pick<Person, 'care_flag'>) => Number(care_flag) !== 0

/** Follows and unfollows people, and notifies every page that shows them. */
export function useFollowing(followed = '已关注') {
  const lock = useWriteLock()

  const set = ({ uid }: Pick<Person, 'uid'>, care_flag: 0 | 1) =>
    void lock.send(() => post(care_flag ? 'postMa_CareSave' : 'postMa_CareCancel', { to_uid: uid }))?.then(({ code }) => {
      if (code !== 200) return
      showToast(care_flag ? followed : '已取消关注')
      globalEvents.emit('mapFollowed', { uid, care_flag })
    })

  return { follow: (person: Pick<Person, 'uid'>) => set(person, 1), toggle: (person: Person) => set(person, isFollowed(person) ? 0 : 1) }
}

export const call = (number: string | undefined, none = '暂无电话') => void (number ? makeTel(number) : showToast(none))
