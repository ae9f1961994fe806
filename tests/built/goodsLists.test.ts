import { expect, test } from 'vitest'
import { openClient } from '../client'

const count = 2000
const picture = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'

test('a list of 2,000 goods keeps its node count flat, and grows in memory only by its data', async () => {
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

  async function kept(name: 'Nodes' | 'JSHeapUsedSize') {
    await devtools.send('HeapProfiler.collectGarbage')
    const { metrics } = await devtools.send('Performance.getMetrics')
    return metrics.find(metric => metric.name === name)!.value
  }

  async function scrollUntil(done: () => boolean | Promise<boolean>) {
    while (!await done()) {
      await page.evaluate(() => document.querySelector('.page-scroller')!.scrollBy(0, 4000))
      await page.waitForTimeout(50)
    }
  }

  await scrollUntil(() => loaded() >= 300)
  await page.waitForLoadState('networkidle')
  const [nodes, heap] = [await kept('Nodes'), await kept('JSHeapUsedSize')]
  const rows = count - loaded()
  await scrollUntil(async () => await page.getByText('没有更多了').count() > 0)
  await client.see(`第${count}件`)
  await expect.poll(() => kept('Nodes')).toBeLessThan(nodes * 1.2)
  await expect.poll(() => kept('JSHeapUsedSize')).toBeLessThan(heap + rows * 1500)

  // Scrolling back to the top shows the first goods again.
  await page.evaluate(() => document.querySelector('.page-scroller')!.scrollTo(0, 0))
  await client.see('第1件')
})
