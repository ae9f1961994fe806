import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, onTestFinished, vi } from 'vitest'
import { startBackend } from '../../backend'
import type { Books } from '../../backend/books'
import { serveClient } from '../../backend/server/files'
import { toFragment } from '../../src/stack/address'
import { patience } from '../patience'
import { signIn } from '../phone'
import type { WebKit } from './driver'

interface Watched { faults: string[]; requests: number }

/** Runs before the client: fills its storage, records its errors and counts its pending requests. */
function prepare(stored: object) {
  for (const [name, value] of Object.entries(stored)) localStorage.setItem(name, JSON.stringify(value))
  const watched = Object.assign(window, { phone: { system: 'ios' }, faults: [] as string[], requests: 0 })
  console.error = error => void watched.faults.push(String(error))
  addEventListener('error', ({ error }) => error && console.error(error))
  addEventListener('unhandledrejection', ({ reason }) => console.error(reason))
  const { fetch } = window
  window.fetch = (...args) => {
    watched.requests++
    return fetch(...args).finally(() => watched.requests--)
  }
}

/**
 * Runs in the client. Returns the last enabled element whose own text or label matches and that can be tapped: on screen, not clipped and
 * not covered. Returns null while a request is pending or an animation runs, since the element could still move.
 */
function reachable(pattern: string) {
  const moving = document.getAnimations().some(({ playState, effect }) =>
    playState === 'running' && effect?.getComputedTiming().endTime !== Infinity)
  if (moving || (window as unknown as Watched).requests) return null
  const wanted = new RegExp(pattern)
  return [...document.body.querySelectorAll('*')].reverse().find(element => {
    const texts = [...element.childNodes].map(node => node instanceof Text ? node.data : '').join('').trim()
    const label = element.getAttribute(element.matches('button') ? 'aria-label' : 'placeholder')
    if (![texts, label].some(text => text && wanted.test(text))) return
    if (element.closest(':disabled, [aria-busy=true]')) return
    const box = element.getClientRects()[0]
    return box && element.contains(document.elementFromPoint(box.x + box.width / 2, box.y + box.height / 2))
  }) ?? null
}

/**
 * Opens the built client as the test user, with its own backend. It runs in a 375 × 812 iframe, since the browser's window can't be made
 * that narrow. The test fails if the client throws or sends an invalid request.
 */
export async function openInWebKit({ send, run }: WebKit, at: string, fill?: (books: Books) => void) {
  const folder = process.env.CLIENT_FOLDER ?? 'dist/browser'
  const documents: Record<string, string> = {}
  const backend = await startBackend({
    handler(request, response) {
      const path = request.url!.split('?')[0]!
      if (documents[path]) response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' }).end(documents[path])
      else if (!serveClient(folder, path, request, response)) response.writeHead(404).end()
    },
  })
  fill?.(backend.books)
  const kept = JSON.stringify({ ...signIn(backend.books), lat: '30.27', lng: '120.15' })
  // A phone's scroll bars take up no space.
  const head = `<style>::-webkit-scrollbar { display: none }</style><script>(${prepare})(${kept})</script>`
  documents['/'] = readFileSync(join(folder, 'index.html'), 'utf8').replace('<head>', () => `<head>${head}`)
  documents['/phone'] = `<!doctype html><body style="margin: 0"><iframe width="375" height="812" frameborder="0" src="/${toFragment(at)}">`

  const until = <Result>(step: () => Promise<Result>) => vi.waitFor(step, { timeout: patience(), interval: 100 })

  /** A string must match the whole text. Returns WebDriver's reference to the element. */
  async function find(text: string | RegExp) {
    const pattern = typeof text === 'string' ? `^${text.replace(/[$()*+.?[\\\]^{|}]/g, '\\$&')}$` : text.source
    const element = await run(reachable, pattern)
    if (!element) throw new Error(`No finger can reach "${text}"`)
    return element
  }
  const pathOf = (element: Element) => `/element/${Object.values(element)[0]}`

  const client = {
    backend,
    run,
    see: (text: string | RegExp) => until(() => find(text)),
    /** WebDriver refuses a click that another element would get, so a retry never clicks twice. */
    tap: (text: string | RegExp) => until(async () => send(`${pathOf(await find(text))}/click`, {})),
    type: (field: Element, text: string) => send(`${pathOf(field)}/value`, { text }),
    async picture(name: string) {
      mkdirSync('.cache/pictures', { recursive: true })
      writeFileSync(`.cache/pictures/${name}.png`, await send<string>('/screenshot'), 'base64')
    },
  }

  onTestFinished(async ({ task }) => {
    try {
      if (task.result?.state === 'fail') await client.picture(`failed in WebKit ${task.name.replace(/[\\/:]/g, ' ')}`)
      expect([...await run(() => (window as unknown as Watched).faults), ...backend.faults]).toEqual([])
    } finally {
      await send('/url', { url: 'about:blank' }).finally(backend.close)
    }
  })

  await send('/url', { url: `${backend.url}/phone` })
  await send('/frame', { id: 0 })
  return client
}
