import { expect, test } from 'vitest'
import { openClient, type Client } from '../client'

/** Pushes a page and waits until it is rendered. */
async function open({ page }: Client, address: string) {
  const pages = page.locator('.page')
  const before = await pages.count()
  await page.evaluate(to => { location.hash = to }, address)
  await pages.nth(before).waitFor()
}

/** Closes the top page with its back button: the browser's history holds fewer entries than the client's stack. */
async function close(client: Client) {
  const pages = client.page.locator('.page')
  const before = await pages.count()
  await client.page.getByLabel('返回').filter({ visible: true }).last().tap()
  await pages.nth(before - 1).waitFor({ state: 'detached' })
}

test('opening and closing fifty pages leaks no memory, nodes or listeners', async () => {
  const client = await openClient({ at: '/pages/order/list', signedIn: true })
  const { page, devtools } = client
  await devtools.send('Performance.enable')
  await page.emulateMedia({ reducedMotion: 'reduce' })

  async function round() {
    for (let n = 1; n <= 50; n++) await open(client, `/pages/order/list?status=${n}`)
    for (let n = 1; n <= 50; n++) await close(client)
    // The browser's history catches up with a delay and ignores navigation until then.
    await page.waitForFunction(() => history.state.depth === 0)
    await page.waitForLoadState('networkidle')
  }
  /** A performance metric, measured after garbage collection. */
  async function kept(name: string) {
    await devtools.send('HeapProfiler.collectGarbage')
    const { metrics } = await devtools.send('Performance.getMetrics')
    return metrics.find(metric => metric.name === name)!.value
  }

  await round()
  const names = ['JSHeapUsedSize', 'Nodes', 'JSEventListeners']
  const before = await Promise.all(names.map(kept))
  await round()
  for (const [index, name] of names.entries()) {
    expect(before[index]).toBeGreaterThan(0)
    await expect.poll(() => kept(name), { message: name }).toBeLessThan(before[index]! * 1.1)
  }
})
