import { expect, it } from 'vitest'
import { pointsBooks } from '../../backend/verticals/integral/books'
import { openClient } from '../client'

const start = { signedIn: true, at: '/integral/smoke/index' } as const

it('draws once on a double tap, and shows a prize that is not on the wheel', async () => {
  const client = await openClient({ ...start, prepare: ({ books }) => void (pointsBooks(books).draw.next = [49]) })
  const { books, on } = client.backend
  const response = on('postIn_drawResult').hold()
  const button = client.page.getByRole('button', { name: /^立即/ })
  await button.tap()
  await button.tap()
  expect(await client.toast()).toBe('正在抽奖中，请勿重复点击')
  response.release()
  await client.see('获得神秘大奖')
  expect(client.backend.sent('postIn_drawResult')).toHaveLength(1)
  expect(books.users[1]!.credit1).toBe(268_000 - 20_00)
  await client.tap('我知道了')
  await client.see('可抽奖:2次')
  await client.tap('中奖记录')
  await client.see('抽中神秘大奖')
})

it('stops the wheel at the prize', async () => {
  const client = await openClient({ ...start, prepare: ({ books }) => void (pointsBooks(books).draw.next = [44]) })
  await client.page.getByRole('button', { name: /^立即/ }).tap()
  await client.see('获得蓝牙耳机')
  expect(await client.page.locator('.cell.lit').textContent()).toBe('蓝牙耳机')
})

it.each(['before the response', 'while the wheel turns'])('tells a user who left %s what they have won', async moment => {
  const client = await openClient({ signedIn: true, at: '/pages/mine/mine', prepare: ({ books }) => void (pointsBooks(books).draw.next = [44]) })
  await client.go(start.at)
  const response = client.backend.on('postIn_drawResult').hold()
  await client.page.getByRole('button', { name: /^立即/ }).tap()
  await response.taken
  if (moment === 'while the wheel turns') {
    response.release()
    await client.page.locator('.cell.lit').waitFor()
  }
  await client.back()
  await client.arrive('/pages/mine/mine')
  response.release()
  await client.see('抽奖结果：蓝牙耳机')
})

it('sends a user without draws to the videos that earn more, and lets them draw after that', async () => {
  const client = await openClient({ ...start, prepare({ books }) {
    const { draw } = pointsBooks(books)
    draw.task_type = 2
    draw.left.set('100002', 0)
  } })
  await client.page.getByRole('button', { name: /^立即/ }).tap()
  await client.see('观看视频获取更多抽奖机会')
  await client.tap('前往')
  await client.arrive('/hetero/incentive/incentive')
  expect(client.backend.sent('postIn_drawResult')).toHaveLength(0)
  pointsBooks(client.backend.books).draw.left.set('100002', 1)
  await client.back()
  await client.gone('抽奖次数已用尽')
  await client.see('可抽奖:1次')
})
