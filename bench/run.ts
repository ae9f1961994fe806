/**
 * npm run bench: measures the time to the home page's first screen, the time from tapping a goods card to its buy button, and the CPU work,
 * against the same pages hand-written without a framework. The two are opened alternately, with a stored session.
 */
import { createServer, request as forward } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { chromium, type CDPSession, type Page } from 'playwright-core'
import { build } from 'vite'
import { startBackend } from '../backend'
import { serveClient } from '../backend/server/files'
import { findChromium, root } from '../scripts/setup.mjs'
import { toFragment } from '../src/stack/address'
import { phoneScreen, signIn } from '../tests/phone'
import { openGoods } from './taps'
import { scrollGoods, visitGoods } from './work'

const folders = { ours: join(root, '.cache/bench/client'), plain: join(root, '.cache/bench/page') }
type Subject = keyof typeof folders
const pages = {
  // A phone starts without an address and reaches the home page through the guide page.
  home: { ours: '', plain: '' },
  goods: { ours: toFragment('/pages/custom/custom?params={"template_id":99}'), plain: 'goods.html' },
}

const onPhone = { name: 'As installed on a phone', backendDelay: 150 }
const inBrowser = { name: 'First visit in a browser, 1.6 Mbit/s', backendDelay: 0, kbps: 1600, latency: 150 }
type Situation = { name: string; backendDelay: number; kbps?: number; latency?: number }

await build({ root, logLevel: 'error', build: { outDir: folders.ours, emptyOutDir: true } })
const input = ['index', 'goods'].map(name => join(root, `bench/page/${name}.html`))
await build({
  root: join(root, 'bench/page'), configFile: false, logLevel: 'error',
  build: { outDir: folders.plain, emptyOutDir: true, rolldownOptions: { input } },
})

const backend = await startBackend()
const browser = await chromium.launch({ executablePath: findChromium() })

const { mall, templates } = backend.books
mall.goods = Array.from({ length: 400 }, (_, index) => ({ ...mall.goods[index % mall.goods.length]!, id: index + 1 }))
const category = { name: '全部', link_id: 'cls_mall_1', params: { category_id: '' } }
templates['8/99'] = { global: {}, elements: [{ id: 9901, key: 'ClassifyMenu', data: { category_data: { category_ori: [category] } } }] }

/** Serves the page's own files immediately, and proxies everything else to the backend with a delay. */
async function serve(subject: Subject, backendDelay: number) {
  const server = createServer((request, response) => {
    if (serveClient(folders[subject], request.url!.split('?')[0]!, request, response)) return
    setTimeout(() => request.pipe(forward(backend.url + request.url, { method: request.method, headers: request.headers }, reply => {
      response.writeHead(reply.statusCode!, reply.headers)
      reply.pipe(response)
    })).on('error', () => response.destroy()), backendDelay)
  })
  await new Promise<void>(listening => server.listen(0, '127.0.0.1', listening))
  return { url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`, close: () => server.close() }
}

/** Runs a measurement on one page in a fresh browser context. */
async function measure<Result>(
  name: keyof typeof pages, subject: Subject, backendDelay: number,
  how: (page: Page, address: string, devtools: CDPSession) => Promise<Result>,
) {
  const server = await serve(subject, backendDelay)
  const kept = { ...signIn(backend.books), guideFlag: 1 }
  const localStorage = Object.entries(kept).map(([key, value]) => ({ name: key, value: JSON.stringify(value) }))
  const storageState = { cookies: [], origins: [{ origin: server.url, localStorage }] }
  const context = await browser.newContext({ ...phoneScreen, storageState })
  const page = await context.newPage()
  const result = await how(page, `${server.url}/${pages[name][subject]}`, await context.newCDPSession(page))
  if (process.env.PICTURES) await page.screenshot({ path: join(root, `.cache/bench/${name}-${subject}.png`) })
  await context.close()
  server.close()
  return result
}

/** The time to the home page's first screen with 4x CPU throttling, and the size of the code loaded until then. */
const openHome = (subject: Subject, { backendDelay, kbps, latency = 0 }: Situation) => measure('home', subject, backendDelay, async (
  page, address, devtools,
) => {
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  if (kbps) {
    const throughput = kbps * 125
    await devtools.send('Network.enable')
    await devtools.send('Network.emulateNetworkConditions', { offline: false, latency, downloadThroughput: throughput, uploadThroughput: throughput })
  }
  await page.addInitScript({ path: join(root, 'bench/firstScreen.js') })
  await page.goto(address, { waitUntil: 'commit' })
  const time = await page.waitForFunction(() => (window as { standsAt?: number }).standsAt, undefined, { polling: 200, timeout: 30_000 })
    .then(handle => handle.jsonValue() as Promise<number>)
  const files = await page.evaluate(until => performance.getEntriesByType('resource')
    .filter(entry => /\.(js|css)$/.test(entry.name) && entry.startTime < until).map(entry => entry.name), time)
  const bodies = await Promise.all(files.map(async file => Buffer.from(await (await fetch(file)).arrayBuffer())))
  return { time, weight: bodies.reduce((sum, body) => sum + gzipSync(body).length / 1000, 0) }
})

/** The time from tapping a card to its buy button, with 4x CPU throttling. */
const tapGoods = (subject: Subject) => measure('goods', subject, onPhone.backendDelay, async (page, address, devtools) => {
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.addInitScript({ path: join(root, 'bench/buyButton.js') })
  await page.goto(address)
  return openGoods(page)
})

const useGoods = (subject: Subject) => measure('goods', subject, 0, async (page, address) => {
  await page.goto(address)
  await page.locator('article img').nth(3).waitFor()
  return { visiting: await visitGoods(page), scrolling: await scrollGoods(page) }
})

/** The median of each figure over several rounds that alternate between the two subjects. */
async function compare<Figures extends Record<string, number>>(take: (subject: Subject) => Promise<Figures>) {
  const rounds = 7
  const taken: Record<Subject, Figures[]> = { ours: [], plain: [] }
  for (let round = 0; round <= rounds; round++) {
    for (const subject of ['plain', 'ours'] as const) {
      const figures = await take(subject)
      // The first round is a warm-up.
      if (round) taken[subject].push(figures)
    }
  }
  const median = (subject: Subject, figure: keyof Figures) =>
    taken[subject].map(figures => figures[figure]!).sort((a, b) => a - b)[Math.floor(rounds / 2)]!
  return (figure: keyof Figures) => ({ ours: median('ours', figure), plain: median('plain', figure) })
}

const results: boolean[] = []
function report(what: string, value: string, good: boolean) {
  console.log(`  ${good ? '✓' : '✗'} ${what}: ${value}`)
  results.push(good)
}
function reportTimes(what: string, { ours, plain }: Record<Subject, number>, most: number) {
  console.log(`${what}: ${Math.round(ours)} ms, by hand ${Math.round(plain)} ms`)
  report(`times as long, at most ${most}`, (ours / plain).toFixed(2), ours / plain <= most)
}

try {
  reportTimes(onPhone.name, (await compare(subject => openHome(subject, onPhone)))('time'), 1.3)
  const visit = await compare(subject => openHome(subject, inBrowser))
  reportTimes(inBrowser.name, visit('time'), 1.8)
  const weight = visit('weight').ours
  report('kB of script and styles, at most 130', weight.toFixed(0), weight <= 130)

  const taps = await compare(tapGoods)
  reportTimes('From the first tap on goods to their buy button', taps('first'), 2.2)
  reportTimes('From a later tap', taps('later'), 1.7)

  const work = await compare(useGoods)
  reportTimes('Processor time of a goods page that opens and closes', work('visiting'), 2)
  reportTimes('Processor time of a long list of goods that scrolls', work('scrolling'), 2.5)
} finally {
  await browser.close()
  await backend.close()
}
process.exit(results.every(Boolean) ? 0 : 1)
