import { expect, test } from 'vitest'
import { openClient } from '../client'

const photo = Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==', 'base64')

test('a page of two hundred blocks scrolls without a stumble on a processor four times slower', async () => {
  const client = await openClient({
    at: '/pages/about/about', signedIn: true, slowProcessor: 4,
    prepare({ books }) {
      const blocks = ['8/1', '8/2'].flatMap(name => books.templates[name]!.elements)
        .filter(({ key }) => !['CustomHead', 'AdWindow', 'GoodsList'].includes(key))
      books.templates['8/9'] = { global: {}, elements: Array.from({ length: 200 }, (_, index) => blocks[index % blocks.length]!) }
    },
  })
  // Operators' pictures are bitmaps. The backend's drawings would cost the processor many times as much.
  await client.page.route('**/uploads/image/**', route => route.fulfill({ contentType: 'image/png', body: photo }))
  await client.page.evaluate(() => { location.hash = '/pages/custom/custom?params={"template_id":9}' })

  const scroller = client.page.locator('.page-scroller').last()
  const length = () => scroller.evaluate(box => box.scrollHeight)
  let before = 0
  await expect.poll(async () => before === (before = await length()) && before > 25_000, { timeout: 60_000, interval: 1500 }).toBe(true)

  // What stumbles does so each time; a busy machine doesn't.
  const stumbles: number[][] = []
  while (stumbles.length < 3 && stumbles.at(-1)?.length !== 0) {
    await client.longTasks()
    await scroller.evaluate(async box => {
      for (let top = 0; top < 20_000; top += 60) {
        box.scrollTop = top
        await new Promise(resolve => requestAnimationFrame(resolve))
      }
    })
    stumbles.push(await client.longTasks())
  }
  expect(stumbles.at(-1)).toEqual([])
})
