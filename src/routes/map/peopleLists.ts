import { get, post, type EndpointKey } from '@/api'
import { shallowRef } from 'vue'
import { usePagedList } from '@/kits/lists/pagedList'
import type { Person } from './people'

interface People { list: Person[]; pages?: { total: Amount } }

/** A paged list of people, with their total count. */
export function usePeople(endpoint: EndpointKey, fields: object = {}) {
  const total = shallowRef<Amount>()
  const list = usePagedList<Person, { data: People }>({
    request: (page, quiet) => (endpoint.startsWith('get') ? get : post)<People>(endpoint, { page, pageSize: 10, ...fields }, quiet),
    rows({ data }) {
      total.value = data.pages?.total
      return data.list
    },
  })
  return { list, total }
}
