import { get, openCall, pendingRequests, post, requestKey, type Call, type CallOptions } from './client'
import type { EndpointKey } from './endpoints'

/**
 * A read that shares one request with everybody who asks the same at the same time. Where a plain call takes
 * that request's place, it brings the answer for all of them.
 */
export function joined<Data = unknown>(
  method: 'get' | 'post', key: EndpointKey, fields: object = {}, options: CallOptions = {},
): Call<Data> {
  const id = requestKey(key, fields)
  const { call, resolve, end } = openCall<Data>()
  const follow = () => {
    const asked = (pendingRequests.get(id)?.call ?? (method === 'get' ? get : post)(key, fields, options)) as Call<Data>
    void asked.then(resolve)
    void asked.ended.then(how => (how === 'aborted' && pendingRequests.has(id) ? follow() : end(how)))
  }
  follow()
  return call
}
