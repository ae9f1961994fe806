/**
 * npm run bench: how soon the home page's first screen stands, against the same screen written by hand without any
 * framework. Both are opened in turn, on a processor four times slower, with a stored session.
 */
import { createServer, request as ask } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright-core'
import { build } from 'vite'
import { startBackend } from '../backend'
import { serveClient } from '../backend/server/files'
import { findChromium, root } from '../scripts/setup.mjs'
import { phoneScreen, signIn } from '../tests/phone'

const rounds = 7
const folders = { ours: join(root, '.cache/bench/client'), plain: join(root, '.cache/bench/page') }
type Subject = keyof typeof folders

const onPhone = { name: 'As installed on a phone', backendDelay: 150 }
const inBrowser = { name: 'First visit in a browser, 1.6 Mbit/s', backendDelay: 0, kbps: 1600, latency: 150 }
type Situation = { name: string; backendDelay: number; kbps?: number; latency?: number }

await build({ root, logLevel: 'warn', build: { outDir: folders.ours, emptyOutDir: true } })
await build({ root: join(root, 'bench/page'), configFile: false, logLevel: 'warn', build: { outDir: folders.plain, emptyOutDir: true } })

const backend = await startBackend()
const browser = await chromium.launch({ executablePath: findChromium() })

/** The page's own files at once, everything from the backend after its delay. */
async function serve(subject: Subject, { backendDelay }: Situation) {
  const server = createServer((request, response) => {
    if (serveClient(folders[subject], request.url!.split('?')[0]!, request, response)) return
    setTimeout(() => request.pipe(ask(backend.url + request.url, { method: request.method, headers: request.headers }, reply => {
      response.writeHead(reply.statusCode!, reply.headers)
      reply.pipe(response)
    })).on('error', () => response.destroy()), backendDelay)
  })
  await new Promise<void>(listening => server.listen(0, '127.0.0.1', listening))
  return { url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`, close: () => server.close() }
}

async function open(subject: Subject, situation: Situation) {
  const server = await serve(subject, situation)
  const localStorage = Object.entries(signIn(backend.books)).map(([name, value]) => ({ name, value: JSON.stringify(value) }))
  const storageState = { cookies: [], origins: [{ origin: server.url, localStorage }] }
  const context = await browser.newContext({ ...phoneScreen, storageState })
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  if (situation.kbps) {
    const throughput = situation.kbps * 125
    await devtools.send('Network.enable')
    await devtools.send('Network.emulateNetworkConditions', {
      offline: false, latency: situation.latency!, downloadThroughput: throughput, uploadThroughput: throughput,
    })
  }
  await page.addInitScript({ path: join(root, 'bench/firstScreen.js') })
  await page.goto(`${server.url}/#/pages/index/index`, { waitUntil: 'commit' })
  const time = await page.waitForFunction(() => (window as { standsAt?: number }).standsAt, undefined, { polling: 200, timeout: 30_000 })
    .then(handle => handle.jsonValue() as Promise<number>)
  const files = await page.evaluate(until => performance.getEntriesByType('resource')
    .filter(entry => /\.(js|css)$/.test(entry.name) && entry.startTime < until).map(entry => entry.name), time)
  if (process.env.PICTURES) await page.screenshot({ path: join(root, `.cache/bench/${subject}.png`) })
  const bodies = await Promise.all(files.map(async file => Buffer.from(await (await fetch(file)).arrayBuffer())))
  await context.close()
  server.close()
  return { time, weight: bodies.reduce((sum, body) => sum + gzipSync(body).length / 1000, 0) }
}

const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]!
const results: boolean[] = []
function report(what: string, value: string, good: boolean) {
  console.log(`  ${good ? '✓' : '✗'} ${what}: ${value}`)
  results.push(good)
}

try {
  for (const situation of [onPhone, inBrowser]) {
    const times: Record<Subject, number[]> = { ours: [], plain: [] }
    let weight = 0
    for (let round = 0; round <= rounds; round++) {
      for (const subject of ['plain', 'ours'] as const) {
        const opened = await open(subject, situation)
        // The first round warms the machine up.
        if (round) times[subject].push(opened.time)
        if (subject === 'ours') weight = opened.weight
      }
    }
    const [ours, plain] = [median(times.ours), median(times.plain)]
    console.log(`${situation.name}: ${Math.round(ours)} ms, by hand ${Math.round(plain)} ms`)
    if (situation === onPhone) report('times as long, at most 1.8', (ours / plain).toFixed(2), ours / plain <= 1.8)
    else {
      report('ms later, at most 1200', String(Math.round(ours - plain)), ours - plain <= 1200)
      report('kB of script and styles, at most 130', weight.toFixed(0), weight <= 130)
    }
  }
} finally {
  await browser.close()
  await backend.close()
}
process.exit(results.every(Boolean) ? 0 : 1)
