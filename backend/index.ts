import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo, Socket } from 'node:net'
import { endpointCatalogue, type EndpointKey } from '../src/api/endpoints'
import { openBooks, type Books } from './books'
import { addressOf, answer, type LoggedRequest } from './server/answer'
import { buildRoutes } from './server/routes'
import { serveClient, serveStored } from './server/files'
import { paidOutside } from './payments'
import { Refusal } from './server/call'
import { Steering } from './server/steering'

export interface BackendOptions {
  /** 0, the default, takes any free port. */
  port?: number
  /** "0.0.0.0" accepts connections from phones on the same network. */
  host?: string
  /** A folder with a built client to serve. */
  client?: string
  /** Handles all other requests, such as those for the development server's files. */
  handler?: (request: IncomingMessage, response: ServerResponse) => void
}

export interface Backend {
  url: string
  books: Books
  /** Client errors that the backend detected. Empty for a correct client. */
  faults: string[]
  requests: LoggedRequest[]
  /** The requests sent to an endpoint. Keys that share a path return the same list. */
  sent(key: EndpointKey): LoggedRequest[]
  on(key: EndpointKey): Steering
  slowAll(ms: number): void
  /** Drops every `interval`-th response, across all endpoints. */
  loseEvery(interval: number): void
  normalAll(): void
  close(): Promise<void>
}

export async function startBackend(options: BackendOptions = {}): Promise<Backend> {
  const routes = await buildRoutes()
  const steerings = new Map<string, Steering>()
  const everywhere = new Steering()
  const sockets = new Set<Socket>()

  const pathOf = (key: EndpointKey) => endpointCatalogue[key].split('?')[0]!
  const steeringOf = (path: string) => {
    const steering = steerings.get(path) ?? new Steering()
    steerings.set(path, steering)
    return steering
  }

  const server = createServer((request, response) => {
    const path = addressOf(request).pathname
    const route = routes.get(path)
    if (route) return void answer({ request, response, route, backend, steering: steeringOf(path), everywhere })
    // Real payment providers notify the backend directly; here the simulated phone does it.
    if (path === '/provider/paid') {
      const fault = faultOf(() => paidOutside(backend.books, addressOf(request).searchParams.get('order') ?? ''))
      if (fault) backend.faults.push(`payment: ${fault}`)
      return void response.writeHead(204, { 'access-control-allow-origin': '*' }).end()
    }
    if (serveStored(path, request, response, backend.books)) return
    if (request.headers['u-sign']) backend.faults.push(`unknown path ${path}`)
    else if (options.handler) return options.handler(request, response)
    else if (options.client && serveClient(options.client, path, request, response)) return
    response.writeHead(404, { 'access-control-allow-origin': '*' }).end()
  })
  // Long keep-alive: a socket that closes just as the client reuses it would look like a lost request.
  server.keepAliveTimeout = 120_000
  server.on('connection', socket => {
    sockets.add(socket)
    socket.on('close', () => sockets.delete(socket))
  })

  const host = options.host ?? '127.0.0.1'
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(options.port ?? 0, host, resolve))

  const backend: Backend = {
    url: `http://${host === '0.0.0.0' ? 'localhost' : host}:${(server.address() as AddressInfo).port}`,
    books: openBooks(),
    faults: [],
    requests: [],
    sent: key => backend.requests.filter(request => endpointCatalogue[request.key].split('?')[0] === pathOf(key)),
    on: key => steeringOf(pathOf(key)),
    slowAll: ms => void everywhere.slow(ms),
    loseEvery: interval => void everywhere.loseEvery(interval),
    normalAll: () => [everywhere, ...steerings.values()].forEach(steering => steering.normal()),
    close: () =>
      new Promise(resolve => {
        server.close(() => resolve())
        sockets.forEach(socket => socket.destroy())
      }),
  }
  return backend
}

function faultOf(step: () => void): string | undefined {
  try {
    step()
  } catch (error) {
    return error instanceof Refusal ? error.fault : String(error)
  }
}
