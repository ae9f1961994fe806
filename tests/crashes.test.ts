import { expect, it } from 'vitest'
import type { EndpointKey } from '../src/api/endpoints'
import { openClient } from './client'

it.each<[where: string, at: string, endpoint: EndpointKey, data: unknown, title: string, content: string]>([
  ['its template', '/activity/index/seckill', 'getSec_list', [null], '限时秒杀', '去抢购'],
  ['its data mapper', '/creation/vip/index', 'getCa_cardGather', null, '会员中心', '￥'],
])('a page that throws in %s keeps its title and back button, and offers a retry', async (_, at, endpoint, data, title, content) => {
  const client = await openClient({ at, signedIn: true, prepare: backend => backend.on(endpoint).refuse({ code: 200, msg: '', data }) })
  await client.see('加载失败')
  expect(await client.page.getByRole('banner').innerText()).toBe(title)
  expect(await client.page.getByLabel('返回').isVisible()).toBe(true)

  client.backend.on(endpoint).normal()
  await client.tap('重试')
  await client.see(content)
  await client.gone('加载失败')
  await expect(client.close()).rejects.toThrow('TypeError')
})

it('shows a page although a side figure on it can\'t be read', async () => {
  const client = await openClient({
    at: '/sansan/user/index', signedIn: true, prepare: backend => backend.on('getUs_UserInfo').refuse({ code: 200, msg: '', data: null }),
  })
  await client.page.waitForLoadState('networkidle')
  expect(await client.find('加载失败').count()).toBe(0)
  await expect(client.close()).rejects.toThrow('TypeError')
})

it('shows a not-found message when the comment page is opened without a comment', async () => {
  const client = await openClient({ at: '/map/circle/comment', signedIn: true })
  await client.see('评论不存在')
  expect(client.backend.sent('getMa_ReplayList')).toEqual([])
})
