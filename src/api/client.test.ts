// @vitest-environment happy-dom
import { md5 } from 'js-md5'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { storage } from '@/phone/storage'
import { get, joined, post, upload } from '.'
import { clientEvents, dropRequests, type ReplyEnvelope } from './client'
import { sessionEvents } from './session'

interface Sent {
  path: string
  init: RequestInit & { headers: Record<string, string> }
  answer: (body: unknown) => Promise<void>
  fail: () => Promise<void>
}

/** The requests sent so far. The test decides when each gets its response. */
let sent: Sent[]
const messages: string[] = []
const renewals: number[] = []
clientEvents.on('message', ({ text, mask }) => messages.push(mask ? `${text} (masked)` : text))
sessionEvents.on('renewed', ({ mode }) => renewals.push(mode))

const settled = () => new Promise<void>(resolve => setTimeout(resolve))
const last = () => sent.at(-1)!

beforeEach(() => {
  localStorage.clear()
  storage.set('dispose', { osName: 'android', ua: 'test' })
  sent = []
  messages.length = renewals.length = 0
  vi.stubGlobal('fetch', (address: string, init: Sent['init']) => {
    if (address.startsWith('blob:')) return Promise.resolve(new Response('picture'))
    return new Promise<Response>((resolve, reject) => {
      init?.signal?.addEventListener('abort', () => reject(new Error('aborted')))
      sent.push({
        path: address.replace(/^https?:\/\/[^/]+/, ''),
        init,
        answer: body => (resolve(new Response(typeof body === 'string' ? body : JSON.stringify(body))), settled()),
        fail: () => (reject(new TypeError('no network')), settled()),
      })
    })
  })
})
afterEach(() => vi.useRealTimers())

it('signs the fields that have a value, in their fixed order', () => {
  storage.set('uSid', 's1')
  storage.set('userInfo', { no: 'u1' })
  void get('getMpTemplate', { page_type: 16, template_id: '' })
  const { path, init: { headers } } = last()
  expect(path).toBe('/platform/design/mp-template?page_type=16&template_id=')
  expect(headers).toMatchObject({ 'u-sid': 's1', 'u-uid': 'u1', 'platform': 'App', 'u-dev': 'test' })
  expect(headers['u-sign']).toBe(md5(['u-pmid', 'u-sid', 'u-t', 'u-ua', 'u-uid', 'u-ver']
    .map(name => name + headers[name]).join('')))

  localStorage.clear()
  void post('postSh_placeOrder', { a: 1 })
  expect(Object.keys(last().init.headers)).not.toContain('u-sid')
  expect(last().init.body).toBe('{"a":1}')
})

describe('a response', () => {
  const refusal = { code: 500, msg: '', data: { errCode: 'X', errMsg: '库存不足' } }
  const cases: [name: string, body: unknown, warning: boolean, reply: unknown, message: string[]][] = [
    ['success, the code as text', { code: '200', data: 1 }, true, { code: 200, data: 1 }, []],
    ['403, as text', { code: '403' }, false, undefined, ['无权限访问或者操作']],
    ['a failure with details', refusal, true, refusal, ['库存不足 (masked)']],
    ['a failure with details, silent, the code as text', { ...refusal, code: '500' }, false, refusal, []],
    ['a failure without details', { code: 500 }, true, undefined, ['接口出现异常']],
    ['another code', { code: 7, msg: '已下架' }, true, undefined, ['已下架']],
    ['another code, silent', { code: 7, msg: '已下架' }, false, { code: 7, msg: '已下架' }, []],
    ['no JSON', '<html>', true, undefined, ['接口出现异常']],
    ['no JSON, silent', '<html>', false, undefined, []],
    ['a static file', [{ code: '11' }], false, [{ code: '11' }], []],
  ]
  it.each(cases)('%s', async (_, body, warning, reply, message) => {
    let received: unknown
    const call = get('getMpTemplate', {}, { warning })
    void call.then(answer => (received = answer))
    await last().answer(body)
    expect(await call.ended).toBe(typeof body === 'string' ? 'failed' : 'reply')
    expect(received).toEqual(reply)
    expect(messages).toEqual(message)
  })

  it('that is lost shows the network toast, except for calls with warnings off', async () => {
    const calls = [get('getMpTabBar'), get('getMpTemplate', {}, { warning: false })]
    for (const request of sent) await request.fail()
    expect(await Promise.all(calls.map(call => call.ended))).toEqual(['failed', 'failed'])
    expect(messages).toEqual(['网络状态不好~'])
  })
})

it('times out after a minute and shows the network toast', async () => {
  vi.useFakeTimers()
  const call = get('getMpTemplate')
  await vi.advanceTimersByTimeAsync(59_000)
  expect(messages).toEqual([])
  await vi.advanceTimersByTimeAsync(1000)
  expect([await call.ended, messages]).toEqual(['failed', ['网络状态不好~']])
})

it('resolves only the last of identical plain calls, and all joined calls', async () => {
  const heard: string[] = []
  const hear = (name: string, call: Promise<ReplyEnvelope>) => void call.then(() => heard.push(name))
  hear('joined', joined('get', 'getMpTabBar'))
  hear('joined too', joined('get', 'getMpTabBar'))
  expect(sent).toHaveLength(1)
  const first = get('getMpTabBar')
  hear('first', first)
  hear('last', get('getMpTabBar', {}))
  hear('other', get('getMpTabBar', { device_type: 4 }))
  expect(await first.ended).toBe('aborted')
  await settled()
  await sent[2]!.answer({ code: 200 })
  await sent[3]!.answer({ code: 200 })
  expect(heard.sort()).toEqual(['joined', 'joined too', 'last', 'other'])
  expect(messages).toEqual([])
})

describe('a session that the backend rejects', () => {
  beforeEach(() => {
    storage.set('uSid', 'old')
    storage.set('userInfo', { no: 'u1' })
  })

  it('is renewed once, however many responses reject it, and late rejections are ignored', async () => {
    void get('getMpTemplate')
    void get('getMpTabBar')
    void get('getNoticeData')
    await sent[0]!.answer({ code: 401 })
    await sent[1]!.answer({ code: 401 })
    expect(sent.filter(request => request.path === '/api/sid')).toHaveLength(1)
    expect([storage.get('uSid'), storage.get('userInfo'), renewals]).toEqual([null, null, []])
    await last().answer({ code: 200, data: { sid: 'new' } })
    expect([storage.get('uSid'), renewals]).toEqual(['new', [2]])
    await sent[2]!.answer({ code: 401 })
    expect([storage.get('uSid'), renewals]).toEqual(['new', [2]])
  })

  it('makes new requests wait for the new session', async () => {
    void get('getMpTemplate')
    await last().answer({ code: 401 })
    void post('postSh_placeOrder', { a: 1 })
    expect(last().path).toBe('/api/sid')
    await last().answer({ code: 200, data: { sid: 'new' } })
    await expect.poll(() => last().init.headers['u-sid']).toBe('new')
    expect(last().init.body).toBe('{"a":1}')
  })

  it('leaves each request its own answer, but the next user gets none of them', async () => {
    const order = post('postSh_placeOrder', { a: 1 })
    const late = [joined('get', 'getMpTabBar'), upload('blob:a', 'file', 'image')]
    const heard = vi.fn()
    for (const call of late) void call.then(heard)
    await expect.poll(() => sent).toHaveLength(3)
    void get('getMpTemplate')
    await last().answer({ code: 401 })
    await last().answer({ code: 200, data: { sid: 'new' } })
    await sent[0]!.answer({ code: 200, data: 'placed' })
    expect((await order).data).toBe('placed')

    void joined('get', 'getMpTabBar')
    expect(sent).toHaveLength(6)
    dropRequests()
    await settled()
    expect(await Promise.all(late.map(call => call.ended))).toEqual(['aborted', 'aborted'])
    expect(heard).not.toHaveBeenCalled()
  })

  it('by an upload is renewed as well', async () => {
    const call = upload('blob:a', 'file', 'image')
    await expect.poll(() => sent).toHaveLength(1)
    await last().answer({ code: 401 })
    expect(last().path).toBe('/api/sid')
    await last().answer({ code: 200, data: { sid: 'new' } })
    expect([await call.ended, renewals]).toEqual(['reply', [2]])
  })

  it('is renewed although the first new one is lost', async () => {
    void get('getMpTemplate')
    await last().answer({ code: 401 })
    vi.useFakeTimers()
    void last().fail()
    await vi.advanceTimersByTimeAsync(3000)
    void last().answer({ code: 200, data: { sid: 'new' } })
    await vi.advanceTimersByTimeAsync(0)
    expect([storage.get('uSid'), renewals]).toEqual(['new', [2]])
  })

  it('is not renewed again when the renewal itself is refused, but with the next request, and leads where it would have', async () => {
    void get('getMpTemplate')
    await last().answer({ code: 401 })
    await last().answer({ code: 401 })
    expect([sent.length, renewals]).toEqual([2, []])
    void get('getMpTemplate')
    await last().answer({ code: 500, data: { errCode: 'CR100001', errMsg: '过期' } })
    await expect.poll(() => last().path).toBe('/api/sid')
    await last().answer({ code: 200, data: { sid: 'new' } })
    expect(renewals).toEqual([2])
  })

  it.each([
    ['CR100001', 500, 3, ['过期 (masked)']],
    ['CR100011', 1500, 1, []],
    ['CR100013', 0, 2, ['过期 (masked)']],
  ])('%s waits %i ms and leads to mode %i', async (errCode, wait, mode, message) => {
    void get('getMpTemplate', {}, { warning: false })
    await last().answer({ code: 500, data: { errCode, errMsg: '过期' } })
    expect(messages).toEqual(message)
    if (wait) {
      expect(sent).toHaveLength(1)
      await new Promise(resolve => setTimeout(resolve, wait + 20))
    }
    await last().answer({ code: 200, data: { sid: 'new' } })
    expect(renewals).toEqual([mode])
  })
})

it('resolves an upload with any readable response, and ends it as failed otherwise', async () => {
  const refused = upload('blob:a', 'file', 'image')
  await expect.poll(() => sent).toHaveLength(1)
  await last().answer({ code: 500, msg: '太大' })
  expect(last().path).toBe('/user/site/file?op=upload&type=image')
  expect((await refused).msg).toBe('太大')
  const lost = upload('blob:a', 'file', 'video')
  await expect.poll(() => sent).toHaveLength(2)
  await last().answer('<html>')
  expect([await lost.ended, messages]).toEqual(['failed', []])
})
