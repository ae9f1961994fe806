import { ref } from 'vue'
import { get, post, type EndpointKey } from '@/api'
import { reasonOf, showToast } from '@/common/feedback'
import { withQuery } from '@/common/navigation'
import { useWriteLock } from '@/common/writeLock'
import { useListPage } from '@/kits/lists/pagedList'
import type { Person } from './people'

/** A comment on a post. */
export interface PostComment extends Person {
  id: Id
  red_envelope_user_id: Id
  comment_time: string
  comment_content: string
}

/** The comment whose replies a page shows. `to_uid` is its author, the default recipient of replies. */
export type CommentThread = Pick<PostComment, 'red_envelope_user_id' | 'avatar' | 'comment_time' | 'comment_content'>
  & { to_rrid: Id; to_uid: Id; to_nickname: string }

export function threadPage({ id, uid, nickname, red_envelope_user_id, avatar, comment_time, comment_content }: PostComment): string {
  const data: CommentThread = {
    red_envelope_user_id, to_rrid: id, to_uid: uid, to_nickname: nickname, avatar, comment_time, comment_content,
  }
  return withQuery('/map/circle/comment', { data })
}

/**
 * A list of comments or replies, and the user's draft. `field` names a row's text field. The draft is cleared only once it has been posted.
 */
export function useTalk<Row extends Person & { id?: Id }>(
  listed: EndpointKey, place: object, field: keyof Row, add: (text: string) => [EndpointKey, object],
) {
  const text = ref('')
  const list = useListPage<Row>({
    request: (page, quiet) => get<{ list: Row[] }>(listed, { page, pageSize: 10, ...place }, quiet),
    rows: ({ data }) => data.list,
    id: ({ id }) => id,
  })

  let said = ''
  /** The rows that were there before sending: some may have the same text. */
  let before: readonly (Id | undefined)[] = []

  function arrived() {
    showToast('评论成功')
    if (text.value === said) text.value = ''
  }

  // If the response is lost, the reloaded list shows whether the comment was posted.
  const lock = useWriteLock(async () => {
    await list.reload()
    return list.failed ? undefined : list.rows.some(row => row[field] === said && !before.includes(row.id))
  }, arrived)

  function send() {
    if (!text.value.trim()) return showToast('请输入评论内容')
    void lock.send(() => {
      said = text.value
      before = list.rows.map(({ id }) => id)
      return post<unknown>(...add(said))
    }, text.value)?.then(reply => {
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
