import { callUnderWay, get, openCall, pendingRequests, post, requestKey, type Call, type CallOptions } from './client'
import type { EndpointKey } from './endpoints'

/**
 * A read that shares one request among all concurrent identical callers. If a plain call replaces that request, they all get the plain
 * call's response.
 */
export function joined<Data = unknown>(
  method: 'get' | 'post', key: EndpointKey, fields: object = {}, options: CallOptions = {},
): Call<Data> {
  const id = requestKey(key, fields)
  const { call, resolve, end } = openCall<Data>()
  const follow = () => {
    const asked = (callUnderWay(id) ?? (method === 'get' ? get : post)(key, fields, options)) as Call<Data>
    void asked.then(resolve)
    void asked.ended.then(how => (how === 'aborted' && pendingRequests.has(id) ? follow() : end(how)))
  }
  follow()
  return call
}
