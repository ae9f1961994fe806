/*
 * Sends signed requests to a running backend and keeps the session between them. The headers in
 * own go with each request: start stores the session id there, and login then adds the user's
 * number, so later calls are made as that user.
 */
import { createHash } from 'node:crypto'
import { endpointCatalogue, type EndpointKey } from '../src/api/endpoints'
import type { Backend } from '.'
import { testUser } from './seed/users'
import { seconds } from './times'

/** The response fields that the tests read. */
interface Data {
  sid: string
  errCode: string
  userInfo: { no: string; mobile: string }
  list: unknown[]
}

/** A minimal API client for backend tests. It is independent of the real client, so that a bug there can't mask one here. */
export function smallClient(backend: Backend) {
  const own: Record<string, string> = { 'u-pmid': '10001', 'u-ver': '1.0.6', 'u-ua': 'android.*MicroMessenger.*android' }
  const headers = (changes: Record<string, string>) => {
    const all: Record<string, string> = { ...own, 'u-t': String(seconds(Date.now())) }
    // The signed text joins names and values without separators, in this fixed order, and leaves
    // out absent headers. It starts with u-pmid10001.
    const text = ['u-pmid', 'u-sid', 'u-t', 'u-ua', 'u-uid', 'u-ver'].map(name => (all[name] ? name + all[name] : '')).join('')
    // The changes are applied after signing, so a test can send a header that doesn't match the
    // signature.
    return { ...all, 'u-sign': createHash('md5').update(text).digest('hex'), ...changes }
  }
  const send = async <Reply = Data>(key: EndpointKey, params?: object, changes: Record<string, string> = {}) => {
    // Even an empty params object makes it a POST; leaving it out makes it a GET.
    const init = params ? { method: 'POST', body: JSON.stringify(params) } : {}
    const reply = await fetch(backend.url + endpointCatalogue[key], { ...init, headers: headers(changes) })
    return (await reply.json()) as { code: number; msg: string; data: Reply }
  }
  return {
    own,
    send,
    headers,
    async start() {
      own['u-sid'] = (await send('getCo_Sid')).data.sid
    },
    async login() {
      // Uses this, so call login on the returned object rather than as a detached function.
      await this.start()
      const { data } = await send('postLo_Login', { type: 'password', mobile: testUser.mobile, password: testUser.password, invite_code: '' })
      own['u-uid'] = data.userInfo.no
    },
  }
}
