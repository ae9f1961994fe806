import { storage } from '@/phone/storage'
import { get, requestKey, type Call } from './client'
import type { EndpointKey } from './endpoints'

const asked = new Map<string, { call: Call<unknown>; sid: string | null }>()
const lifetime = 10_000

/** Asks what the next page will ask first. The answer waits for `takeAhead`: once, in this session, and not for long. */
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

/** What has been asked ahead, if it still holds. */
export function takeAhead<Data>(key: EndpointKey, fields: object): Call<Data> | undefined {
  const id = requestKey(key, fields)
  const entry = asked.get(id)
  asked.delete(id)
  return entry?.sid === storage.get<string>('uSid') ? entry?.call as Call<Data> | undefined : undefined
}
