import { get, type EndpointKey } from '@/api'
import { usePagedList } from '@/kits/lists/pagedList'
import { onPageLoad } from '@/stack/page'

/** The records behind one of a scheme's totals, 20 per page. Rendered by `<RecordPage :list>`. */
export function useRecords<Row extends object>(endpoint: EndpointKey, fields?: object) {
  const records = usePagedList({
    request: (page, quiet) => get<{ list: Row[] }>(endpoint, { page, pageSize: 20, ...fields }, quiet),
    rows: ({ data }) => data.list,
    pageSize: 20,
    wait: 200,
  })
  onPageLoad(() => void records.reload())
  return records
}
