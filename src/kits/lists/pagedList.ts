import { onScopeDispose, shallowReactive } from 'vue'
import type { CallEnd, CallOptions, ReplyEnvelope } from '@/api'
import { messageOf } from '@/api/message'
import { failureOf, showToast } from '@/common/feedback'
import { onReconnect } from '@/common/reconnect'
import { onPageLoad, onReachBottom } from '@/stack/page'

export type LoadStatus = 'loading' | 'loadmore' | 'nomore'

interface Needed<Answer> extends PromiseLike<Answer> {
  ended?: Promise<CallEnd>
}

/**
 * Waits for what a page can't be asked for without: a call, or anything else that may come to nothing. Without an
 * answer the page has failed, and if the list has been reloaded since, the rest of `prepare` is dropped.
 */
export type Need = <Answer>(needed: Needed<Answer>) => Promise<NonNullable<Answer>>

export interface PagedListOptions<Row, Reply> {
  /** Before each page: finds out what `request` needs and isn't known yet. False: there is nothing to list. */
  prepare?: (need: Need) => Promise<boolean | void>
  /**
   * Asks for one page, from 1 on; it is read anew each time, with the filters of that moment. The call gets `quiet` as its
   * options, since the list says itself what went wrong.
   */
  request: (page: number, quiet: CallOptions) => Needed<Reply> & { ended: Promise<CallEnd> }
  /** The rows of a reply; nothing counts as no rows. */
  rows: (reply: Reply) => readonly Row[] | null | undefined
  /** A shorter page is the last one. */
  pageSize?: number
  /** Where the length of a page doesn't tell. */
  isEnd?: (reply: Reply, rows: readonly Row[]) => boolean
  /**
   * The row's own id: a row that has moved on to the next page is then not shown twice. Leave it out unless no two rows can share
   * it. An order number in a list of commissions, or a date, would drop rows.
   */
  id?: (row: Row) => unknown
  /** Milliseconds between reaching the end and asking. */
  wait?: number
}

export interface PagedList<Row = unknown> {
  readonly rows: readonly Row[]
  readonly loadStatus: LoadStatus
  /** The last page asked for didn't arrive; `reason` is what the backend said to it, if anything. */
  readonly failed: boolean
  readonly reason: string
  /** It has failed because the backend refused, with or without a reason. */
  readonly refused?: boolean
  /** Starts again at the first page. The rows stay until its answer comes, unless they are to be emptied. */
  reload: (options?: { empty?: boolean }) => Promise<void>
  /** Forgets what was asked for before something else is; `reload` begins anew. */
  clear: () => void
  /**
   * The next page, when the reader nears the end. After a failure it waits for `retry`: what a list shows then changes
   * its length, which can look as if its end had been reached again, and again.
   */
  more: () => Promise<void>
  retry: () => Promise<void>
  /** Takes rows out after they were deleted or have left the filter. */
  remove: (gone: (row: Row) => boolean) => void
  /** Replaces rows in place. */
  update: (change: (row: Row) => Row) => void
}

/** What drawing a list takes; rows that don't page have no more. */
export type ShownList<Row = unknown> =
  Pick<PagedList<Row>, 'rows' | 'loadStatus'> & Partial<Pick<PagedList<Row>, 'failed' | 'reason' | 'more' | 'retry'>>

/** Some refusals reach their caller; they say nothing about the end of a list. */
const refused = (reply: unknown) => ((reply as { code?: number } | null)?.code ?? 200) !== 200

/** How some services tell an empty list. */
const isNothing = (reply: unknown) => (reply as { data?: unknown } | null)?.data === null

const unanswered = Symbol('unanswered')

/**
 * A list that pages. An answer to a question that is no longer asked is dropped, and the next page is always
 * the one after the last that arrived. What has failed is asked for again when the network is back. `<ListFoot>` draws
 * its waiting, its failures and its end.
 */
export function usePagedList<Row, Reply = { data: { list: Row[] } }>(
  options: PagedListOptions<Row, Reply>,
): PagedList<Row> {
  const { request, pageSize = 10, wait = 0, id } = options
  let arrived = 0
  let question = 0
  let asking = false
  let shortened = false

  /** After rows were taken out, the following ones have moved up on the backend: into pages that had arrived. */
  function nextPage() {
    if (shortened) arrived = Math.min(arrived, Math.floor(list.rows.length / pageSize))
    shortened = false
    return arrived + 1
  }

  async function loadPage(page: number): Promise<void> {
    const asked = ++question
    const need = async <Answer>(needed: Needed<Answer>) => {
      let answer: Answer | undefined
      const given = needed.then(value => void (answer = value))
      const how = await (needed.ended ?? given)
      await Promise.resolve() // Lets the reply go first.
      if (asked !== question) throw unanswered
      if (answer !== undefined && answer !== null && !refused(answer)) return answer
      const reply = (answer ?? undefined) as ReplyEnvelope | undefined
      list.refused = Boolean(reply)
      list.reason = reply ? messageOf(reply) : ''
      // Rows that stand hide the foot.
      if (page === 1 && list.rows.length && (answer || how === 'failed')) showToast(failureOf({ reply, how: 'failed' }))
      throw unanswered
    }
    asking = true
    list.loadStatus = 'loading'
    list.failed = list.refused = false
    list.reason = ''
    try {
      if (wait && page > 1) await new Promise(resolve => setTimeout(resolve, wait))
      const nothing = options.prepare && await options.prepare(need) === false
      if (asked !== question) return
      if (nothing) endEmpty()
      else take(page, await need(request(page, { warning: false })))
    } catch (error) {
      if (asked === question) {
        asking = false
        list.failed = true
        list.loadStatus = 'loadmore'
      }
      if (error !== unanswered) throw error
      return
    }
    asking = false
  }

  function endEmpty() {
    list.rows = []
    list.loadStatus = 'nomore'
  }

  function take(page: number, reply: Reply) {
    const rows = isNothing(reply) ? [] : options.rows(reply) ?? []
    const known = page === 1 ? [] : list.rows
    const shown = new Set(id && known.map(id).filter(Boolean).map(String))
    arrived = page
    list.rows = [...known, ...rows.filter(row => !shown.has(String(id?.(row))))]
    list.loadStatus = (options.isEnd && !isNothing(reply) ? options.isEnd(reply, rows) : rows.length < pageSize) ? 'nomore' : 'loadmore'
  }

  const list = shallowReactive({
    rows: [] as readonly Row[],
    loadStatus: 'loading' as LoadStatus,
    failed: false,
    reason: '',
    refused: false,
    reload({ empty = false } = {}) {
      if (empty) list.rows = []
      arrived = 0
      shortened = false
      return loadPage(1)
    },
    clear() {
      question++
      asking = false
      list.rows = []
      list.loadStatus = 'loading'
      list.failed = false
    },
    async more() {
      if (!asking && !list.failed && list.loadStatus === 'loadmore') await loadPage(nextPage())
    },
    async retry() {
      if (list.failed) await loadPage(nextPage())
    },
    remove(gone: (row: Row) => boolean) {
      const left = list.rows.filter(row => !gone(row))
      shortened ||= Boolean(id) && left.length < list.rows.length
      list.rows = left
    },
    update(change: (row: Row) => Row) {
      list.rows = list.rows.map(change)
    },
  })
  onReconnect(() => void list.retry())
  onScopeDispose(() => void question++, true)
  return list
}

/** The list that a page is about: it begins with the page, and goes on when its reader nears the end. */
export function useListPage<Row, Reply = { data: { list: Row[] } }>(options: PagedListOptions<Row, Reply>): PagedList<Row> {
  const list = usePagedList(options)
  onPageLoad(() => void list.reload())
  onReachBottom(list.more)
  return list
}
