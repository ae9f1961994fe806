import { shallowReactive } from 'vue'
import type { CallOptions } from '@/api'
import { globalEvents } from '@/common/events'
import { usePagedList, type PagedList, type PagedListOptions } from '@/kits/lists/pagedList'
import { usePage } from '@/stack/page'
import type { ShownOrders } from './orderSteps'

interface Settings<Tab, Row, Reply> extends Pick<PagedListOptions<Row, Reply>, 'id' | 'pageSize' | 'prepare' | 'wait'> {
  /** The states that orders are looked up by. Without them they are one list. */
  tabs?: readonly Tab[]
  /** The tab that shows first. */
  first?: number
  /** Who leaves them and comes back finds the tab where they were. */
  stays?: boolean
  /** Asks for one page of a tab's orders. */
  request: (page: number, tab: Tab, quiet: CallOptions) => ReturnType<PagedListOptions<Row, Reply>['request']>
  rows: (reply: Reply, tab: Tab) => readonly Row[] | null | undefined
  /** Whether an order that has changed still stands in a tab. */
  belongs?: (row: Row, tab: Tab) => boolean
  /** Before a tab is read because the user has come to it: filters that they have left behind go here. */
  onArrive?: () => void
}

/** What drawing them takes. */
export interface OrderLists<Row> extends ShownOrders<Row> {
  readonly tabs: readonly { name: string }[]
  readonly first: number
  readonly lists: readonly PagedList<Row>[]
  /** The tab that shows. */
  readonly current: number
  id?: (row: Row) => unknown
  /** Starts afresh at the first tab. */
  open: () => void
  arrive: (index: number) => void
}

/**
 * Orders by their state: a list for each tab, read anew whenever the user arrives there or pulls it down. `<OrderLists>`
 * draws them, `<OwnAndTeamOrders>` two of them under one title. Where a filter has changed, the page calls `reload`.
 */
export function useOrderLists<Tab extends { name: string }, Row extends object, Reply>({
  tabs = [{ name: '全部' } as Tab], first = 0, stays, request, rows, id, belongs = () => true, onArrive, ...paging
}: Settings<Tab, Row, Reply>) {
  const page = usePage()
  const newLists = () => tabs.map(tab => usePagedList<Row, Reply>({
    wait: 500, ...paging, id, request: (page, quiet) => request(page, tab, quiet), rows: reply => rows(reply, tab),
  }))

  const orders = shallowReactive({
    tabs,
    first,
    id,
    lists: newLists(),
    current: first,
    /** The one that shows. */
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
      // A filter that stays holds for every tab.
      if (options?.empty && !onArrive) orders.lists.forEach(other => other !== list && other.clear())
      await list.reload(options)
      return !list.failed
    },
    find: (name: unknown) => orders.lists.flatMap(({ rows: all }) => all).find(row => id && String(id(row)) === String(name)),
    change(order: Row, now: Partial<Row> | null) {
      const isIt = (row: Row) => (id ? String(id(row)) === String(id(order)) : row === order)
      orders.lists.forEach((list, index) => {
        const row = list.rows.find(isIt)
        if (!row) return
        const changed = now && { ...row, ...now }
        if (changed && belongs(changed, tabs[index]!)) list.update(each => (each === row ? changed : each))
        else list.remove(isIt)
      })
      // Lists and order pages below this one learn of it.
      if (id && page.shown) globalEvents.emit(now ? 'orderChanged' : 'orderDeleted', String(id(order)))
    },
  })
  return orders
}
