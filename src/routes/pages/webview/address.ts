import { webAddress } from '@/common/webAddress'
import type { PageQuery } from '@/stack/address'

/**
 * The web address that a page's query names. Links pass it encoded, or as it is: then its own query has been taken
 * for the page's, and what follows belongs to it.
 */
export function namedAddress(query: PageQuery): string | undefined {
  const [name = 'url'] = query.names
  const value = query.raw(name)
  const address = /^https?:/i.test(value) ? value : query.text(name)
  const rest = query.rest(name).slice(value.length + 1)
  if (!address) return undefined
  return webAddress(rest ? `${address}${address.includes('?') ? '&' : '?'}${rest}` : address)
}
