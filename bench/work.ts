import type { Page } from 'playwright-core'

interface TraceEvent {
  name: string
  pid: number
  tid: number
  /** CPU time in µs, which other load on the machine hardly affects. */
  tdur?: number
}

/** The CPU time of the page's main thread during `act`, in milliseconds. */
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

/** Scrolls past about 60 goods at 100 px per frame, loading more pages on the way. */
export const scrollGoods = (page: Page) => workDuring(page, () => page.locator('.page-scroller, .list').last().evaluate(async list => {
  while (list.scrollTop < 10_000) {
    list.scrollBy(0, 100)
    await new Promise(requestAnimationFrame)
  }
}))

/** Taps a card, waits on the goods page, and goes back. */
export async function visitGoods(page: Page) {
  const card = (await page.locator('article').first().boundingBox())!
  const goods = page.getByText('立即购买')
  return workDuring(page, async () => {
    await page.touchscreen.tap(card.x + 80, card.y + 80)
    await goods.waitFor()
    await page.waitForTimeout(800) // Includes the work after the first render.
    await page.getByLabel('返回').last().tap()
    await goods.waitFor({ state: 'detached' })
  })
}
