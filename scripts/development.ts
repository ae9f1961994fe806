import type { ServerResponse } from 'node:http'
import { createServer as createProbe } from 'node:net'
import { createServer } from 'vite'
import { startBackend } from '../backend'
import { signIn } from '../tests/phone'
import { root } from './setup.mjs'

function isFree(port: number): Promise<boolean> {
  return new Promise(resolve => {
    const probe = createProbe()
      .once('error', () => resolve(false))
      .listen(port, () => probe.close(() => resolve(true)))
  })
}

async function freePort(from: number): Promise<number> {
  let port = from
  while (!await isFree(port)) port++
  return port
}

/** "/signed-in" in place of "/" opens the client, on whichever page, as the test user. */
function openSignedIn(response: ServerResponse, stored: object) {
  const text = JSON.stringify(stored).replace(/</g, '\\u003c')
  response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' }).end(`<script>
    for (const [key, value] of Object.entries(${text})) localStorage.setItem(key, JSON.stringify(value))
    location.replace('/' + location.search + location.hash)
  </script>`)
}

/** The client as it stands in src, and the stand-in backend, in one process and on one port. */
export async function startDevelopment({ port = 0, reload = false } = {}) {
  const vite = await createServer({
    root,
    appType: 'spa',
    logLevel: 'warn',
    server: { middlewareMode: true, ...reload ? { hmr: { port: await freePort(24678) } } : { hmr: false, ws: false } },
  })
  const backend = await startBackend({
    port: port && await freePort(port),
    handler: (request, response) => {
      if (request.url?.split('?')[0] === '/signed-in') openSignedIn(response, signIn(backend.books))
      else vite.middlewares(request, response)
    },
  })
  return {
    url: backend.url.replace('127.0.0.1', 'localhost'),
    backend,
    async close() {
      await backend.close()
      await vite.close()
    },
  }
}
