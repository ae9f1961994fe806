/*
 * Drives the bounty task pages through a client and compares what they show with the books of the
 * backend behind them. `open` starts on one task with its submissions emptied, so a test can count
 * them from zero; `fill` completes the form, and the test then submits and reads the toast.
 * Failures are arranged per endpoint, before the step that triggers them, and for a single
 * request, so that a retry in the same test can succeed. The list of submissions has a test with
 * its own opening and its own books.
 */
import { describe, expect, it } from 'vitest'
import { bountyBooks } from '../../backend/verticals/task/bounties'
import { openClient, type Client, type ClientOptions } from '../client'
import { openTab, shownTab } from '../mall'

/** Opens the task that has every kind of field. The user has already seen the guide, and there are no submissions yet. */
const open = (options: ClientOptions = {}) => openClient({
  at: '/task/broker/detail?id=201', signedIn: true, stored: { brokerFalg: 1 }, answers: { 'permissions': 1, 'album.choosePictures': ['data:image/png,A', 'data:image/png,B'] },
  ...options,
  // This stands after the spread options, so a caller's `prepare` does not replace it but is run
  // from inside it. The submissions are emptied first, which lets the caller's `prepare` build on
  // an empty list.
  prepare(backend) {
    bountyBooks(backend.books).submissions = []
    options.prepare?.(backend)
  },
})

/**
 * The keys are the labels of the form fields. Filling and the later comparison both loop over
 * them, so an entry added here is typed and checked without further changes.
 */
const texts = { 手机号: '13900001207', 姓名: '李桐', 备注1: '梧桐便利店', 备注2: '文三路 128 号' }
const field = ({ page }: Client, label: string) => page.getByLabel(label)

/**
 * Leaves the form complete but not submitted. The default album answer holds two pictures, so
 * waiting for index 1 means that both are listed before a test goes on.
 */
async function fill(client: Client) {
  for (const [label, text] of Object.entries(texts)) await field(client, label).fill(text)
  await client.tap('选择图片')
  await client.page.locator('li img').nth(1).waitFor()
}

it('pays the reward once the proof has passed review', async () => {
  const client = await open()
  const { user, backend: { books } } = client
  const own = bountyBooks(books)
  // The balance is copied as a number now, because the reward changes the same `user` object. The
  // last line compares only the difference, whatever the starting balance was.
  const before = user.credit3
  await fill(client)
  await client.tap('提交审核')
  expect(await client.toast()).toBe('提交成功，请等待审核')
  await expect.poll(client.address).not.toMatch(/broker/)
  const [submission] = own.submissions
  expect(submission!.proof).toMatchObject({ mobile: '13900001207', name: '李桐', text1: '梧桐便利店', text2: '文三路 128 号' })
  // The pictures travel as one comma-separated string, so two pictures must give two parts.
  expect(submission!.proof.imgea.split(',')).toHaveLength(2)

  await client.go('/task/broker/order')
  await client.see(submission!.order_no)
  // Set only after the order has been seen in the list. The tab opened next is then expected to
  // hold it as approved, with the commission paid.
  own.pace = 0
  await openTab(client, '审核通过')
  await client.tap(submission!.task.title)
  await client.arrive(/orderDetail/)
  await client.see('梧桐便利店')
  expect(user.credit3 - before).toBe(submission!.task.commission)
})

// The text of a refusal can be in `data.errMsg` with an empty `msg`, or in `msg` with no data at
// all. Both must lead to the same toast.
it.each([
  ['with data', { code: 500, msg: '', data: { errMsg: '该手机号已参加' } }], ['without data', { code: 400, msg: '该手机号已参加', data: null }],
])('keeps all input when the backend refuses %s', async (_, envelope) => {
  const client = await open({ prepare: ({ on }) => on('postTa_sqTaskSubmitTask').refuse(envelope, 1) })
  await fill(client)
  // Taken before the tap, so that timers started by the submission can be run forward by 2000 ms
  // below instead of being waited for.
  await client.takeClock()
  await client.tap('提交审核')
  expect(await client.toast()).toBe('该手机号已参加')
  await client.page.clock.runFor(2000) // After a success the page would have closed by now.
  for (const [label, text] of Object.entries(texts)) expect(await field(client, label).inputValue()).toBe(text)
  expect(await client.page.locator('li img').count()).toBe(2)
  await client.tap('提交审核')
  await expect.poll(() => bountyBooks(client.backend.books).submissions.length).toBe(1)
  // Still two uploads after two submissions: the retry reuses the pictures that were uploaded for
  // the refused one.
  expect(client.backend.sent('postMa_uploadFile')).toHaveLength(2)
})

it('asks before a proof is submitted again after a lost response', async () => {
  // Only the response is lost. The backend has recorded the submission, which is why the last
  // check finds one although the user saw an error.
  const client = await open({ prepare: ({ on }) => on('postTa_sqTaskSubmitTask').lose(1) })
  await fill(client)
  await client.tap('提交审核')
  expect(await client.toast()).toBe('网络状态不好~暂时无法确认结果')
  // The second tap brings up a warning instead of sending again. Following it to the list shows
  // the first submission waiting for review.
  await client.tap('提交审核')
  await client.see('上一笔没有收到结果，可能已成功')
  await client.tap('去查看')
  await client.see('待审核')
  expect(bountyBooks(client.backend.books).submissions).toHaveLength(1)
})

it('reports missing fields, keeps the uploaded pictures, and resets the form for another task', async () => {
  // Of the two chosen pictures the first upload fails and the other succeeds, so the toast counts
  // one failure and one image stays in the form.
  const client = await open({ prepare: ({ on }) => on('postMa_uploadFile').refuse({ code: 400, msg: '图片过大', data: null }, 1) })
  // Missing fields are reported one at a time, the name before the mobile number, so filling in
  // one brings up the message for the next.
  await client.tap('提交审核')
  expect(await client.toast()).toBe('请填写姓名')
  await field(client, '姓名').fill('李桐')
  await client.tap('提交审核')
  expect(await client.toast()).toBe('请填写手机号')
  await client.tap('选择图片')
  expect(await client.toast()).toBe('1张上传失败')
  expect(await client.page.locator('li img').count()).toBe(1)

  // What is typed while the next task loads would be lost.
  const next = client.backend.on('getTa_sqTaskGetTasksDetail').hold()
  await client.tap('换一个')
  await next.taken
  await client.see('加载中')
  expect(await client.page.locator('form').evaluate((form: HTMLElement) => form.inert)).toBe(true)
  next.release()
  await client.see('加油站会员拉新')
  await expect.poll(() => field(client, '姓名').inputValue()).toBe('')
  expect(await client.page.locator('li img').count()).toBe(0)

  // Code 200 without data is a successful answer that names no other task, so the user gets a
  // message about that.
  client.backend.on('getTa_sqTaskGetOneTask').refuse({ code: 200, msg: '', data: null }, 1)
  await client.tap('换一个')
  await client.see('暂无其他任务')
})

describe('a newcomer', () => {
  it('is shown the guide once', async () => {
    // The empty store replaces the default one as a whole, so `brokerFalg` is missing and the
    // guide appears.
    const client = await open({ stored: {} })
    for (const button of ['下一步', '下一步', '下一步', '完成']) await client.tap(button)
    await client.tap('换一个')
    await client.see('加油站会员拉新')
    await client.gone('下一步')
    expect(await client.stored('brokerFalg')).toBe(1)
  })

  it('without an account is asked to log in', async () => {
    // The form is empty as well, yet the toast is about logging in: that check comes before the
    // one for missing fields.
    const client = await open({ signedIn: false })
    await client.tap('提交审核')
    expect(await client.toast()).toBe('你还未登录')
    await client.arrive('/pages/login/login')
  })
})

it('shows a reason only for rejected submissions, and returns to the previous tab', async () => {
  const client = await openClient({
    at: '/task/broker/order', signedIn: true,
    prepare({ books }) {
      const own = bountyBooks(books)
      const mine = own.submissions.filter(({ user }) => user === '100002')
      // Replaces the user's submissions with two copies of the first, which must exist, and keeps
      // those of other users. The approved copy has an old reason that must stay hidden; the
      // rejected copy has one that must be shown. Its 300 `extraPoints` appear as 3积分, and an
      // `extra` of 0 adds no amount of money.
      own.submissions = [...own.submissions.filter(({ user }) => user !== '100002'),
        { ...mine[0]!, id: 91, order_status: 1, reason: '旧的原因' }, { ...mine[0]!, id: 92, order_status: 2, reason: '截图不完整', extra: 0, extraPoints: 300 }]
    },
  })
  await openTab(client, '审核通过')
  await client.page.getByRole('tab', { name: '团队订单' }).tap()
  await client.see('用户昵称:')
  await client.page.getByRole('tab', { name: '我的订单' }).tap()
  // Waits for content first, because an empty tab would also contain no reason.
  await expect.poll(() => shownTab(client).innerText()).toContain('提交时间')
  expect(await shownTab(client).innerText()).not.toContain('原因')
  await openTab(client, '审核驳回')
  await expect.poll(() => shownTab(client).innerText()).toMatch(/额外佣金:\s*3积分\s*驳回原因:\s*截图不完整/)
})
