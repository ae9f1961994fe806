import { expect, test } from 'vitest'
import { openClient } from '../client'
import { tasksDuring } from './tasks'

/** Marks the time from a finger's touch until price and picture are drawn as the backend tells them. */
function markOpening() {
  const watcher = new MutationObserver(() => {
    const page = [...document.querySelectorAll('.page')].at(-1)!
    if (!page.querySelector('.prices .price') || !page.querySelector('.pictures img')) return
    watcher.disconnect()
    requestAnimationFrame(() => performance.mark('opening ends'))
  })
  addEventListener('pointerdown', () => {
    performance.mark('opening begins')
    watcher.observe(document.body, { childList: true, subtree: true })
  }, { capture: true, once: true })
}

// A crowded machine makes the same work dearer, never cheaper.
test('from a tap on a card to price and picture of its goods it is little work', { retry: 4 }, async () => {
  const client = await openClient({ at: '/pages/index/index', signedIn: true })
  const card = client.page.locator('.goods-card').first()
  await card.waitFor()
  await client.page.waitForTimeout(3000) // somebody looks at the goods before choosing some
  await client.page.evaluate(markOpening)
  const tasks = await tasksDuring(client, async () => {
    await card.tap()
    await client.page.waitForTimeout(1500)
  }, 'opening')
  expect(tasks.length).toBeGreaterThan(3)
  expect(tasks.reduce((sum, task) => sum + task)).toBeLessThan(300)
})
