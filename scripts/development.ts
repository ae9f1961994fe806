import type { ServerResponse } from 'node:http'
import { createServer as createProbe, type AddressInfo } from 'node:net'
import { createServer } from 'vite'
import { startBackend } from '../backend'
import { mapTiles } from '../backend/pictures'
import { menuHome } from '../backend/seed/templates'
import { signIn } from '../tests/phone'
import { root } from './setup.mjs'

/** Resolves with the port if it is free; with any free port for 0. */
function probe(port: number): Promise<number | undefined> {
  return new Promise(resolve => {
    const server = createProbe()
      .once('error', () => resolve(undefined))
      .listen(port, () => {
        const found = (server.address() as AddressInfo).port
        server.close(() => resolve(found))
      })
  })
}

async function freePort(from: number): Promise<number> {
  for (let port = from; ; port++) {
    const found = await probe(port)
    if (found) return found
  }
}

/** "/signed-in" instead of "/" opens any page of the client as the test user. */
function openSignedIn(response: ServerResponse, stored: object) {
  const text = JSON.stringify(stored).replace(/</g, '\\u003c')
  response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' }).end(`<script>
    for (const [key, value] of Object.entries(${text})) localStorage.setItem(key, JSON.stringify(value))
    location.replace('/' + location.search + location.hash)
  </script>`)
}

/** Serves the client from src and the stand-in backend, in one process and on one port. */
export async function startDevelopment({ port = 0 } = {}) {
  process.env.VITE_MAP_TILES ??= mapTiles
  const vite = await createServer({
    root,
    appType: 'spa',
    logLevel: 'warn',
    server: { middlewareMode: true, hmr: { port: await freePort(0) } },
  })
  const backend = await startBackend({
    port: await freePort(port),
    handler: (request, response) => {
      if (request.url?.split('?')[0] === '/signed-in') openSignedIn(response, signIn(backend.books))
      else vite.middlewares(request, response)
    },
  })
  if (process.env.HOME_PAGE === 'menu') backend.books.templates['16'] = menuHome()
  return {
    url: backend.url.replace('127.0.0.1', 'localhost'),
    backend,
    async close() {
      await backend.close()
      await vite.close()
    },
  }
}
