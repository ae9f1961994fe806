import { expect, it } from 'vitest'
import { seedEntries } from '../../backend/seed/finance'
import { advertBooks } from '../../backend/verticals/hetero'
import { openClient, type Client } from '../client'

const at = '/hetero/incentive/incentive'
const earlier = seedEntries().length
const earned = ({ backend }: Client) => backend.books.entries.slice(earlier).map(({ amount }) => amount / 100)

it('rewards each fully watched video once, up to the daily limit', async () => {
  const client = await openClient({ at, signedIn: true, prepare: ({ books }) => void (advertBooks(books).limit = 2) })
  const { backend } = client
  await client.tap('中途退出')
  await client.see('中途退出,无法获取奖励')
  expect(backend.sent('getHe_pangleCallback')).toHaveLength(0)

  await client.tap('重新观看')
  await client.tap('看完视频')
  await client.see('抽奖次数:+1次')
  expect(earned(client)).toEqual([8])
  await client.tap('观看下一个')
  await client.tap('看完视频')
  await client.tap('先不看了')
  await client.see('今日观看次数已上限')
  expect(await client.page.getByText('观看下一个').filter({ visible: true }).count()).toBe(0)
  expect(earned(client)).toEqual([8, 8])
  expect(backend.sent('getHe_pangleCallback').map(({ params }) => params)).toEqual(Array(2).fill({ type: '1', tower: '1' }))
})

it('reports a reward as unconfirmed when the response is lost, and never resends the request', async () => {
  const client = await openClient({ at, signedIn: true, prepare: ({ on }) => void on('getHe_pangleCallback').lose(1) })
  await client.tap('看完视频')
  await client.see('奖励是否到账，请查看明细')
  expect(client.backend.sent('getHe_pangleCallback')).toHaveLength(1)
  expect(earned(client)).toEqual([8])
})

it('loads no advert once the daily limit is reached', async () => {
  const client = await openClient({ at: '/pages/mine/share', signedIn: true, prepare: ({ books }) => void (advertBooks(books).limit = 0) })
  await client.go(at)
  expect(await client.toast()).toBe('今日观看次数已上限')
  await client.arrive('/pages/mine/share')
  expect(await client.calls('rewardAdvert')).toHaveLength(0)
})

it('retries after a failed load, and completes the task that opened the page', async () => {
  const client = await openClient({ at: '/pages/mine/sign', signedIn: true, prepare: ({ on }) => void on('getHe_pangleUnion').lose(1) })
  await client.page.getByRole('button', { name: '去完成' }).nth(2).tap()
  await client.arrive(`${at}?type=4`)
  await client.tap('重试')
  await client.tap('看完视频')
  await client.see('任务已完成，快去领取奖励吧')
  await client.back()
  await client.page.locator('li', { hasText: '看视频领奖励' }).getByText('领取', { exact: true }).tap()
  await client.see('领取成功，+20积分')
})
