import type { Page } from 'playwright-core'

interface TraceEvent {
  name: string
  pid: number
  tid: number
  /** The processor's time in µs, which others on the machine hardly change. */
  tdur?: number
}

/** What the page's own thread works meanwhile, in milliseconds. */
async function workDuring(page: Page, act: () => Promise<unknown>): Promise<number> {
  const browser = page.context().browser()!
  await browser.startTracing(page, { categories: ['disabled-by-default-devtools.timeline', 'blink.user_timing'] })
  await page.evaluate(() => performance.mark('here'))
  await act()
  const { traceEvents } = JSON.parse(String(await browser.stopTracing())) as { traceEvents: TraceEvent[] }
  const { pid, tid } = traceEvents.find(({ name }) => name === 'here')!
  return traceEvents.filter(event => event.name === 'RunTask' && event.pid === pid && event.tid === tid)
    .reduce((sum, { tdur = 0 }) => sum + tdur / 1000, 0)
}

/** Some 60 goods pass, 100 px a frame; the next ones are asked for on the way. */
export const scrollGoods = (page: Page) => workDuring(page, () => page.locator('.page-scroller, .list').last().evaluate(async list => {
  while (list.scrollTop < 10_000) {
    list.scrollBy(0, 100)
    await new Promise(requestAnimationFrame)
  }
}))

/** A tap on a card, a look at its goods, and back again. */
export async function visitGoods(page: Page) {
  const card = (await page.locator('article').first().boundingBox())!
  const goods = page.getByText('立即购买')
  return workDuring(page, async () => {
    await page.touchscreen.tap(card.x + 80, card.y + 80)
    await goods.waitFor()
    await page.waitForTimeout(800) // Whatever follows the first look is work too.
    await page.getByLabel('返回').last().tap()
    await goods.waitFor({ state: 'detached' })
  })
}
