import type { Page } from 'playwright-core'

interface Watched { stoodAfter?: number }

/** Opens several goods one after the other, pausing on the list and on each page as a user would. */
export async function openGoods(page: Page): Promise<{ first: number; later: number }> {
  const cards = page.locator('article')
  await cards.locator('img').nth(3).waitFor()
  const times: number[] = []
  for (let visit = 0; visit < 4; visit++) {
    await page.waitForTimeout(visit ? 700 : 3000)
    const boxes = await Promise.all((await cards.all()).slice(0, 20).map(card => card.boundingBox()))
    const seen = boxes.filter(box => box && box.y > 0 && box.y < 600)
    const card = seen[visit % seen.length]!
    await page.touchscreen.tap(card.x + 80, card.y + 80)
    const time = await page.waitForFunction(() => (window as Watched).stoodAfter)
    times.push(await time.jsonValue() as number)
    await page.waitForTimeout(1000)
    await page.evaluate(() => void delete (window as Watched).stoodAfter)
    await page.getByLabel('返回').last().tap()
    await page.getByText('立即购买').waitFor({ state: 'detached' })
  }
  const [first, ...later] = times
  return { first: first!, later: later.sort((a, b) => a - b)[1]! }
}
