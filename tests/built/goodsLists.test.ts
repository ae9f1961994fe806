import { expect, test } from 'vitest'
import { openClient } from '../client'
import { tasksDuring } from './tasks'

const count = 2000
const picture = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'

// A crowded machine makes some tasks dearer.
test('2,000 goods scroll past without a stumble, and cost what their data costs', { retry: 2 }, async () => {
  const client = await openClient({
    at: '/pages/custom/custom?params={"template_id":99}',
    signedIn: true,
    prepare({ books }) {
      const { goods } = books.mall
      books.mall.goods = Array.from({ length: count }, (_, n) => ({
        ...goods[n % goods.length]!, id: n + 1, category_id: 1, title: `第${n + 1}件`, main_img: picture,
      }))
      const category = { name: '全部', link_id: 'cls_mall_1', params: { category_id: 1 } }
      books.templates['8/99'] = { global: {}, elements: [{ id: 9901, key: 'ClassifyMenu', data: { category_data: { category_ori: [category] } } }] }
    },
  })
  const { page, devtools, backend } = client
  await devtools.send('Performance.enable')
  await client.see('第1件')
  const loaded = () => backend.sent('postSh_goodsList').length * 20

  async function memory() {
    await page.waitForTimeout(500)
    await devtools.send('HeapProfiler.collectGarbage')
    const { metrics } = await devtools.send('Performance.getMetrics')
    return (name: string) => metrics.find(metric => metric.name === name)!.value
  }

  const tasks = await tasksDuring(client, async () => {
    while (loaded() < 300) {
      await devtools.send('Input.synthesizeScrollGesture', { x: 180, y: 500, yDistance: -3000, speed: 5000, gestureSourceType: 'mouse' })
    }
  })
  expect(Math.max(...tasks)).toBeLessThan(50)

  const before = await memory()
  const rows = count - loaded()
  while (!await page.getByText('没有更多了').count()) {
    await page.evaluate(() => document.querySelector('.page-scroller')!.scrollBy(0, 4000))
    await page.waitForTimeout(50)
  }
  await client.see(`第${count}件`)
  const after = await memory()
  expect(after('Nodes')).toBeLessThan(before('Nodes') * 1.2)
  expect((after('JSHeapUsedSize') - before('JSHeapUsedSize')) / rows).toBeLessThan(1500)

  // Back at the top stands what stood there.
  await page.evaluate(() => document.querySelector('.page-scroller')!.scrollTo(0, 0))
  await client.see('第1件')
})
