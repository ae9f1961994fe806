/**
 * A picture of any page, and what the browser complained about:
 *   npx tsx scripts/shot.ts "/pages/order/list?status=1" /tmp/orders.png
 *     --signed-in      as the test user
 *     --ios            on an iPhone
 *     --tap 文字        taps what reads so, in the order given
 *     --scroll 600     scrolls the page down
 *     --full           the whole length of the page
 * BASE_URL names a running `npm start`, which answers quicker than one started for the picture.
 */
import { parseArgs } from 'node:util'
import { chromium } from 'playwright-core'
import { toFragment } from '../src/stack/address'
import { phoneScreen } from '../tests/phone'
import { findChromium } from './setup.mjs'

const { values: wish, positionals: [address = '', file = 'page.png'] } = parseArgs({
  allowPositionals: true,
  options: {
    'signed-in': { type: 'boolean' },
    ios: { type: 'boolean' },
    tap: { type: 'string', multiple: true, default: [] },
    scroll: { type: 'string' },
    full: { type: 'boolean' },
  },
})

const own = process.env.BASE_URL ? undefined : await import('./development').then(({ startDevelopment }) => startDevelopment())
const base = new URL(own?.url ?? process.env.BASE_URL!).origin
const browser = await chromium.launch({ executablePath: findChromium() })
const page = await browser.newPage(phoneScreen)
page.on('pageerror', error => console.log(error.stack ?? String(error)))
page.on('console', message => {
  if (['error', 'warning'].includes(message.type())) console.log(`${message.type()}: ${message.text()} ${message.location().url}`)
})

/** Until nothing is on its way any more, neither data nor a sliding page. */
const settle = async () => {
  await page.waitForLoadState('networkidle', { timeout: 10_000 }).catch(() => console.log('Requests are still running.'))
  await page.waitForTimeout(500)
}

try {
  await page.goto(`${base}/${wish['signed-in'] ? 'signed-in' : ''}${wish.ios ? '?phone=ios' : ''}${address && toFragment(address)}`)
  await settle()
  for (const text of wish.tap) {
    await page.getByText(text).filter({ visible: true }).last().tap({ timeout: 5000 })
    await settle()
  }
  // The page on top is the last one that is drawn.
  const scroller = page.locator('.page-scroller').filter({ visible: true }).last()
  if (wish.full) {
    const hidden = await scroller.evaluate(box => box.scrollHeight - box.clientHeight)
    await page.setViewportSize({ width: 375, height: 812 + hidden })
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
