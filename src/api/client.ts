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

/**
 * How a request ended: with a response of any code, without a readable response, or aborted: replaced by an identical newer request, or
 * dropped because its user has logged out or somebody has logged in.
 */
export type CallEnd = 'reply' | 'failed' | 'aborted'

/**
 * A backend call resolves with a usable response, or never: code after an `await` runs only when there is something to show. Clean-up that
 * must always run belongs on `ended`.
 */
export type Call<Data> = Promise<ReplyEnvelope<Data>> & {
  ended: Promise<CallEnd>
  /** The response's HTTP status, once it has arrived. The request client itself ignores it: backends send refusals with any status. */
  status?: number
  /** The identical request that this one was aborted for. */
  replacement?: Call<Data>
}

export interface CallOptions {
  /** False: the caller receives every response except 401 and 403, and reports errors itself. */
  warning?: boolean
  /**
   * What to do if the backend says that the session is over, in place of renewing it: nothing (false) for requests that renew a session, as
   * their refusal must not start another renewal.
   */
  recovers?: false | (() => void)
  /** Custom parser for the response, for files so large that parsing them here would block the screen. */
  read?: (response: Response) => Promise<unknown>
  /** Delivers the response even during a page transition: for responses that render little but that the next request depends on. */
  atOnce?: boolean
}

/** Where to go after the backend has ended a session. 1: reload the home page, 2: log in, 3: relaunch at the home page. */
export type RecoveryMode = 1 | 2 | 3

/** Side effects of responses, handled in `common/`. */
export const clientEvents = createEmitter<{
  /** A request has ended: hide the loading indicator. */
  ended: void
  message: { text: string; mask: boolean }
  /** The backend has rejected the session that the request was sent with, for `sender`. */
  sessionOver: { mode: RecoveryMode; sid?: string; sender?: unknown }
  blocked: string
}>()

type Fields = object
type Method = 'GET' | 'POST'

interface Waiting {
  call: Call<unknown>
  /** The session that it was sent with. */
  sid?: string
  abort: () => void
}

/** Requests in flight, by endpoint key and serialised fields. Uploads have a key of their own. */
export const pendingRequests = new Map<string | symbol, Waiting>()

/**
 * Aborts all requests, or those of one session, when its user changes: their responses are meant for the former user. A session that ends
 * drops none: what became of a request is known only from its own answer.
 */
export function dropRequests(session?: string): void {
  const dropped = [...pendingRequests].filter(([, { sid }]) => session === undefined || sid === session)
  dropped.forEach(([id]) => pendingRequests.delete(id))
  dropped.forEach(([, { abort }]) => abort())
}

/** The call in flight for a request, unless its session has ended: its answer then says nothing about the present user. */
export function callUnderWay(id: string): Call<unknown> | undefined {
  const { call, sid } = pendingRequests.get(id) ?? {}
  return sid === undefined || sid === storage.get('uSid') ? call : undefined
}

export const requestKey = (key: string, fields?: Fields) => `${key}?${fields ? JSON.stringify(fields) : ''}`

const timeout = 60_000

/** What a request is sent for: the page on top at that time, and whether the user has touched it by then. */
let sender: () => unknown = () => undefined
export const nameSender = (next: () => unknown) => void (sender = next)

/** Responses are held back during a page transition, so that rendering them can't make it stutter. */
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
  // The headers are in the order in which the backend signs them.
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

/** An unknown key is used as the URL. Typed callers can't pass one, but strings from outside might. */
const pathOf = (key: string) =>
  Object.hasOwn(endpointCatalogue, key) ? appConfig.host + endpointCatalogue[key as EndpointKey] : key

function send<Data>(method: Method, key: string, fields: Fields | undefined, options: CallOptions): Call<Data> {
  const id = requestKey(key, fields)
  const { call, resolve, end } = openCall<Data>()
  const replaced = pendingRequests.get(id)
  if (replaced) replaced.call.replacement = call
  replaced?.abort()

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

  const askedFor = sender()
  const clock = setTimeout(() => controller.abort(), timeout)
  const query = method === 'GET' && fields ? queryText(fields) : ''
  const address = pathOf(key) + (query && `${pathOf(key).includes('?') ? '&' : '?'}${query}`)

  void (async () => {
    let body: unknown
    try {
      const session = key === sidKey ? undefined : sessionUnderWay()
      if (session) await session
      if (controller.signal.aborted) throw new Error('Aborted') // The phone's native HTTP client would still send it.
      const headers = signedHeaders(method)
      waiting.sid = headers['u-sid']
      const sentAt = Date.now()
      const response = await sendRequest(address, {
        method, headers, signal: controller.signal, body: method === 'POST' ? JSON.stringify(fields) : undefined,
      })
      call.status = response.status
      noteTime(response.headers.get('date'), sentAt)
      body = await (options.read ?? readBody)(response)
      if (!options.atOnce) await quiet()
    } catch {
      body = failed
    }
    clearTimeout(clock)
    if (pendingRequests.get(id) !== waiting) return // Aborted.
    pendingRequests.delete(id)
    clientEvents.emit('ended')
    if (body === failed) {
      if (options.warning ?? true) clientEvents.emit('message', { text: '网络状态不好~', mask: false })
      end('failed')
      return
    }
    answer(key, body, options, { sid: waiting.sid, sender: askedFor }, resolve)
    // An overloaded gateway's error page doesn't say whether the backend has processed the request.
    end(typeof body === 'string' ? 'failed' : 'reply')
  })()
  return call
}

const failed = Symbol('no answer')

const sidKey: EndpointKey = 'getCo_Sid'

/**
 * While a session is being fetched, other requests wait for it. Sent without one they would be refused, and that refusal would redirect the
 * user away from the page that the renewal has just opened.
 */
function sessionUnderWay(): Promise<unknown> | undefined {
  if (storage.get('uSid')) return undefined
  // `ended` resolves just before the caller stores the session id, so wait one more task.
  return pendingRequests.get(requestKey(sidKey, {}))?.call.ended.then(() => new Promise(resolve => setTimeout(resolve)))
}

/** Creates a call that its creator resolves and ends, for operations that span several requests. */
export function openCall<Data>() {
  const { promise, resolve } = withResolvers<ReplyEnvelope<Data>>()
  const { promise: ended, resolve: end } = withResolvers<CallEnd>()
  return { call: Object.assign(promise, { ended }) as Call<Data>, resolve, end }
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

/** Handles a response by the code in its body. The HTTP status is ignored. */
function answer(
  key: string, body: unknown, { warning = true, recovers }: CallOptions, origin: { sid?: string; sender: unknown },
  resolve: (reply: never) => void,
) {
  // Backends also send codes as texts.
  const reply = typeof body === 'object' && body && 'code' in body ? { ...body, code: Number(body.code) || body.code } : body
  const { code, msg, data } = (typeof reply === 'object' && reply || {}) as Partial<ReplyEnvelope>
  const message = (text: string, mask = false) => clientEvents.emit('message', { text, mask })
  const endSession = (mode: RecoveryMode) => {
    if (recovers === undefined) clientEvents.emit('sessionOver', { mode, ...origin })
    else if (recovers) recovers()
  }

  if (code === 200) return resolve({ ...reply as object, data: withEmptyLists(key, data) } as never)
  if (code === 401) return void endSession(2)
  if (code === 403) return message('无权限访问或者操作')
  if (code === 500 && data) {
    resolve(reply as never)
    return actOn(data as Failure | string)
  }
  // A body that isn't a JSON envelope, such as a gateway's error page, is not passed to the caller.
  if (!warning) return typeof body === 'string' ? undefined : resolve(reply as never)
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

/** Extra handling by error code. With `always`, the message is shown even for calls with `warning: false`. */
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

/**
 * Uploads one file, without its metadata. Resolves with any readable response that the request client hasn't dealt with, as a call with
 * `warning: false` does.
 */
export function upload(
  filePath: string, name: string, type: string, form: Record<string, string> = {},
): Promise<UploadResult> & { ended: Promise<CallEnd> } {
  const { call, resolve, end } = openCall<UploadResult['data']>()
  const controller = new AbortController()
  const id = Symbol(name)
  const waiting: Waiting = {
    call: call as Call<unknown>,
    abort() {
      controller.abort()
      end('aborted')
    },
  }
  pendingRequests.set(id, waiting)
  const askedFor = sender()
  void (async () => {
    let timer: ReturnType<typeof setTimeout> | undefined
    try {
      const body = new FormData()
      for (const [field, value] of Object.entries(form)) body.append(field, value)
      const { withoutMetadata } = await import('./metadata')
      const file = await withoutMetadata(await (await fetch(filePath)).blob())
      body.append(name, file, fileName(type, file.type))
      await sessionUnderWay()
      if (controller.signal.aborted) return
      const headers = signedHeaders()
      waiting.sid = headers['u-sid']
      timer = setTimeout(() => controller.abort(), timeout)
      const response = await sendRequest(`${appConfig.host}/user/site/file?op=upload&type=${encodeURIComponent(type)}`, {
        method: 'POST', headers, body, signal: controller.signal,
      })
      const reply = await readBody(response)
      if (controller.signal.aborted) return
      answer('', reply, { warning: false }, { sid: waiting.sid, sender: askedFor }, resolve)
      end(typeof reply === 'string' ? 'failed' : 'reply')
    } catch {
      end('failed')
    } finally {
      clearTimeout(timer)
      pendingRequests.delete(id)
    }
  })()
  return call
}

/** Backends may check the extension. An iPhone's videos are of the type "video/quicktime". */
const fileName = (type: string, mime: string) =>
  `${type}.${mime.split('/')[1]?.replace('quicktime', 'mov') || (type === 'video' ? 'mp4' : 'png')}`
