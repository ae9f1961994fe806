import { readSystem } from './system'

/** iOS allows plain http in web views only: its native HTTP client, which plugins and `fetch` use, refuses it. */
export const isRefusedNatively = (address: string) => __PHONE__ && readSystem().osName === 'ios' && /^http:/i.test(address)

/** The URL that a plugin can download: http becomes https on iOS. */
export const nativeAddress = (address: string) => (isRefusedNatively(address) ? address.replace(/^http:/i, 'https:') : address)

/**
 * An abortable `fetch`. In a phone package the native HTTP client replaces `fetch`, and it ignores the abort signal of a request with a
 * body.
 */
export function sendRequest(address: string, request: RequestInit & { signal: AbortSignal }): Promise<Response> {
  const response = fetch(address, request)
  if (!__PHONE__) return response
  const { signal } = request
  return Promise.race([response, new Promise<never>((_, reject) => {
    signal.addEventListener('abort', () => reject(new DOMException('The request was aborted', 'AbortError')), { once: true })
  })])
}
