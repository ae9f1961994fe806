/**
 * Takes a screenshot of any page and prints the browser's errors and warnings:
 *   npx tsx scripts/shot.ts "/pages/order/list?status=1" /tmp/orders.png
 *     --signed-in      as the test user
 *     --ios            on an iPhone
 *     --width 320      on a narrower phone
 *     --tap 文字        taps that text first; may be repeated
 *     --scroll 600     scrolls the page down
 *     --full           captures the whole length of the page
 *     --answers late   delays responses by 700 ms and lists layout shifts
 *     --answers none   responses never arrive; refused: the backend refuses; lost: the connection fails
 * Set BASE_URL to a running `npm start`: that is quicker than starting a server for one screenshot.
 */
import { parseArgs } from 'node:util'
import { chromium, type Route } from 'playwright-core'
import { endpointCatalogue } from '../src/api/endpoints'
import { toFragment } from '../src/stack/address'
import { watchJumps } from '../tests/jumps'
import { phoneScreen } from '../tests/phone'
import { findChromium } from './setup.mjs'

const { values: wish, positionals: [address = '', file = 'page.png'] } = parseArgs({
  allowPositionals: true,
  options: {
    'signed-in': { type: 'boolean' },
    ios: { type: 'boolean' },
    width: { type: 'string', default: '375' },
    tap: { type: 'string', multiple: true, default: [] },
    scroll: { type: 'string' },
    full: { type: 'boolean' },
    answers: { type: 'string' },
  },
})

const answers: Record<string, (route: Route) => unknown> = {
  late: route => setTimeout(() => void route.continue().catch(() => {}), 700),
  none: () => {},
  lost: route => route.abort(),
  refused: route => route.fulfill({ json: { code: 500, msg: '服务器开小差了', data: null } }),
}

const own = process.env.BASE_URL ? undefined : await import('./development').then(({ startDevelopment }) => startDevelopment())
const base = new URL(own?.url ?? process.env.BASE_URL!).origin
const browser = await chromium.launch({ executablePath: findChromium() })
const size = { width: Number(wish.width), height: 812 }
const page = await browser.newPage({ ...phoneScreen, viewport: size })
page.on('pageerror', error => console.log(error.stack ?? String(error)))
page.on('console', message => {
  if (['error', 'warning'].includes(message.type())) console.log(`${message.type()}: ${message.text()} ${message.location().url}`)
})
const jumps = await watchJumps(page)

const answer = answers[wish.answers ?? '']
if (answer) {
  const paths = new Set<string>(Object.values(endpointCatalogue))
  await page.route(url => paths.has(url.pathname) && url.pathname !== endpointCatalogue.getCo_Sid, answer)
}

/** Waits until requests and page transitions have finished. */
const settle = async () => {
  const idle = page.waitForLoadState('networkidle', { timeout: wish.answers === 'none' ? 3000 : 10_000 })
  await idle.catch(() => wish.answers === 'none' || console.log('Requests are still running.'))
  await page.waitForTimeout(500)
}

try {
  await page.goto(`${base}/${wish['signed-in'] ? 'signed-in' : ''}${wish.ios ? '?phone=ios' : ''}${address && toFragment(address)}`)
  await settle()
  for (const text of wish.tap) {
    await page.getByText(text).filter({ visible: true }).last().tap({ timeout: 5000 })
    await settle()
  }
  for (const { what, by } of await jumps()) console.log(`moved by ${by} px: ${what}`)
  // The top page is the last visible one.
  const scroller = page.locator('.page-scroller').filter({ visible: true }).last()
  if (wish.full) {
    const hidden = await scroller.evaluate(box => box.scrollHeight - box.clientHeight)
    await page.setViewportSize({ ...size, height: size.height + hidden })
    await settle()
  }
  if (wish.scroll) {
    await scroller.evaluate((box, top) => box.scrollTo(0, top), Number(wish.scroll))
    await settle()
  }
  await page.screenshot({ path: file })
  own?.backend.faults.forEach(fault => console.log(`backend: ${fault}`))
} finally {
  await browser.close()
  await own?.close()
}
