import { expect, test } from 'vitest'
import { openClient } from '../client'
import { tasksDuring } from './tasks'

/** Marks what the test measures, without a share of the test's own work in it. */
function markSteps() {
  const mark = (name: string) => performance.mark(name)
  window.Worker = class extends Worker {
    constructor(...how: ConstructorParameters<typeof Worker>) {
      mark('storing begins')
      super(...how)
    }
  }
  const { setItem } = Storage.prototype
  Storage.prototype.setItem = function (key, text) {
    setItem.call(this, key, text)
    if (key === 'cityJsonTwo') setTimeout(mark, 300, 'storing ends')
  }
  addEventListener('pointerdown', () => mark('opening begins'), true)
  addEventListener('click', () => requestAnimationFrame(() => setTimeout(mark, 0, 'opening ends')), true)
  addEventListener('touchstart', () => mark('scrolling begins'), true)
  addEventListener('touchend', () => setTimeout(mark, 300, 'scrolling ends'), true)
}

// A crowded machine can make a task dearer once.
test('the region picker keeps a slow phone moving with the tree of the whole country', { retry: 2 }, async () => {
  const client = await openClient({ at: '/pages/developers/developers?section=Colours' })
  const { page, devtools, backend } = client
  await client.see('--brand')
  await page.evaluate(markSteps)

  backend.on('getAd_Json').slow(1000)
  await client.tap('选择')
  const storing = await tasksDuring(client, () => page.waitForTimeout(3000), 'storing')
  // Once in an installation; reading the tree on the page's own thread takes several times that.
  expect(Math.max(...storing)).toBeLessThan(100)

  const button = (await client.find('省市区').boundingBox())!
  const opening = await tasksDuring(client, async () => {
    await page.touchscreen.tap(button.x + 10, button.y + 10)
    await page.waitForTimeout(600)
  }, 'opening')
  expect(opening.reduce((sum, task) => sum + task)).toBeLessThan(100)

  const scrolling = await tasksDuring(client, async () => {
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: number[]) =>
      devtools.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(y => ({ x: 90, y })) })
    await touch('touchStart', 780)
    for (let y = 770; y > 380; y -= 10) await touch('touchMove', y)
    await touch('touchEnd')
    await page.waitForTimeout(400)
  }, 'scrolling')
  expect(Math.max(...scrolling)).toBeLessThan(50)
  expect(await client.find('北京市').evaluate(row => row.getBoundingClientRect().top)).toBeLessThan(100)
})
