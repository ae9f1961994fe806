import type { Locator } from 'playwright-core'
import { startBackend, type Backend } from '../backend'
import type { User } from '../backend/books'
import { mapTiles } from '../backend/pictures'
import { fromFragment, toFragment } from '../src/stack/address'
import { openBrowser } from './browser'
import { watchJumps } from './jumps'
import { longTimeouts, patience } from './patience'
import { phoneScreen, signIn } from './phone'
import { currentTest } from './runner'

export interface ClientOptions {
  /** The first page, e.g. '/pages/order/list?status=1'. */
  at?: string
  phone?: 'android' | 'ios'
  /** Another client's backend, to simulate a second phone on it. */
  backend?: Backend
  /** `true` for the test user, or another user from the backend's data. */
  signedIn?: boolean | User
  /** Initial contents of the phone's storage, by key. */
  stored?: Record<string, unknown>
  /** Preset results of the simulated phone, by "service" or "service.method". */
  answers?: Record<string, unknown>
  /** Removes the script and style features that the oldest supported phones lack. */
  oldEngine?: boolean
  /** CPU slowdown factor. */
  slowProcessor?: number
  network?: NetworkState
  /** How long a payment waits until its order is read. Two minutes by default, so that a busy machine can't change an outcome. */
  lookUpTimeout?: number
  /** How long pages wait for secondary responses. As long by default, so pass it to a test in which one never arrives. */
  sideTimeout?: number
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
 * Opens the client on its own simulated phone, with its own backend unless one is passed. Both are closed when the test ends. The test
 * fails if the client threw, logged a warning or sent an invalid request.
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
    // The browser gives tests no access to its clipboard.
    phone: { system: phone, answers: { 'clipboard.write': true, ...answers } },
    operatorSettings: {
      MAP_TILES: mapTiles, ...longTimeouts, LOOKUP_TIMEOUT: String(options.lookUpTimeout ?? longTimeouts.LOOKUP_TIMEOUT),
      SIDE_TIMEOUT: String(options.sideTimeout ?? longTimeouts.SIDE_TIMEOUT),
    },
  })

  const page = await context.newPage()
  // Make taps wait until a closing sheet is gone: otherwise it may get the touch while the click goes to the element below.
  await page.addLocatorHandler(page.locator(':is(.van-popup, .van-overlay)[class*="leave-active"]').first(), async () => {})
  const jumps = await watchJumps(page)
  const devtools = await context.newCDPSession(page)
  const faults: string[] = []
  const expected: RegExp[] = []
  let closed = false
  page.on('pageerror', error => faults.push(`thrown: ${error.stack ?? error}`))
  page.on('console', message => {
    const text = message.text()
    // Failed requests are logged as errors too, but the tests cause them on purpose.
    if (text.startsWith('[Vue warn]') || (message.type() === 'error' && !/^Failed to load resource|net::ERR_/.test(text))) {
      faults.push(`console: ${text}`)
    }
  })

  const client = {
    page,
    backend,
    devtools,
    /** The test user's record in the backend's data. */
    user: backend.books.users[1]!,
    /** The payments completed since the client opened. */
    payments: () => backend.books.payments.slice(paidBefore).filter(({ paid }) => paid),

    /** The last visible element whose text equals the string or matches the pattern. */
    find: (text: string | RegExp) => page.getByText(text, { exact: true }).filter({ visible: true }).last(),
    /**
     * Taps it on the top page: while a page slides in, the text might still be found on the one below. Nor does it take one from the tab
     * just left, where the same row may stand until the new tab's rows are rendered.
     */
    async tap(text: string | RegExp) {
      // With a stopped clock a slide doesn't end.
      await page.locator('.page:not(.covered, .transparent)').nth(1).waitFor({ state: 'detached', timeout: 3000 }).catch(() => undefined)
      await client.find(text).and(page.locator(':not([inert] *)')).tap()
    },
    /** Taps an element twice. No machine is so busy that the second tap comes after the answer to the first. */
    async tapTwice(element: Locator) {
      await element.tap({ trial: true })
      await element.evaluate(async (each: HTMLElement) => {
        each.click()
        for (let steps = 0; steps < 100; steps++) await undefined // The client takes in the first tap, but no response.
        each.click()
      })
    },
    /** Waits until the text is visible, also as a substring. A toast shown since the last touch counts even if it has gone. */
    see: (text: string | RegExp) =>
      page.getByText(text).filter({ visible: true }).or(page.locator('html').and(page.getByTitle(text))).first().waitFor(),
    /** Waits until the text is no longer visible. */
    async gone(text: string | RegExp) {
      await page.getByText(text).filter({ visible: true }).first().waitFor({ state: 'hidden' })
    },
    /** Waits until all finite animations have ended. */
    async rest() {
      await page.waitForFunction(() => document.getAnimations().every(({ playState, effect }) =>
        playState !== 'running' || effect?.getComputedTiming().endTime === Infinity))
    },
    /** Installs the fake clock (`page.clock`) once the network is idle: a request that read it during installation would see 1970. */
    async takeClock() {
      await page.waitForLoadState('networkidle')
      await page.clock.install()
    },
    /** Stops the fake clock, so that any number of steps fits into a time span of the client. `page.clock.resume()` starts it again. */
    stopClock: async () => page.clock.pauseAt(await page.evaluate(() => Date.now()) + 60_000),
    /** The text of the current toast, or of the last one since the last touch. If there is none, waits for the next. */
    toast: async () => (await page.waitForFunction(() => (window as unknown as Watched).lastToast())).jsonValue(),

    /** Opens a page the way an external link does. */
    go: (address: string) => page.evaluate(to => void (location.hash = to), toFragment(address)),
    /** The address of the top page. */
    address: () => page.evaluate(() => location.hash).then(fromFragment),
    /** Waits until the top page has this address. */
    async arrive(address: string | RegExp) {
      const deadline = Date.now() + patience()
      for (;;) {
        const now = await client.address()
        if (typeof address === 'string' ? now === address : address.test(now)) return
        if (Date.now() > deadline) throw new Error(`The client is at ${now}, not at ${address}`)
        await page.waitForTimeout(30)
      }
    },
    /** Presses the phone's back key, simulated by the browser's back button. */
    back: () => page.evaluate(() => history.back()),

    /** Layout shifts not caused by a touch, since the client opened or since the last call. */
    jumps,
    /** Durations of the tasks over 50 ms, since the client opened or since the last call. */
    longTasks: () => page.evaluate(() => (window as unknown as Watched).longTasks.splice(0)),
    async setNetwork({ offline = false, latency = 0, kbps }: NetworkState) {
      const throughput = kbps ? kbps * 125 : -1
      await devtools.send('Network.emulateNetworkConditions', {
        offline, latency, downloadThroughput: throughput, uploadThroughput: throughput,
      })
    },

    /** Sends the client to the background and back. */
    leaveAndReturn: () => page.evaluate(() => {
      for (const hidden of [true, false]) {
        Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
        document.dispatchEvent(new Event('visibilitychange'))
      }
    }),

    /** The value stored on the phone under a key. */
    stored: (key: string) => page.evaluate(name => JSON.parse(localStorage.getItem(name) ?? 'null'), key),
    /** The calls made to a service of the simulated phone. */
    calls: (service: string) =>
      page.evaluate(name => window.phone.calls.filter(call => call.service === name), service),
    /** Allows a fault that the test causes on purpose: a page error, a warning or an invalid request. */
    expectFault: (pattern: RegExp) => void expected.push(pattern),
    picture: (name: string) => page.screenshot({ path: `.cache/pictures/${name}.png` }),

    async close() {
      if (closed) return
      closed = true
      await page.unrouteAll({ behavior: 'ignoreErrors' }) // A response that a test holds back may outlive it.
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
  // A generous timeout: no test step has run yet, so there is no mistake to report early.
  const timeout = 120_000
  await page.goto(`${backend.url}/${at ? toFragment(at) : ''}`, { timeout })
  await page.locator('.page').filter({ visible: true }).first().waitFor({ timeout }) // A login may cover the first one by now.
  if (network) await client.setNetwork(network)
  return client
}

interface Watched {
  longTasks: number[]
  /** Returns each toast once, or repeatedly while it is still visible. */
  lastToast: () => string | undefined
}

/** Seeds the storage on the first load only, so that a reload keeps the client's changes. */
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

/** Records toasts: on a busy machine one may be gone before the test checks for it. */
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
