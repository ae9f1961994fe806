import { expect, it } from 'vitest'
import { schoolBooks } from '../../backend/verticals/business'
import { openClient } from '../client'

it('leads from the school\'s home page to an article that can be liked and shared', async () => {
  const client = await openClient({ at: '/business/index/index', signedIn: true })
  const { items } = schoolBooks(client.backend.books)
  const [first] = items
  first!.likes = 9 // Larger numbers are rounded.
  await client.tap('新手入门')
  await client.page.getByRole('tab', { name: '社群运营' }).tap()
  await client.arrive(/article\/list/)
  await client.see('一个群从冷到热的七天')
  await client.page.getByRole('tab', { name: '新手入门' }).tap()
  await client.tap(first!.title)
  await client.tap('点赞9次')
  await client.see('点赞10次')
  expect(first!.fans.size).toBe(1)
  await client.tap('点赞10次')
  await client.see('点赞9次')
  expect(first!.fans.size).toBe(0)
  await client.tap(/^分享420次/)
  await client.see('分享421次')
  expect(JSON.stringify(await client.calls('clipboard'))).toContain(`/school/${first!.id}`)
})

it('does not count a share of an article without a link', async () => {
  const client = await openClient({ at: '/business/article/detail?articleId=100', signedIn: true })
  await client.see('分享420次')
  client.backend.on('getBu_detail').refuse({ code: 200, msg: '', data: { id: 100, title: '无链接', content: '<p>正文</p>', share: 7, praise: 1 } })
  await client.page.reload()
  await client.tap('分享7次')
  expect(await client.toast()).toBe('无效的内容')
  await client.see('分享7次')
  expect(client.backend.sent('postBu_share')).toEqual([])
})

it('shows the level that a locked course requires, and sends guests to log in', async () => {
  const client = await openClient({ at: '/business/search/index', signedIn: true })
  await client.tap('搜索')
  expect(await client.toast()).toBe('请输入搜索关键字')
  await client.page.getByPlaceholder('请输入您想搜索的名称').fill('佣金')
  await client.page.keyboard.press('Enter')
  await client.tap(/^佣金从哪里来/)
  await client.see('限制等级:金牌会员')
  await client.tap('知道了')
  await client.gone('暂未解锁')

  const guest = await openClient({ at: '/business/article/list?cid=11' })
  await guest.tap(/^佣金从哪里来/)
  await guest.arrive(/login/)
})
