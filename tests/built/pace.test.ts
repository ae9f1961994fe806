import { expect, test } from 'vitest'
import { openClient, type Client } from '../client'

/** Opens one more page, and waits until it stands. */
async function open({ page }: Client, address: string) {
  const pages = page.locator('.page')
  const before = await pages.count()
  await page.evaluate(to => { location.hash = to }, address)
  await pages.nth(before).waitFor()
}

/** Closes the page on top by its own button: a browser remembers fewer pages than the client. */
async function close(client: Client) {
  const pages = client.page.locator('.page')
  const before = await pages.count()
  await client.page.getByLabel('返回').filter({ visible: true }).last().tap()
  await pages.nth(before - 1).waitFor({ state: 'detached' })
}

/** Notes when pages slide, and the tasks of that time. */
function watchSlides() {
  const slides: { from: number; to: number }[] = []
  const tasks: { from: number; to: number }[] = []
  const { animate } = Element.prototype
  Element.prototype.animate = function (...how) {
    const motion = animate.apply(this, how)
    const slide = { from: performance.now(), to: Infinity }
    slides.push(slide)
    void motion.finished.catch(() => undefined).then(() => { slide.to = performance.now() })
    return motion
  }
  new PerformanceObserver(list => tasks.push(...list.getEntries().map(({ startTime, duration }) =>
    ({ from: startTime, to: startTime + duration })))).observe({ type: 'longtask' })
  Object.assign(window, { slides, tasks })
}

// A busy machine can hold anything up once; a page that stumbles does so each time.
test('pages slide without a stumble on a processor four times slower', { retry: 2 }, async () => {
  const client = await openClient({ at: '/pages/order/list', signedIn: true, slowProcessor: 4 })
  const { page } = client
  await page.waitForLoadState('networkidle')
  await page.evaluate(watchSlides)
  for (const status of [1, 2, 3]) {
    await open(client, `/pages/order/list?status=${status}`)
    await page.waitForTimeout(600)
  }
  await close(client)
  await page.waitForTimeout(600)

  const { slides, tasks } = await page.evaluate(() => {
    const { slides, tasks } = window as unknown as Record<'slides' | 'tasks', { from: number; to: number }[]>
    return { slides, tasks }
  })
  expect(slides).toHaveLength(8)
  // The task that draws the new page and sets it moving ends before the first frame of the slide.
  const during = tasks.filter(task => slides.some(slide => task.from > slide.from && task.from < slide.to))
  expect(during.map(task => Math.round(task.to - task.from))).toEqual([])
})

test('fifty pages opened and closed leave nothing behind', async () => {
  const client = await openClient({ at: '/pages/order/list', signedIn: true })
  const { page, devtools } = client
  await devtools.send('Performance.enable')
  await page.emulateMedia({ reducedMotion: 'reduce' })

  async function round() {
    for (let n = 1; n <= 50; n++) await open(client, `/pages/order/list?status=${n}`)
    for (let n = 1; n <= 50; n++) await close(client)
    await page.waitForTimeout(1000)
    await devtools.send('HeapProfiler.collectGarbage')
    const { metrics } = await devtools.send('Performance.getMetrics')
    return (name: string) => metrics.find(metric => metric.name === name)!.value
  }

  const before = await round()
  const after = await round()
  for (const name of ['JSHeapUsedSize', 'Nodes', 'JSEventListeners']) {
    expect(after(name), name).toBeGreaterThan(0)
    expect(after(name) / before(name), name).toBeLessThan(1.1)
  }
})
