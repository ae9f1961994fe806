import { expect, test } from 'vitest'
import { openClient } from '../client'

test('the client starts', async () => {
  const { backend } = await openClient()
  await expect.poll(() => backend.sent('getCo_DefaultConfig').length).toBeGreaterThan(0)
})

test('the client opens a page and navigates back', async () => {
  const client = await openClient({ at: '/pages/order/list?status=1', signedIn: true })
  await client.page.getByLabel('返回').waitFor()
  await client.go('/pages/about/about')
  await client.page.locator('.page').nth(1).waitFor()
  await client.back()
  await client.arrive('/pages/order/list?status=1')
})
