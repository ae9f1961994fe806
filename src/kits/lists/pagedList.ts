import { onScopeDispose, shallowReactive } from 'vue'
import type { CallEnd, CallOptions, ReplyEnvelope } from '@/api'
import { isNothing } from '@/api/emptyLists'
import { messageOf } from '@/api/message'
import { failureOf, showToast } from '@/common/feedback'
import { onReconnect } from '@/common/reconnect'
import { isLogin } from '@/common/session'
import { onPageLoad, onPageShow, onReachBottom } from '@/stack/page'

export type LoadStatus = 'loading' | 'loadmore' | 'nomore'

interface Needed<Answer> extends PromiseLike<Answer> {
  ended?: Promise<CallEnd>
  /** An identical request, which has aborted this one. */
  replacement?: Needed<Answer>
}

/**
 * Awaits a prerequisite of a page request: a call, or any other promise that may yield nothing. Without a result the page fails. If the
 * list has been reloaded in the meantime, the rest of `prepare` is skipped.
 */
export type Need = <Answer>(needed: Needed<Answer>) => Promise<NonNullable<Answer>>

export interface PagedListOptions<Row, Reply, Filters = undefined> {
  /** Runs before each page to load whatever `request` still needs. Return false if there is nothing to list. */
  prepare?: (need: Need) => Promise<boolean | void>
  /**
   * Returns the filters that the user can change without reloading the list, such as the text in a search box. They are read by `reload`:
   * its later pages are requested with the same ones.
   */
  filters?: () => Filters
  /** Requests one page, counted from 1. Pass `quiet` as the call's options, because the list shows errors itself. */
  request: (page: number, quiet: CallOptions, filters: Filters) => Needed<Reply> & { ended: Promise<CallEnd> }
  /** Extracts the rows from a response; null, undefined or "" means no rows. */
  rows: (reply: Reply) => readonly Row[] | null | undefined
  /** A shorter page is the last one. */
  pageSize?: number
  /** Detects the last page if its length doesn't show that. */
  isEnd?: (reply: Reply, rows: readonly Row[]) => boolean
  /**
   * The row's unique id, so that a row that has moved to the next page isn't shown twice. Omit it if two rows can share the value: an order
   * number in a list of commissions, or a date, would drop rows.
   */
  id?: (row: Row) => unknown
  /** Leaves out rows that can't be shown. They still count towards the length of their page. */
  isReadable?: (row: Row) => boolean
  /** The delay in ms between reaching the end and requesting the next page. */
  wait?: number
}

export interface PagedList<Row = unknown> {
  readonly rows: readonly Row[]
  readonly loadStatus: LoadStatus
  /** The last page request failed; `reason` is the backend's message, if any. */
  readonly failed: boolean
  readonly reason: string
  /** The failure was a refusal by the backend, with or without a reason. */
  readonly refused?: boolean
  /**
   * Reloads from the first page. The old rows stay until the response arrives, unless `empty` is set. Pass `again` if the filters are still
   * the same: if it fails, the list stays as it was, and the user may scroll on.
   */
  reload: (options?: { empty?: boolean; again?: boolean }) => Promise<void>
  /**
   * Reads the first page again without showing it, for a list that was left open. If later pages are loaded, its rows are only updated
   * in place: the user keeps their position in the list. With `top` the list starts again if its first page has changed, so that new rows
   * show.
   */
  refresh: (options?: { top?: boolean }) => Promise<void>
  /**
   * Searches the backend's list for a row, page by page, without changing the rows on the screen. Null if the list lacks it, undefined if
   * that isn't known.
   */
  search: (wanted: (row: Row) => boolean) => Promise<Row | null | undefined>
  /** Drops the rows and any pending response; the list shows as loading until `reload` is called. */
  clear: () => void
  /**
   * Loads the next page when the user nears the end. After a failure it waits for `retry`: showing the failure changes the list's height,
   * which could trigger the end of the list again and again.
   */
  more: () => Promise<void>
  retry: () => Promise<void>
  /** Removes rows that were deleted or no longer match the filter. */
  remove: (gone: (row: Row) => boolean) => void
  /** Replaces rows in place. */
  update: (change: (row: Row) => Row) => void
}

/** The fields needed to render a list. An unpaged list has only `rows` and `loadStatus`. */
export type ShownList<Row = unknown> =
  Pick<PagedList<Row>, 'rows' | 'loadStatus'> & Partial<Pick<PagedList<Row>, 'failed' | 'reason' | 'more' | 'retry'>>

/** Some refusals are passed to the caller; they must not be taken for the end of the list. */
const refused = (reply: unknown) => ((reply as { code?: number } | null)?.code ?? 200) !== 200

const isEmpty = (reply: unknown) => isNothing((reply as { data?: unknown } | null)?.data)

const unanswered = Symbol('unanswered')

/**
 * A paged list. Responses to outdated requests are dropped, and the next page is always the one after the last that arrived. A failed
 * request is retried when the network is back. `<ListFoot>` renders the loading, error and end states.
 */
export function usePagedList<Row, Reply = { data: { list: Row[] } }, Filters = undefined>(
  options: PagedListOptions<Row, Reply, Filters>,
): PagedList<Row> {
  const { pageSize = 10, wait = 0, id, isReadable = () => true } = options
  let filters: Filters
  const request = (page: number) => options.request(page, { warning: false }, filters)
  let arrived = 0
  let firstPage = ''
  let question = 0
  let asking = false
  /** The last page request. Resolves in any case. */
  let loading: Promise<unknown> = Promise.resolve()
  let refreshes = 0
  let shortened = false
  /** The last reload has failed, and the list is as it was before. */
  let outdated = false
  /** The number of pages since the last one that had a new row. */
  let stale = 0
  /** How many of the first pages were loaded for a guest: a member may get other prices, commissions and locks. */
  let guestPages = 0

  /** After rows are removed, later rows move up on the backend into pages that were already loaded, so those are requested again. */
  function nextPage() {
    if (shortened) arrived = Math.min(arrived, Math.floor(list.rows.length / pageSize))
    shortened = false
    return arrived + 1
  }

  function loadPage(page: number): Promise<void> {
    const load = takePage(page)
    loading = load.catch(() => {})
    return load
  }

  async function takePage(page: number): Promise<void> {
    const asked = ++question
    const need = async <Answer>(needed: Needed<Answer>): Promise<NonNullable<Answer>> => {
      let answer: Answer | undefined
      const given = needed.then(value => void (answer = value))
      const how = await (needed.ended ?? given)
      await Promise.resolve() // Lets the response's callback run first.
      if (asked !== question) throw unanswered
      if (needed.replacement) return need(needed.replacement)
      if (answer !== undefined && answer !== null && !refused(answer)) return answer
      const reply = (answer ?? undefined) as ReplyEnvelope | undefined
      list.refused = Boolean(reply)
      list.reason = reply ? messageOf(reply) : ''
      // The existing rows push the footer's error out of view, so show a toast.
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
      else take(page, await need(request(page)))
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
    // Newer rows have moved known ones onto this page. The list is no longer than before, so scrolling wouldn't request the next one. The
    // limit is for backends that never send a last page.
    if (stale % 4) await list.more()
  }

  function endEmpty() {
    list.rows = []
    list.loadStatus = 'nomore'
  }

  const rowsOf = (reply: Reply) => (isEmpty(reply) ? [] : options.rows(reply) || [])

  function take(page: number, reply: Reply) {
    const rows = rowsOf(reply)
    const known = page === 1 ? [] : list.rows
    if (page === 1) {
      firstPage = JSON.stringify(rows)
      guestPages = 0
    }
    if (!isLogin() && guestPages === page - 1) guestPages = page
    const shown = new Set(id && known.map(id).filter(Boolean).map(String))
    const added = rows.filter(row => row && isReadable(row) && !shown.has(String(id?.(row))))
    arrived = page
    list.rows = [...known, ...added]
    stale = added.length ? 0 : stale + 1
    list.loadStatus = isLast(reply, rows) ? 'nomore' : 'loadmore'
  }

  const isLast = (reply: Reply, rows: readonly Row[]) =>
    (options.isEnd && !isEmpty(reply) ? options.isEnd(reply, rows) : rows.length < pageSize)

  /** Requests a page that isn't shown as loading; undefined if there is no response or a refusal. */
  async function read(page: number, call: Needed<Reply> = request(page)): Promise<Reply | undefined> {
    let reply: Reply | undefined
    void call.then(given => (reply = given))
    await call.ended
    await Promise.resolve() // Lets the response's callback run first.
    if (call.replacement) return read(page, call.replacement)
    return refused(reply) ? undefined : reply
  }

  /** Updates the rows that the response has, too. Those that are as before stay the same objects: new ones would be drawn anew. */
  function renew(reply: Reply) {
    const now = new Map(id && rowsOf(reply).filter(row => row && id(row) && isReadable(row)).map(row => [String(id(row)), row]))
    list.rows = list.rows.map(row => {
      const fresh = now.get(String(id?.(row)))
      return fresh && JSON.stringify(fresh) !== JSON.stringify(row) ? fresh : row
    })
  }

  /** After a login, reads a guest's pages again. The last one is first, since the user has scrolled there, and may scroll on meanwhile. */
  async function renewForMember() {
    if (arrived === 1) await list.refresh()
    for (let page = guestPages; id && page && page <= arrived; page--) {
      const reply = await read(page)
      if (!reply || page > Math.min(guestPages, arrived)) return
      renew(reply)
      guestPages = page - 1
    }
  }

  const list = shallowReactive({
    rows: [] as readonly Row[],
    loadStatus: 'loading' as LoadStatus,
    failed: false,
    reason: '',
    refused: false,
    async reload({ empty = false, again = false } = {}) {
      const before = again && arrived > 1 && { arrived, shortened, filters, loadStatus: list.loadStatus }
      if (empty) list.rows = []
      arrived = 0
      shortened = outdated = false
      filters = options.filters?.() as Filters
      const load = loadPage(1)
      const asked = question
      await load
      if (!before || !list.failed || asked !== question) return
      ;({ arrived, shortened, filters } = before)
      list.loadStatus = before.loadStatus === 'nomore' ? 'nomore' : 'loadmore'
      list.failed = false
      outdated = true
    },
    async refresh({ top = false } = {}) {
      const refresh = ++refreshes
      if (asking) await loading // Its response may be older than what has changed.
      if (refresh !== refreshes || asking || !arrived) return
      const asked = question
      const reply = await read(1)
      if (refresh !== refreshes || asked !== question || !reply) return
      if (top && JSON.stringify(rowsOf(reply)) === firstPage) return
      if (top || arrived === 1) {
        const before = list.rows
        take(1, reply)
        // Rows without an `id` would be drawn anew, which flickers.
        if (JSON.stringify(list.rows) === JSON.stringify(before)) list.rows = before
        return
      }
      renew(reply)
    },
    async search(wanted: (row: Row) => boolean) {
      // A limit, because some backends never send a last page.
      for (let page = 1; page <= 50; page++) {
        if (asking) await loading // An identical request would abort it.
        const reply = await read(page)
        if (!reply) return undefined
        const rows = rowsOf(reply)
        const found = rows.find(row => row && wanted(row))
        if (found || isLast(reply, rows)) return found ?? null
      }
    },
    clear() {
      question++
      arrived = 0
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
  onReconnect(anew => {
    void list.retry()
    if (guestPages && isLogin()) void renewForMember()
    else if (anew || outdated) void list.refresh()
  })
  onScopeDispose(() => {
    question++
    arrived = 0
  }, true)
  return list
}

/** A page's main list: it loads with the page, and loads more when the user nears the end. */
export function useListPage<Row, Reply = { data: { list: Row[] } }, Filters = undefined>(
  options: PagedListOptions<Row, Reply, Filters>,
): PagedList<Row> {
  const list = usePagedList(options)
  onPageLoad(() => void list.reload())
  onReachBottom(list.more)
  return list
}

/** Reads a list of records again each time the page shows again: there may be new ones, of what the user has done meanwhile. */
export function useNewRecords(list: () => Pick<PagedList, 'refresh'>): void {
  let opened = false
  onPageShow(() => {
    if (opened) void list().refresh({ top: true })
    opened = true
  })
}
