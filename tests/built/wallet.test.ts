import { expect, test } from 'vitest'
import { yuan } from '../../backend/money'
import { openClient } from '../client'
import { tasksDuring } from './tasks'

// A crowded machine can make tasks dearer once.
test('a year of records scrolls and filters without a stutter', { retry: 2 }, async () => {
  const client = await openClient({
    at: '/pages/fund/balance', signedIn: true,
    // All at once, as if somebody had paged to the end.
    prepare({ books, on }) {
      const child = books.entries.filter(entry => entry.account === 'credit2').reverse().map(({ id, name, amount, after }) => ({
        id, detailed_type_name: name, remarks: '', created_at: '2026-01-01 12:00:00', amount: yuan(amount), amount_prefix: '余额', now_balance: yuan(after),
      }))
      expect(child).toHaveLength(3000)
      on('postReco_surplusDetail').refuse({ code: 200, msg: '', data: { list: [{ child }] } }, 1)
    },
  })
  const { page, devtools } = client
  await page.locator('.record').first().waitFor()
  const scroller = page.locator('.page-scroller').last()

  /** A fast thumb's way through two hundred rows. */
  async function fling(from: number) {
    await scroller.evaluate((box, top) => box.scrollTo(0, top), from)
    await page.waitForTimeout(1000)
    await devtools.send('HeapProfiler.collectGarbage')
    return tasksDuring(client, () => scroller.evaluate(async box => {
      performance.mark('fling begins')
      for (let frame = 0; frame < 150; frame++) {
        box.scrollBy(0, 100)
        await new Promise(requestAnimationFrame)
      }
      performance.mark('fling ends')
    }), 'fling')
  }
  for (const from of [0, 190_000]) {
    expect(Math.max(...await fling(from))).toBeLessThan(50)
    expect(await page.locator('.record').count()).toBeLessThan(100)
  }

  await client.tap('全部类型')
  await page.locator('.van-picker').last().getByText('提现', { exact: true }).tap()
  const filtering = await tasksDuring(client, async () => {
    await client.tap('确认')
    await expect.poll(() => page.locator('.record h3').first().innerText()).toBe('余额提现')
  })
  expect(Math.max(...filtering)).toBeLessThan(50)
  expect(await page.locator('.records').evaluate(box => box.getBoundingClientRect().top)).toBeGreaterThanOrEqual(0)
})
