import { spawn, type ChildProcess } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { createServer, type AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Readable } from 'node:stream'
import { vi } from 'vitest'
import { findWebKit } from '../../scripts/setup.mjs'

export type WebKit = Awaited<ReturnType<typeof startWebKit>>

const freePort = () => new Promise<number>(resolve => {
  const server = createServer().listen(0, '127.0.0.1', () => {
    const { port } = server.address() as AddressInfo
    server.close(() => resolve(port))
  })
})

/** Starts WebKitGTK on its own virtual display, and opens a WebDriver session. */
export async function startWebKit() {
  const programs = findWebKit()
  if (!programs) throw new Error('WebKit is not installed (Debian: webkit2gtk-driver and xvfb)')
  const home = mkdtempSync(join(tmpdir(), 'webkit-'))
  const children: ChildProcess[] = []
  let log = ''
  let address = ''

  function start(program: string, args: string[], env = {}) {
    const child = spawn(program, args, { env: { ...process.env, ...env }, stdio: ['ignore', 'ignore', 'pipe', 'pipe'] })
    child.stderr!.on('data', chunk => (log += chunk))
    children.push(child)
    return child
  }

  /** One WebDriver command; without a body it is a GET. */
  async function send<Value>(path: string, body?: object, method = body ? 'POST' : 'GET') {
    const response = await fetch(address + path, { method, body: JSON.stringify(body) })
    const { value } = await response.json() as { value: Value & { error: string; message: string } }
    if (!response.ok) throw new Error(`WebDriver ${path}: ${value.error} ${value.message}`)
    return value
  }

  async function stop() {
    await send('', undefined, 'DELETE').catch(() => 'no session, or its browser has crashed')
    children.forEach(child => child.kill())
    rmSync(home, { recursive: true, force: true, maxRetries: 5 })
  }

  try {
    // Xvfb picks a free display and writes its number to descriptor 3 once it accepts clients.
    const screen = start(programs.display, ['-displayfd', '3', '-screen', '0', '800x1100x24', '-nolisten', 'tcp'])
    const display = await new Promise((resolve, reject) => {
      (screen.stdio[3] as Readable).once('data', number => resolve(String(number).trim()))
      screen.once('exit', () => reject(new Error('Xvfb has exited')))
    })
    const port = await freePort()
    start(programs.driver, [`--port=${port}`], {
      DISPLAY: `:${display}`, GDK_BACKEND: 'x11', TZ: 'Asia/Shanghai', XDG_CACHE_HOME: home, XDG_DATA_HOME: home,
      // The sandbox needs user namespaces, which containers lack. Only our own client is opened.
      WEBKIT_DISABLE_SANDBOX_THIS_IS_DANGEROUS: '1',
    })
    address = `http://127.0.0.1:${port}`
    await vi.waitFor(() => send('/status'), { timeout: 120_000 })
    const { sessionId } = await send<{ sessionId: string }>('/session', {
      capabilities: { alwaysMatch: { timeouts: { script: null } } },
    })
    address += `/session/${sessionId}`
    await send('/window/rect', { x: 0, y: 0, width: 700, height: 1000 })
  } catch (cause) {
    await stop()
    throw new Error(`WebKit did not start:\n${log}`, { cause })
  }

  return {
    send,
    stop,
    /** Calls a function in the current frame. It is sent as text, so it can use nothing but its arguments and globals. */
    run: <Args extends unknown[], Result>(script: (...args: Args) => Result, ...args: Args) =>
      send<Awaited<Result>>('/execute/sync', { script: `return (${script})(...arguments)`, args }),
  }
}
