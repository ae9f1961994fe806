import { ref } from 'vue'
import { get, post, type EndpointKey } from '@/api'
import { reasonOf, showToast } from '@/common/feedback'
import { withQuery } from '@/common/navigation'
import { useWriteLock } from '@/common/writeLock'
import { useListPage } from '@/kits/lists/pagedList'
import type { Person } from './people'

/** What somebody says of a post. */
export interface PostComment extends Person {
  id: Id
  red_envelope_user_id: Id
  comment_time: string
  comment_content: string
}

/** The comment whose replies a page shows. Its author goes by `to_uid`: replies answer them unless they name somebody else. */
export type CommentThread = Pick<PostComment, 'red_envelope_user_id' | 'avatar' | 'comment_time' | 'comment_content'>
  & { to_rrid: Id; to_uid: Id; to_nickname: string }

export function threadPage({ id, uid, nickname, red_envelope_user_id, avatar, comment_time, comment_content }: PostComment): string {
  const data: CommentThread = {
    red_envelope_user_id, to_rrid: id, to_uid: uid, to_nickname: nickname, avatar, comment_time, comment_content,
  }
  return withQuery('/map/circle/comment', { data })
}

/** What is said under something, and the user's own words, called `field`. They stay where they are typed until they have arrived. */
export function useTalk<Row extends object>(
  listed: EndpointKey, place: object, field: keyof Row, add: (text: string) => [EndpointKey, object],
) {
  const text = ref('')
  const list = useListPage<Row>({
    request: (page, quiet) => get<{ list: Row[] }>(listed, { page, pageSize: 10, ...place }, quiet),
    rows: ({ data }) => data.list,
  })

  let said = ''
  /** How often the list had the same words before. */
  let before = 0
  const timesSaid = () => list.rows.filter(row => row[field] === said).length

  function arrived() {
    showToast('评论成功')
    if (text.value === said) text.value = ''
  }

  // Where an answer is lost, the list tells whether the words are there.
  const lock = useWriteLock(() => ({ ended: list.reload().then(() => {
    if (list.failed) return 'failed'
    if (timesSaid() > before) arrived()
    return 'reply'
  }) }))

  function send() {
    if (!text.value.trim()) return showToast('请输入评论内容')
    if (!lock.locked && !lock.unclear) {
      said = text.value
      before = timesSaid()
    }
    void lock.send(() => post<unknown>(...add(said)))?.then(reply => {
      if (reply.code !== 200) return showToast(typeof reply.data === 'string' && reply.data || reasonOf(reply))
      arrived()
      setTimeout(() => void list.reload(), 1000)
    })
  }

  return { text, list, lock, send }
}

/** The comments on a post. */
export const useComments = (id: Id) => useTalk<PostComment>(
  'getMa_CommentList', { red_envelope_user_id: id }, 'comment_content', comment_content => ['postMa_CommentAdd', { red_envelope_user_id: id, comment_content }])
