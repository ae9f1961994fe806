/*
 * Taps through a client from its home page to the list of services and on to single services, and
 * follows one grabbed task into the user's own list. Both tests address pages by their place among
 * the `.page` elements, the last being the one on top, so a page that is still closing would
 * mislead the next step.
 */
import { expect, test } from 'vitest'
import { open } from './hall/hall'

test('leads from the home page to all services, and from there to a service of each card', async () => {
  const client = await open()
  await client.tap('全部服务')
  const entries = [
    ['特权卡', '/privilege/index/index'], ['社区物业', '/property/property/index'], ['手机卡', '/sellingtel/index/index'],
    ['品牌返利', '/task/duomai/index'], ['京东达人', '/creation/index/index'], ['青穗源', '/sansan/green/index'], ['商学院', '/business/index/index'],
  ] as const
  for (const [name, address] of entries) {
    await client.page.locator('.page').last().getByRole('button', { name, exact: true }).tap()
    await client.arrive(address)
    // The third `.page` is the service lying on the home page and the list. Once it is detached,
    // `last()` means the list again.
    await client.page.locator('.page').nth(2).waitFor()
    await client.back()
    await client.page.locator('.page').nth(2).waitFor({ state: 'detached' })
  }
})

test('lets a user who has grabbed a task find it again', async () => {
  const client = await open()
  await client.tap('全部服务')
  await client.tap('任务大厅')
  const tasks = client.page.locator('.page').last().locator('article')
  const grab = client.page.getByText('抢单', { exact: true })
  const task = tasks.filter({ has: grab }).first()
  // The first amount with two decimals, for instance 12.50, serves to recognise the task
  // afterwards. `tasks` is evaluated anew on use, so later it matches the articles of whichever
  // page is then last.
  const [pay] = /\d+\.\d\d/.exec(await task.innerText())!
  await task.locator(grab).tap()
  await client.tap('知道了')
  await client.gone('恭喜！抢单成功！')
  await client.back()
  await client.tap('我的接单')
  await client.arrive('/task/unionMine/work')
  await expect.poll(() => tasks.first().innerText()).toContain(pay)
})
