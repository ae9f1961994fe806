import { expect, test } from 'vitest'
import { yuan } from '../../backend/money'
import { openClient } from '../client'

test('a year of records renders only the rows near the viewport, and filtering scrolls to the top', async () => {
  const client = await openClient({
    at: '/pages/fund/balance', signedIn: true,
    // All records in one response, as if the user had paged to the end.
    prepare({ books, on }) {
      const child = books.entries.filter(entry => entry.account === 'credit2').reverse().map(({ id, name, amount, after }) => ({
        id, detailed_type_name: name, remarks: '', created_at: '2026-01-01 12:00:00', amount: yuan(amount), amount_prefix: '余额', now_balance: yuan(after),
      }))
      expect(child).toHaveLength(3000)
      on('postReco_surplusDetail').refuse({ code: 200, msg: '', data: { list: [{ child }] } }, 1)
    },
  })
  const { page } = client
  await page.locator('.record').first().waitFor()
  for (const top of [15_000, 205_000]) {
    await page.locator('.page-scroller').last().evaluate((box, to) => box.scrollTo(0, to), top)
    await expect.poll(() => page.locator('.record').first().evaluate(row => row.getBoundingClientRect().top)).toBeGreaterThan(-2000)
    expect(await page.locator('.record').count()).toBeLessThan(100)
  }

  await client.tap('全部类型')
  await page.locator('.van-picker').last().getByText('提现', { exact: true }).tap()
  await client.tap('确认')
  await expect.poll(() => page.locator('.record h3').first().innerText()).toBe('余额提现')
  expect(await page.locator('.records').evaluate(box => box.getBoundingClientRect().top)).toBeGreaterThanOrEqual(0)
})
