import { joined, type CallOptions, type EndpointKey } from '@/api'
import { usePagedList } from '@/kits/lists/pagedList'

/** Requests a page of the goods that the operator has assigned to an element, by the element's id. */
const requestPage = <Row>(key: EndpointKey, id: string | number, page: number, pageSize: number, options?: CallOptions) =>
  joined<{ list: Row[] }>('get', key, { id, page, pageSize }, options)

export const elementBatch = <Row>(key: EndpointKey, id: string | number) =>
  (options: CallOptions) => requestPage<Row>(key, id, 1, 20, options)

export function useElementList<Row extends { id: string | number }>(key: EndpointKey, id: string | number) {
  const list = usePagedList({
    request: (page, quiet) => requestPage<Row>(key, id, page, 10, quiet),
    rows: reply => reply.data.list,
    id: row => row.id,
    wait: 200,
  })
  void list.reload()
  return list
}
