import { readSystem } from './system'

/** iOS allows plain http in web views only: its native HTTP client, which plugins and `fetch` use, refuses it. */
export const isRefusedNatively = (address: string) => __PHONE__ && readSystem().osName === 'ios' && /^http:/i.test(address)

/** The address under which a plugin can download a file. */
export const nativeAddress = (address: string) => (isRefusedNatively(address) ? address.replace(/^http:/i, 'https:') : address)

/**
 * `fetch` that can be called off. In a phone package the phone's own client stands in its place, and that one
 * doesn't hear the signal of a request with a body.
 */
export function sendRequest(address: string, request: RequestInit & { signal: AbortSignal }): Promise<Response> {
  const response = fetch(address, request)
  if (!__PHONE__) return response
  const { signal } = request
  return Promise.race([response, new Promise<never>((_, reject) => {
    signal.addEventListener('abort', () => reject(new DOMException('The request was aborted', 'AbortError')), { once: true })
  })])
}
