import { startBackend, type Backend } from '../backend'
import type { User } from '../backend/books'
import { mapTiles } from '../backend/pictures'
import { fromFragment, toFragment } from '../src/stack/address'
import { openBrowser } from './browser'
import { watchJumps } from './jumps'
import { patience } from './patience'
import { phoneScreen, signIn } from './phone'
import { currentTest } from './runner'

export interface ClientOptions {
  /** The page that opens first: '/pages/order/list?status=1'. */
  at?: string
  phone?: 'android' | 'ios'
  /** That of another client, which is on another phone then. */
  backend?: Backend
  /** As the test user, or as another one of the books. */
  signedIn?: boolean | User
  /** What the phone keeps already, by storage key. */
  stored?: Record<string, unknown>
  /** Answers of the simulated phone, by "service" or "service.method". */
  answers?: Record<string, unknown>
  /** Without the script and style features that the oldest supported phones lack. */
  oldEngine?: boolean
  /** How many times slower the processor is. */
  slowProcessor?: number
  network?: NetworkState
  /** How long the payment journal waits for a look-up. Two minutes by default, so that a busy machine can't change an outcome. */
  lookUpTimeout?: number
  /** Sets the backend up before the client calls it. */
  prepare?: (backend: Backend) => void
}

interface NetworkState {
  offline?: boolean
  /** Milliseconds added to each request. */
  latency?: number
  kbps?: number
}

export type Client = Awaited<ReturnType<typeof openClient>>

/**
 * The client on a phone of its own, with a backend of its own unless it is given one. Both close with the test, which fails
 * if the client has thrown, warned or sent the backend anything that a sound client doesn't.
 */
export async function openClient(options: ClientOptions = {}) {
  const { at, backend: shared, phone = 'android', signedIn, stored = {}, answers = {}, slowProcessor, network, prepare } = options
  const backend = shared ?? await startBackend({ client: process.env.CLIENT_FOLDER ?? 'dist/browser' })
  prepare?.(backend)
  const paidBefore = backend.books.payments.length

  const kept = {
    ...signedIn && signIn(backend.books, signedIn === true ? undefined : signedIn),
    ...stored,
  }
  const context = await (await openBrowser()).newContext(phoneScreen)
  context.setDefaultTimeout(patience())
  await context.addInitScript(keep, { origin: backend.url, kept })
  if (options.oldEngine) await (await import('./oldEngine')).removeNewFeatures(context)
  await context.addInitScript(watchTasks)
  await context.addInitScript(watchToasts)
  await context.addInitScript(given => Object.assign(window, given), {
    phone: { system: phone, answers }, operatorSettings: { MAP_TILES: mapTiles, LOOKUP_TIMEOUT: String(options.lookUpTimeout ?? 120_000) },
  })

  const page = await context.newPage()
  // A tap waits for a sheet to leave. Half gone, it may take the touch and leave the click to what lies below.
  await page.addLocatorHandler(page.locator(':is(.van-popup, .van-overlay)[class*="leave-active"]').first(), async () => {})
  const jumps = await watchJumps(page)
  const devtools = await context.newCDPSession(page)
  const faults: string[] = []
  const expected: RegExp[] = []
  let closed = false
  page.on('pageerror', error => faults.push(`thrown: ${error.stack ?? error}`))
  page.on('console', message => {
    const text = message.text()
    // What the network refuses is told as an error too, and is the test's own doing.
    if (text.startsWith('[Vue warn]') || (message.type() === 'error' && !/^Failed to load resource|net::ERR_/.test(text))) {
      faults.push(`console: ${text}`)
    }
  })

  const client = {
    page,
    backend,
    devtools,
    /** The test user, as the books have them. */
    user: backend.books.users[1]!,
    /** What has been paid since the client opened. */
    payments: () => backend.books.payments.slice(paidBefore).filter(({ paid }) => paid),

    /** A thing with exactly this text, or one that matches; the newest where several show. */
    find: (text: string | RegExp) => page.getByText(text, { exact: true }).filter({ visible: true }).last(),
    tap: (text: string | RegExp) => client.find(text).tap(),
    /** Waits until the text shows somewhere, within a longer one too. A toast may have gone again since the last touch. */
    see: (text: string | RegExp) =>
      page.getByText(text).filter({ visible: true }).or(page.locator('html').and(page.getByTitle(text))).first().waitFor(),
    /** Waits until the text shows nowhere. */
    async gone(text: string | RegExp) {
      await page.getByText(text).filter({ visible: true }).first().waitFor({ state: 'hidden' })
    },
    /** Waits until whatever slides or fades has come to rest. */
    async rest() {
      await page.waitForFunction(() => document.getAnimations().every(({ playState, effect }) =>
        playState !== 'running' || effect?.getComputedTiming().endTime === Infinity))
    },
    /** Hands the clock to the test (`page.clock`): not while a request reads it, which finds the year 1970 for a moment. */
    async takeClock() {
      await page.waitForLoadState('networkidle')
      await page.clock.install()
    },
    /** The text of the toast that shows or has shown since the last touch, or else of the next one. */
    toast: async () => (await page.waitForFunction(() => (window as unknown as Watched).lastToast())).jsonValue(),

    /** Opens another page, as a link from outside does. */
    go: (address: string) => page.evaluate(to => void (location.hash = to), toFragment(address)),
    /** The address of the page on top. */
    address: () => page.evaluate(() => location.hash).then(fromFragment),
    /** Waits until the page on top is this one. */
    async arrive(address: string | RegExp) {
      const deadline = Date.now() + patience()
      for (;;) {
        const now = await client.address()
        if (typeof address === 'string' ? now === address : address.test(now)) return
        if (Date.now() > deadline) throw new Error(`The client is at ${now}, not at ${address}`)
        await page.waitForTimeout(30)
      }
    },
    /** The phone's back key, which is the browser's back button here. */
    back: () => page.evaluate(() => history.back()),

    /** What has moved on the screen without a touch, since the client opened or this was last asked. */
    jumps,
    /** Durations of the tasks over 50 ms since the client opened, or since this was last asked. */
    longTasks: () => page.evaluate(() => (window as unknown as Watched).longTasks.splice(0)),
    async setNetwork({ offline = false, latency = 0, kbps }: NetworkState) {
      const throughput = kbps ? kbps * 125 : -1
      await devtools.send('Network.emulateNetworkConditions', {
        offline, latency, downloadThroughput: throughput, uploadThroughput: throughput,
      })
    },

    /** What the phone keeps under a storage key. */
    stored: (key: string) => page.evaluate(name => JSON.parse(localStorage.getItem(name) ?? 'null'), key),
    /** What the simulated phone was asked for. */
    calls: (service: string) =>
      page.evaluate(name => window.phone.calls.filter(call => call.service === name), service),
    /** A fault that this test provokes: an error of the page, a warning or the backend's complaint. */
    expectFault: (pattern: RegExp) => void expected.push(pattern),
    picture: (name: string) => page.screenshot({ path: `.cache/pictures/${name}.png` }),

    async close() {
      if (closed) return
      closed = true
      await context.close()
      if (!shared) await backend.close()
      const unexpected = [...faults, ...shared ? [] : backend.faults.map(fault => `backend: ${fault}`)]
        .filter(fault => !expected.some(pattern => pattern.test(fault)))
      if (unexpected.length) throw new Error(`The client has faults:\n${unexpected.join('\n')}`)
    },
  }

  currentTest().onTestFinished(async ({ task }) => {
    if (!closed && task.result?.state === 'fail') {
      await client.picture(`failed ${task.name.replace(/[\\/:]/g, ' ')}`).catch(() => undefined)
    }
    await client.close()
  })

  if (slowProcessor) await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowProcessor })
  // No step of the test's own can be wrong here.
  const timeout = 120_000
  await page.goto(`${backend.url}/${at ? toFragment(at) : ''}`, { timeout })
  await page.locator('.page').first().waitFor({ timeout })
  if (network) await client.setNetwork(network)
  return client
}

interface Watched {
  longTasks: number[]
  /** Tells each toast once, unless it still shows. */
  lastToast: () => string | undefined
}

/** What the phone has from the start; a reload finds what the client has made of it. */
function keep({ origin, kept }: { origin: string; kept: object }) {
  if (location.origin !== origin || sessionStorage.kept) return
  for (const [name, value] of Object.entries(kept)) localStorage.setItem(name, JSON.stringify(value))
  sessionStorage.kept = 1
}

function watchTasks() {
  const durations: number[] = ((window as unknown as Watched).longTasks = [])
  new PerformanceObserver(list => durations.push(...list.getEntries().map(entry => entry.duration)))
    .observe({ type: 'longtask', buffered: true })
}

/** A toast may be gone before a busy machine comes to ask for it. */
function watchToasts() {
  let [showing, last]: (string | undefined)[] = []
  new MutationObserver(() => {
    const text = document.querySelector('.toast:not(.toast-leave-active)')?.textContent?.trim()
    if (text === showing) return
    last = text ?? last
    showing = text
    if (text) document.documentElement.title = text
  }).observe(document, { childList: true, characterData: true, subtree: true, attributeFilter: ['class'] })
  addEventListener('pointerdown', () => {
    last = undefined
    document.documentElement.title = ''
  }, true);
  (window as unknown as Watched).lastToast = () => {
    const text = showing ?? last
    last = undefined
    return text
  }
}
