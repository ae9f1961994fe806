import { md5 } from 'js-md5'
import { appConfig } from '@/config'
import { createEmitter } from '@/emitter'
import { sendRequest } from '@/phone/http'
import { storage } from '@/phone/storage'
import { packageVersion, readSystem, type SystemInfo } from '@/phone/system'
import { noteTime } from './clock'
import { withEmptyLists } from './emptyLists'
import { endpointCatalogue, type EndpointKey } from './endpoints'
import { messageOf } from './message'

export interface ReplyEnvelope<Data = unknown> {
  code: number
  msg: string
  data: Data
}

export interface UploadResult extends ReplyEnvelope<{ url: string; cover?: string } | null> {}

/** How a request came to its end: an answer of any kind, none that can be read, or replaced by an identical newer one. */
export type CallEnd = 'reply' | 'failed' | 'aborted'

/**
 * A call to the backend resolves with a reply to work with, or never: what follows an `await` runs only when
 * there is something to show. What must happen however the call goes hangs on `ended`.
 */
export type Call<Data> = Promise<ReplyEnvelope<Data>> & { ended: Promise<CallEnd> }

export interface CallOptions {
  /** Off: the caller receives every answer but 401 and 403 and says itself what went wrong. */
  warning?: boolean
  /** Off for the requests that renew a session: their refusal must not start another renewal. */
  recovers?: boolean
  /** Reads the answer instead of the client, for files that would hold up the screen. */
  read?: (response: Response) => Promise<unknown>
  /** Doesn't wait for a sliding page: little is drawn of the answer, but the next question hangs on it. */
  atOnce?: boolean
}

/** Codes with which the backend ends a session. 1: reload home, 2: log in, 3: start again at home. */
export type RecoveryMode = 1 | 2 | 3

/** What a reply calls for beyond its caller; `common/` acts on it. */
export const clientEvents = createEmitter<{
  /** A request has ended: the loading sign goes. */
  ended: void
  message: { text: string; mask: boolean }
  /** The backend no longer takes the session that the request was sent with. */
  sessionOver: { mode: RecoveryMode; sid?: string }
  blocked: string
}>()

type Fields = object
type Method = 'GET' | 'POST'

interface Waiting {
  call: Call<unknown>
  abort: () => void
}

/** The requests under way, by endpoint key and parameter text. */
export const pendingRequests = new Map<string, Waiting>()

export const requestKey = (key: string, fields?: Fields) => `${key}?${fields ? JSON.stringify(fields) : ''}`

const timeout = 60_000

/** Replies wait while a page slides, so that drawing them can't make it stumble. */
let quiet: () => Promise<void> = async () => {}
export const deliverWhen = (moment: () => Promise<void>) => void (quiet = moment)

function signedHeaders(method?: Method): Record<string, string> {
  const device = storage.get<SystemInfo>('dispose') ?? readSystem()
  const offset = Number(storage.get('calibrationTimeDifference')) || 0
  const headers: Record<string, string> = {
    'u-pmid': appConfig.pmid,
    'u-sid': storage.get<string>('uSid') ?? '',
    'u-t': String(Math.floor(Date.now() / 1000) - offset),
    'u-ua': device.osName === 'ios' ? 'ios.*MicroMessenger.*ios' : 'android.*MicroMessenger.*android',
    'u-uid': String(storage.get<{ no?: string | number }>('userInfo')?.no ?? ''),
    'u-ver': packageVersion(),
  }
  for (const [name, value] of Object.entries(headers)) if (!value) delete headers[name]
  // The fields stand in the order in which the backend signs them.
  headers['u-sign'] = md5(Object.entries(headers).flat().join(''))
  headers['u-dev'] = device.ua ?? ''
  headers.platform = appConfig.platform
  if (method) headers['Content-type'] = method === 'POST' ? 'application/json' : 'application/x-www-form-urlencoded'
  return headers
}

const queryText = (fields: Fields) => Object.entries(fields)
  .filter(([, value]) => value !== undefined)
  .map(([name, value]) =>
    `${encodeURIComponent(name)}=${encodeURIComponent(typeof value === 'object' ? JSON.stringify(value) : String(value))}`)
  .join('&')

/** An unknown key is its own address; the typed callers can't get there, texts from outside might. */
const pathOf = (key: string) =>
  Object.hasOwn(endpointCatalogue, key) ? appConfig.host + endpointCatalogue[key as EndpointKey] : key

function send<Data>(method: Method, key: string, fields: Fields | undefined, options: CallOptions): Call<Data> {
  const id = requestKey(key, fields)
  pendingRequests.get(id)?.abort()

  const { call, resolve, end } = openCall<Data>()
  const controller = new AbortController()
  const waiting: Waiting = {
    call: call as Call<unknown>,
    abort() {
      clearTimeout(clock)
      controller.abort()
      end('aborted')
      clientEvents.emit('ended')
    },
  }
  pendingRequests.set(id, waiting)

  const clock = setTimeout(() => controller.abort(), timeout)
  const query = method === 'GET' && fields ? queryText(fields) : ''
  const address = pathOf(key) + (query && `${pathOf(key).includes('?') ? '&' : '?'}${query}`)

  void (async () => {
    let body: unknown
    let headers: Record<string, string> = {}
    try {
      const session = key === sidKey ? undefined : sessionUnderWay()
      if (session) await session
      headers = signedHeaders(method)
      const sentAt = Date.now()
      const response = await sendRequest(address, {
        method, headers, signal: controller.signal, body: method === 'POST' ? JSON.stringify(fields) : undefined,
      })
      noteTime(response.headers.get('date'), sentAt)
      body = await (options.read ?? readBody)(response)
      if (!options.atOnce) await quiet()
    } catch {
      body = failed
    }
    clearTimeout(clock)
    if (pendingRequests.get(id) !== waiting) return // A newer identical request has taken its place.
    pendingRequests.delete(id)
    clientEvents.emit('ended')
    if (body === failed) {
      if (options.warning ?? true) clientEvents.emit('message', { text: '网络状态不好~', mask: false })
      end('failed')
      return
    }
    answer(key, body, options, headers['u-sid'], resolve)
    // The page of an overtaxed gateway says nothing about what the backend behind it has done.
    end(typeof body === 'string' ? 'failed' : 'reply')
  })()
  return call
}

const failed = Symbol('no answer')

const sidKey: EndpointKey = 'getCo_Sid'

/**
 * While a session is being fetched, other requests wait for it: sent without one they would be refused, and that
 * refusal would throw the user out of the page where the new session has just brought them.
 */
function sessionUnderWay(): Promise<unknown> | undefined {
  if (storage.get('uSid')) return undefined
  // The end of the call comes just before whoever asked for the session has stored it.
  return pendingRequests.get(requestKey(sidKey, {}))?.call.ended.then(() => new Promise(resolve => setTimeout(resolve)))
}

/** A call that ends when its maker says so, for what is more than one request. */
export function openCall<Data>() {
  const { promise, resolve } = withResolvers<ReplyEnvelope<Data>>()
  const { promise: ended, resolve: end } = withResolvers<CallEnd>()
  return { call: Object.assign(promise, { ended }), resolve, end }
}

function withResolvers<T>() {
  let resolve!: (value: T) => void
  const promise = new Promise<T>(done => (resolve = done))
  return { promise, resolve }
}

async function readBody(response: Response): Promise<unknown> {
  const text = await response.text()
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

interface Failure { errCode?: string; errMsg?: string }

/** Decides by the body's code alone; the status line is never looked at. */
function answer(
  key: string, body: unknown, { warning = true, recovers = true }: CallOptions, sid: string | undefined,
  resolve: (reply: never) => void,
) {
  const { code, msg, data } = (typeof body === 'object' && body || {}) as Partial<ReplyEnvelope>
  const message = (text: string, mask = false) => clientEvents.emit('message', { text, mask })
  const endSession = (mode: RecoveryMode) => recovers && clientEvents.emit('sessionOver', { mode, sid })

  if (Number(code) === 200) return resolve({ ...body as object, code: 200, data: withEmptyLists(key, data) } as never)
  if (code === 401) return void endSession(2)
  if (code === 403) return message('无权限访问或者操作')
  if (code === 500 && data) {
    resolve(body as never)
    return actOn(data as Failure | string)
  }
  // What isn't even an envelope, such as a gateway's page, is nothing to work with.
  if (!warning) return typeof body === 'string' ? undefined : resolve(body as never)
  message(messageOf({ msg, data }) || '接口出现异常')

  function actOn(failure: Failure | string) {
    const { errCode, errMsg } = typeof failure === 'object' ? failure : {}
    const text = messageOf({ msg: errMsg, data }) || messageOf({ msg }) || '接口出现异常'
    const { always, then } = failureSteps[errCode ?? ''] ?? {}
    if (always || warning) message(text, true)
    then?.(endSession, text)
  }
}

type EndSession = (mode: RecoveryMode) => void

/** What error codes call for beyond their text; some of the texts show even to callers who want silence. */
const failureSteps: Record<string, { always?: boolean; then: (endSession: EndSession, text: string) => void }> = {
  CR100001: { always: true, then: endSession => setTimeout(endSession, 500, 3) },
  CR100010: { always: true, then: endSession => setTimeout(endSession, 500, 3) },
  CR100011: { then: endSession => setTimeout(endSession, 1500, 1) },
  CR500002: { then: endSession => setTimeout(endSession, 1500, 1) },
  CR100013: { always: true, then: endSession => endSession(2) },
  CR100014: { always: true, then: (_, text) => setTimeout(() => clientEvents.emit('blocked', text), 1000) },
}

export function get<Data = unknown>(key: EndpointKey, fields: Fields = {}, options: CallOptions = {}): Call<Data> {
  return send('GET', key, fields, options)
}

export function post<Data = unknown>(key: EndpointKey, fields?: Fields, options: CallOptions = {}): Call<Data> {
  return send('POST', key, fields, options)
}

/** Sends one file. It resolves with whatever the backend answers, and never when there is no readable answer. */
export function upload(
  filePath: string, name: string, type: string, form: Record<string, string> = {},
): Promise<UploadResult> & { ended: Promise<CallEnd> } {
  const { call, resolve, end } = openCall<UploadResult['data']>()
  void (async () => {
    let timer: ReturnType<typeof setTimeout> | undefined
    try {
      const body = new FormData()
      for (const [field, value] of Object.entries(form)) body.append(field, value)
      const file = await (await fetch(filePath)).blob()
      body.append(name, file, file instanceof File ? file.name : fileName(type, file.type))
      const controller = new AbortController()
      timer = setTimeout(() => controller.abort(), timeout)
      const response = await sendRequest(`${appConfig.host}/user/site/file?op=upload&type=${encodeURIComponent(type)}`, {
        method: 'POST', headers: signedHeaders(), body, signal: controller.signal,
      })
      resolve(await response.json() as UploadResult)
      end('reply')
    } catch {
      end('failed')
    } finally {
      clearTimeout(timer)
    }
  })()
  return call
}

const fileName = (type: string, mime: string) => `${type}.${mime.split('/')[1] || (type === 'video' ? 'mp4' : 'png')}`
