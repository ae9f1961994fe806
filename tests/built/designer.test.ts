import { expect, test } from 'vitest'
import { openClient } from '../client'

test('a page of two hundred blocks scrolls without a stumble on a processor four times slower', async () => {
  const client = await openClient({
    at: '/pages/custom/custom?params={"template_id":9}', signedIn: true, slowProcessor: 4,
    prepare({ books }) {
      const blocks = ['8/1', '8/2'].flatMap(name => books.templates[name]!.elements)
        .filter(({ key }) => !['CustomHead', 'AdWindow', 'GoodsList'].includes(key))
      books.templates['8/9'] = { global: {}, elements: Array.from({ length: 200 }, (_, index) => blocks[index % blocks.length]!) }
    },
  })
  const scroller = client.page.locator('.page-scroller')
  const length = () => scroller.evaluate(box => box.scrollHeight)
  let before = 0
  await expect.poll(async () => before === (before = await length()) && before > 25_000, { timeout: 60_000, interval: 1500 }).toBe(true)

  await client.longTasks()
  await scroller.evaluate(async box => {
    for (let top = 0; top < 20_000; top += 60) {
      box.scrollTop = top
      await new Promise(resolve => requestAnimationFrame(resolve))
    }
  })
  expect(await client.longTasks()).toEqual([])
})
