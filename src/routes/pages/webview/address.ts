import { webAddress } from '@/common/webAddress'
import type { PageQuery } from '@/stack/address'

/**
 * The URL named in the page's query. Links pass it encoded or raw. A raw URL's own parameters were parsed as the page's, so everything
 * after it is appended again.
 */
export function namedAddress(query: PageQuery): string | undefined {
  const [name = 'url'] = query.names
  const value = query.raw(name)
  const address = /^https?:/i.test(value) ? value : query.text(name)
  const rest = query.rest(name).slice(value.length + 1)
  if (!address) return undefined
  return webAddress(rest ? `${address}${address.includes('?') ? '&' : '?'}${rest}` : address)
}
