import type { EndpointKey } from '@/api'
import { userInfo } from '@/common/session'
import { storage } from '@/phone/storage'

interface SentOrder {
  user?: string
  endpoint: EndpointKey
  at: number
}

const key = 'sentOrders'
const day = 86_400_000

const kept = () => (storage.get<SentOrder[]>(key) ?? []).filter(({ at }) => Date.now() - at < day)
const keep = (orders: SentOrder[]) => (orders.length ? storage.set(key, orders) : storage.remove(key))
const own = (endpoint: EndpointKey) => (order: SentOrder) => order.endpoint === endpoint && order.user === userInfo()?.no

/**
 * Orders that were sent and may exist or not: the reply can get lost, and with it the page that waits for it, or the whole
 * client. Whoever orders the same way within a day looks for them first.
 */
export const sentOrders = {
  /** Remembers one that is about to be sent. What is returned forgets it, once its fate is known. */
  add(endpoint: EndpointKey): () => void {
    const at = Date.now()
    keep([...kept(), { user: userInfo()?.no, endpoint, at }])
    return () => {
      const orders = kept()
      const sent = orders.find(order => order.at === at)
      keep(orders.filter(order => order !== sent))
    }
  },

  any: (endpoint: EndpointKey): boolean => kept().some(own(endpoint)),

  forget: (endpoint: EndpointKey): void => keep(kept().filter(order => !own(endpoint)(order))),
}
