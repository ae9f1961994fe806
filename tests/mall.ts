import { expect } from 'vitest'
import type { CheckoutLine } from '../src/kits/goods/checkoutLines'
import type { Client } from './client'

export const checkout = '/pages/order/confirmOrder'

/** The storage contents for a checkout of these SKUs. A SKU's id is its goods id followed by two digits. */
export const ordering = (...skus: [id: number, number: number][]) => ({
  orderArr: JSON.stringify(skus.map(([id, number]): CheckoutLine => (
    { goods_id: Math.floor(id / 100), goods_sku_id: id, number, price: '', weight: 0, spid: '', cart_id: '' }
  ))),
})

export async function enterPassword(client: Client, password = '123456') {
  await client.see('请输入交易密码')
  for (const digit of password) await client.page.getByRole('button', { name: digit, exact: true }).tap()
}

/** Pays from the balance. The payment sheet must be open. */
export async function payFromBalance(client: Client) {
  await client.tap(/^余额支付/)
  await client.tap('立即支付')
  await enterPassword(client)
}

/** Pays in the mini program, which takes the money but doesn't report back. */
export async function payInMiniProgram(client: Client) {
  await client.tap(/^微信小程序/)
  await client.tap('立即支付')
  await client.tap('支付并返回')
}

/** Tells the client that nothing was paid in the mini program: it asks before another payment, for ten seconds after the return. */
export async function denyPayment(client: Client) {
  const question = client.page.getByText('上一笔没有收到结果，可能已成功').filter({ visible: true })
  await question.or(client.page.locator('.pay, .keys').filter({ visible: true })).first().waitFor()
  if (await question.count()) await client.tap('继续')
}

/**
 * Lets the first request to `path` reach the backend, then drops its response and all further requests. Returns a function that restores
 * the network.
 */
export async function cutOff({ page }: Client, path: RegExp) {
  let off = false
  await page.route(({ pathname }) => off || path.test(pathname), async route => {
    if (route.request().resourceType() !== 'fetch') return route.continue()
    if (!off) {
      off = true
      await route.fetch()
    }
    await route.abort()
  })
  return () => void (off = false)
}

/** After a lost response: tries again, and looks at the records when the client asks about the last request. */
export async function lookAtLast(client: Client, tryAgain: () => Promise<unknown>, records: string) {
  await client.see(/暂时无法确认(支付)?结果/)
  await viewLast(client, tryAgain, records)
}

/** Tries again, and looks at the records when the client asks about the last request. */
export async function viewLast(client: Client, tryAgain: () => Promise<unknown>, records: string) {
  await tryAgain()
  await client.see('上一笔没有收到结果，可能已成功')
  await client.tap('去查看')
  await client.arrive(records)
}

/** The active order tab; its neighbours are rendered off screen. */
export const shownTab = ({ page }: Client) => page.locator('[role=tabpanel]:not([inert])')

/** Opens a tab, and waits for its list response and for the slide to end. */
export async function openTab(client: Client, name: string) {
  const answer = client.page.waitForResponse(/\border[-/]list|-orders/)
  await client.page.getByRole('tab', { name }).tap()
  await answer
  await expect.poll(async () => (await shownTab(client).boundingBox())?.x).toBe(0)
}

/** Selects an option in the open picker, and confirms. */
export async function pickOption(client: Client, name: string) {
  const option = client.page.locator('.van-picker-column__item').getByText(name, { exact: true })
  await option.tap()
  await expect.poll(() => option.locator('..').getAttribute('class')).toContain('selected')
  await client.tap('确认')
}
