import { createHash } from 'node:crypto'
import type { IncomingHttpHeaders, IncomingMessage, ServerResponse } from 'node:http'
import { setTimeout as sleep } from 'node:timers/promises'
import type { EndpointKey } from '../../src/api/endpoints'
import type { Backend } from '..'
import { userByNo } from '../books'
import { Done, Raw, Refusal, blame, refuse, refuseWith, type Upload } from './call'
import { Params, isRecord, parseJson } from './params'
import type { Route } from './routes'
import type { Envelope, Steering } from './steering'

export interface LoggedRequest {
  key: EndpointKey
  path: string
  method: string
  params: Record<string, unknown>
  headers: IncomingHttpHeaders
  /** The `no` of the logged-in user. */
  user: string | undefined
  at: number
}

interface Exchange {
  request: IncomingMessage
  response: ServerResponse
  route: Route
  backend: Backend
  steering: Steering
  everywhere: Steering
}

const openToAll = {
  'access-control-allow-origin': '*',
  'access-control-allow-headers': '*',
  'access-control-allow-methods': 'GET, POST, OPTIONS',
  'access-control-max-age': '86400',
}

/** `LATE=250` delays every request by 250 ms on its way to the backend, and every response on its way back, as on a mobile network. */
const late = Number(process.env.LATE) || 0

export async function answer({ request, response, route, backend, steering, everywhere }: Exchange): Promise<void> {
  if (request.method === 'OPTIONS') return void response.writeHead(204, openToAll).end()

  const read = await readRequest(request).catch(() => undefined)
  if (!read) return // The client aborted before sending the whole request.
  if (late) await sleep(late, undefined, { ref: false })
  const { headers, method = 'GET' } = request
  const session = backend.books.sessions.get(String(headers['u-sid']))
  backend.requests.push({
    key: route.key,
    path: addressOf(request).pathname,
    method,
    params: read.params,
    headers,
    user: session?.user,
    at: Date.now(),
  })

  const delay = steering.delay + everywhere.delay + late
  const gate = steering.takeGate(read.params)
  const outcome = steering.take() ?? everywhere.take()
  if (outcome?.kind === 'silent') return
  let reply: Envelope | Raw
  if (outcome?.kind === 'refuse') reply = outcome.envelope
  else if (outcome?.kind === 'body') reply = new Raw('text/html; charset=utf-8', outcome.text)
  else reply = await carryOut(backend, route, method, headers, read)

  if (delay) await sleep(delay, undefined, { ref: false })
  await gate
  if (response.destroyed) return
  if (outcome?.kind === 'lose') {
    // Send the headers first: a browser silently retries a request if a reused connection closes before they arrive.
    response.writeHead(200, { ...openToAll, 'content-length': 1000 })
    return void response.write(' ', () => request.socket.destroy())
  }
  if (reply instanceof Raw) {
    return void response.writeHead(200, { ...openToAll, 'content-type': reply.type, ...reply.headers }).end(reply.body)
  }
  const body = withHost(JSON.stringify(reply), `http://${headers.host}`)
  response.writeHead(200, { ...openToAll, 'content-type': 'application/json; charset=utf-8', 'cache-control': 'no-store' }).end(body)
}

async function carryOut(
  backend: Backend,
  { key, handler }: Route,
  method: string,
  headers: IncomingHttpHeaders,
  { params, file, fault }: ReadRequest,
): Promise<Envelope | Raw> {
  const { books, faults } = backend
  try {
    if (!handler) return refuse('接口未开放')
    if (fault) blame(fault)
    // Static files are served outside the API and need no signature.
    if (key !== 'getAd_Json') checkSignature(headers)

    const session = books.sessions.get(String(headers['u-sid']))
    const user = userByNo(books, session?.user)
    const call = { params: new Params(params), method, books, session, user, file }
    let data: unknown
    if (handler.access === 'open') data = await handler.run(call)
    else if (!session) refuseWith('CR100001', '会话已过期，请重新进入')
    else if (handler.access === 'guest') data = await handler.run({ ...call, session })
    else if (!user || headers['u-uid'] !== user.no) refuse('请先登录', null, 401)
    else data = await handler.run({ ...call, session, user })

    if (data instanceof Raw) return data
    if (data instanceof Done) return { code: 200, msg: data.msg, data: data.data }
    return { code: 200, msg: '操作成功', data: data ?? null }
  } catch (error) {
    if (error instanceof Refusal) {
      if (error.fault) faults.push(`${key}: ${error.fault}`)
      return error.envelope
    }
    console.error(`The stand-in backend failed at ${key}:`, error)
    faults.push(`${key}: the backend itself failed: ${String(error)}`)
    return { code: 500, msg: '服务器开小差了', data: null }
  }
}

const signed = ['u-pmid', 'u-sid', 'u-t', 'u-ua', 'u-uid', 'u-ver'] as const

function checkSignature(headers: IncomingHttpHeaders): void {
  const missing = ['u-pmid', 'u-t', 'u-ua', 'u-ver'].find(name => !headers[name])
  const text = signed.map(name => (headers[name] ? name + String(headers[name]) : '')).join('')
  const expected = createHash('md5').update(text).digest('hex')
  if (missing) blame(`header ${missing} is missing`, '签名错误')
  if (!/^\d{10}$/.test(String(headers['u-t']))) blame('header u-t is no time in seconds', '签名错误')
  if (headers['u-sign'] !== expected) blame('wrong signature', '签名错误')
}

/** Concatenated, because as a relative URL a path that starts with "//" would name another host. */
export const addressOf = (request: IncomingMessage) => new URL(`http://backend${request.url ?? '/'}`)

interface ReadRequest {
  params: Record<string, unknown>
  file?: Upload
  fault?: string
}

async function readRequest(request: IncomingMessage): Promise<ReadRequest> {
  const query = Object.fromEntries(addressOf(request).searchParams)
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk as Buffer)
  const body = Buffer.concat(chunks)
  if (!body.length) return { params: query }

  const type = request.headers['content-type'] ?? ''
  if (type.startsWith('multipart/form-data')) {
    const form = await new Response(body, { headers: { 'content-type': type } }).formData().catch(() => undefined)
    const file = form?.get('file')
    if (!(file instanceof Blob)) return { params: query, fault: 'an upload without its file' }
    return { params: query, file: { type: file.type, body: Buffer.from(await file.arrayBuffer()) } }
  }
  const params = parseJson(body.toString())
  if (!isRecord(params)) return { params: query, fault: 'the body is no JSON record' }
  return { params: { ...query, ...params } }
}

/** File paths are stored without a host. Turns them into absolute URLs on the host that the client used. */
function withHost(json: string, host: string): string {
  return json.replace(/(?<=["'(,; 】])\/uploads\//g, `${host}/uploads/`)
}
