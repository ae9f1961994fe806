import { expect, it } from 'vitest'
import { activityBooks } from '../../backend/verticals/activity/books'
import { openClient } from '../client'

const campaign = '/activity/lachine/lachine'

it('rewards invitations in points if so configured, lists all invitees, and offers to invite more', async () => {
  const client = await openClient({ at: campaign, signedIn: true, prepare({ books, on }) {
    activityBooks(books).campaign.award_type = 3
    on('getLa_userList').refuse({ code: 400, msg: '系统繁忙', data: null }, 1)
  } })
  await client.tap('重试')
  await client.see('邀请明细（共10人）')
  await client.see('500 积分/人')
  const total = await client.page.locator('.figures b').allInnerTexts()
  expect(total).toEqual([expect.stringMatching(/^\d+人$/), expect.stringMatching(/^\d+积分$/)])
  await client.tap('立即邀请')
  await client.tap('微信好友')
  await expect.poll(async () => JSON.stringify(await client.calls('weChat'))).toContain(`#${campaign}?incode=VL8074`)
})

it('shows a closed state without a ranking, and shows guests an ended campaign without requesting invitees', async () => {
  const closed = await openClient({ at: '/activity/lachinerank/index', signedIn: true, prepare: ({ books }) => void (activityBooks(books).ranking = undefined) })
  await closed.see('活动暂未开启～')

  const guest = await openClient({ at: campaign, prepare: ({ books }) => void (activityBooks(books).campaign.publicity_status = 1) })
  await guest.see('您还未登录～')
  await guest.tap('已结束,公示期')
  expect(await guest.toast()).toBe('活动已结束,现在公示期~')
  expect(guest.backend.sent('getLa_userList')).toEqual([])
})

it('ranks the top inviters of the current and the previous period', async () => {
  const client = await openClient({ at: '/activity/lachinerank/index', signedIn: true })
  const first = () => client.page.locator('[role=tablist] ~ .row').nth(1).innerText()
  await client.see('发放奖励')
  const now = await first()
  await client.tap('上期排行榜')
  await client.see('预计奖励')
  expect(await first()).not.toBe(now)
  await client.tap('我的团队')
  await client.arrive('/fans/index/index')
})
