import { storage } from '@/phone/storage'
import { get, requestKey, type Call } from './client'
import type { EndpointKey } from './endpoints'

const asked = new Map<string, { call: Call<unknown>; sid: string | null }>()
const lifetime = 10_000

/** Prefetches the next page's first request. `takeAhead` can use the response once, in the same session, within `lifetime`. */
export function askAhead<Data>(key: EndpointKey, fields: object): Call<Data> {
  const id = requestKey(key, fields)
  const call = get<Data>(key, fields, { warning: false })
  const entry = { call: call as Call<unknown>, sid: storage.get<string>('uSid') }
  const forget = () => asked.get(id) === entry && asked.delete(id)
  asked.set(id, entry)
  void call.ended.then(how => how === 'reply' || forget())
  setTimeout(forget, lifetime)
  return call
}

/** Removes and returns the prefetched call, if it is still valid. */
export function takeAhead<Data>(key: EndpointKey, fields: object): Call<Data> | undefined {
  const id = requestKey(key, fields)
  const entry = asked.get(id)
  asked.delete(id)
  return entry?.sid === storage.get<string>('uSid') ? entry?.call as Call<Data> | undefined : undefined
}
