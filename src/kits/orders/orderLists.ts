import { shallowReactive } from 'vue'
import type { CallOptions } from '@/api'
import { globalEvents, onGlobalEvent } from '@/common/events'
import { usePagedList, type PagedList, type PagedListOptions } from '@/kits/lists/pagedList'
import { usePage } from '@/stack/page'
import type { ShownOrders } from './orderSteps'

interface Settings<Tab, Row, Reply, Filters> extends Pick<PagedListOptions<Row, Reply, Filters>, 'id' | 'pageSize' | 'prepare' | 'wait' | 'filters'> {
  /** The states to filter by. Omit them for a single list. */
  tabs?: readonly Tab[]
  /** The initial tab. By default the address may name it, as in "?tab=1". */
  first?: number
  /** Keeps the current tab when the user leaves the lists and returns. */
  stays?: boolean
  /** Requests one page of a tab's orders. */
  request: (page: number, tab: Tab, quiet: CallOptions, filters: Filters) => ReturnType<PagedListOptions<Row, Reply>['request']>
  rows: (reply: Reply, tab: Tab) => readonly Row[] | null | undefined
  /** Whether a changed order still belongs in a tab. */
  belongs?: (row: Row, tab: Tab) => boolean
  /** Called before a newly selected tab is loaded; reset the previous tab's filters here. */
  onArrive?: () => void
}

/** The fields needed to render the lists. */
export interface OrderLists<Row> extends ShownOrders<Row> {
  readonly tabs: readonly { name: string }[]
  readonly first: number
  readonly lists: readonly PagedList<Row>[]
  /** The current tab. */
  readonly current: number
  id?: (row: Row) => unknown
  /** Resets the lists and loads the initial tab. */
  open: () => void
  arrive: (index: number) => void
  /** Reloads the current tab. */
  reload: () => Promise<void>
}

/**
 * Orders by state: one list per tab, reloaded whenever the tab is selected or pulled down. `<OrderLists>` renders them,
 * `<OwnAndTeamOrders>` two sets under one nav bar. The page calls `reload` when a filter changes.
 */
export function useOrderLists<Tab extends { name: string }, Row extends object, Reply, Filters = undefined>({
  tabs = [{ name: '全部' } as Tab], first: own, stays, request, rows, id, belongs = () => true, onArrive, ...paging
}: Settings<Tab, Row, Reply, Filters>) {
  const page = usePage()
  const named = Number(page.query.text('tab'))
  const first = own ?? (tabs[named] ? named : 0)
  const newLists = () => tabs.map(tab => usePagedList<Row, Reply, Filters>({
    wait: 500, ...paging, id, request: (page, quiet, filters) => request(page, tab, quiet, filters),
    rows: reply => (rows(reply, tab) || []).map(row => complete(row, tab)!),
  }))
  /** Leaves out a row that no longer belongs in the tab. */
  function complete(row: Row, tab: Tab): Row | undefined {
    const now = row && orders.complete ? orders.complete(row) : row
    return now === row || belongs(now, tab) ? now : undefined
  }

  const isSame = (order: Row) => (row: Row) => (id ? String(id(row)) === String(id(order)) : row === order)

  const orders = shallowReactive({
    tabs,
    first,
    id,
    lists: newLists(),
    current: first,
    complete: undefined as ShownOrders<Row>['complete'],
    /** The current tab's list. */
    get list(): PagedList<Row> {
      return orders.lists[orders.current]!
    },
    open() {
      if (stays) orders.first = orders.current
      orders.lists = newLists()
      orders.arrive(orders.first)
    },
    arrive(index: number) {
      orders.current = index
      onArrive?.()
      void orders.reload()
    },
    async reload(options?: { empty?: boolean }) {
      const { list } = orders
      // A filter that isn't reset on a tab change applies to every tab, so their rows are stale too.
      if (options?.empty && !onArrive) orders.lists.forEach(other => other !== list && other.clear())
      await list.reload({ again: !options?.empty && !onArrive, ...options })
    },
    async reread(order: Row) {
      const before = orders.latest(order)
      const now = await orders.list.search(isSame(order))
      if (now === undefined) return false
      if (orders.latest(order) !== before) return true // A change recorded in the meantime is newer than this response.
      if (now) orders.change(order, now)
      // It has left its tab. The others may still show it as it was.
      else orders.lists.forEach(list => list.remove(isSame(order)))
      return true
    },
    find: (name: unknown) => orders.lists.flatMap(({ rows: all }) => all).find(row => id && String(id(row)) === String(name)),
    latest: (order: Row) => orders.lists.flatMap(({ rows: all }) => all).find(isSame(order)),
    change(order: Row, now: Partial<Row> | null) {
      const isIt = isSame(order)
      orders.lists.forEach((list, index) => {
        const row = list.rows.find(isIt)
        if (!row) return
        const changed = now && { ...row, ...now }
        if (changed && belongs(changed, tabs[index]!)) list.update(each => (each === row ? changed : each))
        else list.remove(isIt)
      })
      // Notifies lists and order pages lower in the stack.
      if (id && page.shown) globalEvents.emit(now ? 'orderChanged' : 'orderDeleted', String(id(order)))
    },
  })
  onGlobalEvent('orderRead', ({ number, order: now }) => {
    const row = id && orders.find(number)
    // Another kind of record may have the same number under another name.
    if (row && String(id(now as Row)) === number) orders.change(row, now)
  })
  return orders
}
