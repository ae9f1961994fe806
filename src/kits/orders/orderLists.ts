import { shallowReactive } from 'vue'
import { usePagedList, type PagedList, type PagedListOptions } from '@/kits/lists/pagedList'
import { onPageLoad, onPullDown } from '@/stack/page'

interface Settings<Tab, Row, Reply> extends Pick<PagedListOptions<Row, Reply>, 'rows'> {
  tabs: readonly Tab[]
  /** The tab that the page opens with. */
  first?: number
  /** Asks for one page of a tab's orders. */
  request: (page: number, tab: Tab) => ReturnType<PagedListOptions<Row, Reply>['request']>
  /** What names an order. */
  id: (row: Row) => unknown
}

/** What drawing them takes. */
export interface OrderLists<Row> {
  readonly tabs: readonly { name: string }[]
  readonly first: number
  readonly lists: readonly PagedList<Row>[]
  arrive: (index: number) => void
}

/**
 * Orders by their state: a list for each tab, read anew whenever the user arrives there or pulls it down. A page draws
 * `<OrderLists>`; it reloads `list`, the one that shows, where the question has changed.
 */
export function useOrderLists<Tab extends { name: string }, Row, Reply>(
  { tabs, first = 0, request, rows, id }: Settings<Tab, Row, Reply>,
) {
  const lists = tabs.map(tab => usePagedList<Row, Reply>({ request: page => request(page, tab), rows, id, wait: 500 }))

  const orders = shallowReactive({
    tabs,
    first,
    lists,
    current: first,
    get list(): PagedList<Row> {
      return lists[orders.current]!
    },
    arrive(index: number) {
      orders.current = index
      void orders.list.reload()
    },
    /** Shows what an order has become; null takes it out of its tab. */
    change(index: number, order: Row, now: Partial<Row> | null) {
      const isIt = (row: Row) => id(row) === id(order)
      if (now) lists[index]!.update(row => (isIt(row) ? { ...row, ...now } : row))
      else lists[index]!.remove(isIt)
    },
  })

  onPageLoad(() => void orders.list.reload())
  onPullDown(async () => {
    const { list } = orders
    await new Promise(resolve => setTimeout(resolve, 1000))
    await list.reload()
  })
  return orders
}
