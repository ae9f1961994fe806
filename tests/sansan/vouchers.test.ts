import { expect, it } from 'vitest'
import { voucherBooks } from '../../backend/verticals/sansan/vouchers'
import { openClient, type ClientOptions } from '../client'
import { lookAtLast } from '../mall'

async function openSale(prepare?: ClientOptions['prepare']) {
  const client = await openClient({ at: '/sansan/increment/index', signedIn: true, prepare })
  await client.tap('转出')
  await client.see('当前持有券：445.5')
  const { user } = client
  const [balance, records] = [user.credit2, voucherBooks(client.backend.books).held.length]
  return {
    ...client,
    fill: (count: string) => client.page.getByPlaceholder('请输入转出数量').fill(count),
    /** The vouchers sold since the client opened, in hundredths, and the proceeds. */
    sold: () => [voucherBooks(client.backend.books).held.slice(records).map(({ amount }) => amount), user.credit2 - balance],
  }
}

it.each([
  ['on a double tap', undefined],
  ['when the response is lost', ({ on }) => void on('postSanIn_sellIncrementGold').lose(1), true],
] satisfies [string, ClientOptions['prepare'], lost?: true][])('sells vouchers at the day\'s price, once, %s', async (_, prepare, lost?) => {
  const client = await openSale(prepare)
  for (const [count, complaint] of [['', '请输入要卖出的数量'], ['0', '请输入要卖出的数量'], ['445.51', '超出最大股券持有量']]) {
    await client.fill(count!)
    await client.tap('立即转出')
    expect(await client.toast()).toBe(complaint)
  }
  await client.fill('3')
  await client.see('3.75元')
  await client.tapTwice(client.page.getByRole('button', { name: '立即转出' }))
  await client.see('当前持有券：442.5')
  if (lost) await lookAtLast(client, () => client.tap('立即转出'), '/sansan/increment/record?type=2')
  expect(client.sold()).toEqual([[-3_00], 3_75])
})

it('filters income by source and day, and holdings by direction', async () => {
  const client = await openClient({ at: '/sansan/increment/record', signedIn: true })
  const rows = client.page.locator('.record')
  await client.tap('全部类型')
  await client.tap('后台充值')
  await client.gone('省代理')
  await client.see('-20')
  await client.tap('日期筛选')
  await client.tap('确定')
  await client.see('暂时没有数据哦~')
  const day = new Date(Date.now() + 8 * 3_600_000).toISOString().slice(0, 10)
  expect(client.backend.sent('getSanIn_incrementGoldList').at(-1)!.params).toMatchObject({ change_type: '15', start_time: day, end_time: day })

  await client.go('/sansan/increment/record?type=2')
  await client.tap('转出')
  await client.gone('增值金释放')
  expect(await rows.filter({ visible: true }).first().innerText()).toMatch(/^转出到余额\n-/)
})

it('shows a message and goes back when the user is in no provincial team', async () => {
  const client = await openClient({
    at: '/sansan/provincial/recommend', signedIn: true,
    prepare: ({ on }) => void on('getSanIn_proStatistics').refuse({ code: 400, msg: '您还不是省团成员' }),
  })
  await client.see('您还不是省团成员')
  await client.tap('确定')
  await client.arrive('/pages/index/index')
  expect(client.backend.sent('getSanIn_proRecommendList')).toEqual([])
})
