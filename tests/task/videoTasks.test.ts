/*
 * Plays a user of the video task pages against a test backend: claiming and submitting tasks,
 * binding and switching accounts, reading the orders. Each test opens a client of its own, acts by
 * visible text or role, and compares the page or its storage with what is expected, often with the
 * backend's books too. `videoBooks` gives the live task and account lists, so a test can arrange
 * them in `prepare` or change them while the client runs. `gain` must come before a submission, as
 * it claims the task to submit.
 */
import { describe, expect, it } from 'vitest'
import { videoBooks } from '../../backend/verticals/task/videoTasks'
import { openClient, type Client, type ClientOptions } from '../client'
import { holdBack } from '../late'
import { signIn } from '../phone'

const home = '/task/tiktok/index'
const link = 'https://v.douyin.com/newname9/'

/** Opens the page for a user who has already seen the instructions. */
const open = (options: ClientOptions = {}) =>
  openClient({ at: home, signedIn: true, ...options, stored: { tiktokTips: 1, ...options.stored } })

/**
 * A type has to be picked first, since claiming without one only yields a toast. Once the ID
 * shows, the claimed task stands at the front of the backend's list, where the tests read it.
 */
async function gain(client: Client, type = '点赞') {
  await client.page.getByRole('button', { name: '任务类型' }).tap()
  await client.page.getByRole('radio', { name: type }).tap()
  await client.tap('获取任务')
  await client.see('任务ID')
}

it('rewards a like task that was claimed, done and submitted', async () => {
  // With an empty list at the start, the claimed task is the sole entry, so `[task]` below can't
  // pick up a seeded one.
  const client = await open({ prepare: ({ books }) => void (videoBooks(books).tasks = []) })
  const { user } = client
  const books = videoBooks(client.backend.books)
  // Copied as numbers before the reward, because the backend changes `user` itself.
  const { credit1, credit3 } = user
  await client.tap('获取任务')
  expect(await client.toast()).toBe('请选择任务类型')
  await gain(client)
  await client.see(/\d秒后可获取任务/)
  const [task] = books.tasks
  await client.tap('提交订单')
  await client.go('/task/tiktok/order') // Leaving the page doesn't hold up the submission.
  await expect.poll(() => task!.status).toBe(1)
  books.pace = 0
  await client.page.getByRole('tab', { name: '任务成功' }).tap()
  await client.see(task!.task_id)
  expect([user.credit1, user.credit3]).toEqual([credit1 + task!.self_point, credit3 + task!.self_price])
})

describe('a submission', () => {
  // The reason stands either in `data.errMsg` beside an empty `msg`, or in `msg` beside null
  // `data`. Both must reach the toast.
  it.each([['with data', { code: 500, msg: '', data: { errMsg: '未检测到点赞' } }], ['without data', { code: 400, msg: '未检测到点赞', data: null }]])(
    'that is refused %s shows the reason, and can be sent again', async (_, envelope) => {
      // The 1 limits the refusal to one request, so the second tap below is accepted.
      const client = await open({ prepare: ({ on }) => on('postTa_tiSubmit').refuse(envelope, 1) })
      await gain(client)
      await client.tap('提交订单')
      expect(await client.toast()).toBe('未检测到点赞')
      await client.tap('提交订单')
      await client.see('订单已提交')
    },
  )

  it('that is refused doesn\'t count as submitted because another bound account has done the task', async () => {
    const client = await open({ prepare: ({ on }) => on('postTa_tiSubmit').refuse({ code: 400, msg: '未检测到点赞' }) })
    await gain(client)
    const { tasks } = videoBooks(client.backend.books)
    // The copy shares the task's ID but has another `dy_uid`, and stands first in the list. A
    // lookup by ID alone would find its status 1 and take the refused task for a submitted one.
    tasks.unshift({ ...tasks[0]!, dy_uid: 'another', status: 1, submitted_at: Date.now() })
    await client.tap('提交订单')
    expect(await client.toast()).toBe('未检测到点赞')
    expect(await client.page.getByRole('button', { name: '订单已提交' }).count()).toBe(0)
  })

  it('is looked up when its response is lost', async () => {
    const client = await open({ prepare: ({ on }) => on('postTa_tiSubmit').lose(1) })
    await gain(client)
    await client.tap('提交订单')
    await client.page.getByRole('button', { name: '订单已提交' }).waitFor()
    // One request means that the client learned the result by asking for it, not by submitting
    // again.
    expect(client.backend.sent('postTa_tiSubmit')).toHaveLength(1)
  })
})

it('restores a claimed task for five minutes', async () => {
  const client = await open()
  await gain(client, '关注')
  const { task_id } = videoBooks(client.backend.books).tasks[0]!
  await client.page.reload()
  await client.see(task_id)
  // Without `exact`, a countdown such as "5秒后可获取任务" would match as well.
  await client.page.getByRole('button', { name: '获取任务', exact: true }).waitFor()
  await client.page.evaluate(() => {
    // Ages the stored task by 300,000 ms, the whole five minutes, instead of waiting. The reload
    // afterwards makes the client read it again.
    const task = JSON.parse(localStorage.tiktokTask)
    localStorage.tiktokTask = JSON.stringify({ ...task, time: task.time - 300_000 })
  })
  await client.page.reload()
  // Waited for first: on a page that is still empty, `gone` would prove nothing.
  await client.see('请选择')
  await client.gone(task_id)
})

it('offers to copy the URL when the app cannot be opened', async () => {
  const client = await open({ answers: { 'apps.open': false, 'clipboard.write': true } })
  await gain(client)
  await client.tap('跳转APP')
  await client.see('抖音打开失败，请复制网址到浏览器打开~')
  await client.tap('复制网址')
  expect(await client.toast()).toBe('内容已复制')
  expect((await client.calls('clipboard')).at(-1)!.args).toEqual([expect.stringMatching(/^https:\/\/www\.douyin\.com\/video\//)])
})

describe('when another user takes over the phone,', () => {
  it.each(['the first user has logged out', 'the first session has ended'])('no account data remains after %s', async how => {
    const client = await open()
    const { books } = client.backend
    // The last account is the one in use, so its nickname is what could be left on the page.
    const [account] = videoBooks(books).accounts.slice(-1)
    await gain(client)
    if (how.endsWith('out')) {
      await client.go('/pages/set/set')
      await client.tap('退出账号')
      await client.tap('确定')
    } else {
      // The client still holds its login, but the backend no longer knows it. Opening the next
      // page brings this to light.
      books.sessions.clear()
      await client.go('/task/tiktok/order')
    }
    await expect.poll(() => client.stored('tiktokInfo')).toBeNull()
    await client.arrive('/pages/index/index')

    // Signs the third user in through the storage. The function runs in the browser, so the
    // entries are passed as an argument, and only the reload makes the client use them.
    await client.page.evaluate(kept => {
      for (const [key, value] of Object.entries(kept)) localStorage[key] = JSON.stringify(value)
    }, signIn(books, books.users[2]))
    await client.page.reload()
    await client.go(home)
    await client.see('您的抖音个人主页链接')
    await client.gone(account!.dy_nickname)
    await client.page.getByLabel('抖音个人主页链接').fill(link)
    await client.tap('查询抖音账号')
    await client.tap('绑定抖音账号')
    await client.see('切换抖音号')
    await client.see('请选择')
    await client.gone('任务ID')
  })
})

it('keeps a typed link while the user reads how to find it', async () => {
  const client = await open({ prepare: ({ books }) => void (videoBooks(books).accounts = []) })
  const field = client.page.getByLabel('抖音个人主页链接')
  await field.fill(link)
  await client.tap('链接获取步骤')
  await client.arrive('/task/tiktok/rich')
  const account = holdBack(client, 'getTa_tiUserInfo')
  await client.back()
  await account.asked
  // A response is delivered only once the pages have stopped sliding.
  await expect.poll(() => client.page.locator('.page').count()).toBe(1)
  // The late answer holds no account, and must not reset the form with the typed link.
  await account.arrive()
  expect(await field.inputValue()).toBe(link)
})

describe('bound accounts', () => {
  it('can be switched, and an unbound one does no more tasks', async () => {
    const client = await open()
    const [first, second] = videoBooks(client.backend.books).accounts
    await client.see(second!.dy_nickname)
    await gain(client)
    await client.tap('切换抖音号')
    await client.page.locator('article', { hasText: first!.dy_nickname }).getByText('选择').tap()
    await client.arrive(home)
    await client.see(first!.dy_nickname)
    await client.gone('任务ID')

    // The order matters: the first account has just been chosen, and unbinding it makes the second
    // one current, which the next round expects to see. With both gone, the page asks for a link
    // again.
    for (const { dy_nickname, dy_uid } of [first!, second!]) {
      await client.see(dy_nickname)
      await client.tap('切换抖音号')
      await client.page.locator('article', { hasText: dy_uid }).getByText('解绑').tap()
      await client.tap('确定解绑')
      await expect.poll(() => client.page.locator('article', { hasText: dy_uid }).count()).toBe(0)
      await client.back()
      await client.arrive(home)
    }
    await client.see('您的抖音个人主页链接')
  })

  it('are added from a looked-up link, once, even if the response is lost', async () => {
    const client = await open({
      at: '/task/tiktok/bind', answers: { 'clipboard.read': link }, prepare: ({ on }) => on('postTa_tiBind').lose(1),
    })
    await client.tap('查询抖音账号')
    expect(await client.toast()).toBe('请输入主页链接')
    await client.tap('粘贴')
    await client.tap('查询抖音账号')
    await client.tap('绑定抖音账号')
    await expect.poll(client.address).not.toBe('/task/tiktok/bind')
    // The two seeded accounts and the new one. The lost response must neither hide the binding nor
    // cause a second request.
    expect(videoBooks(client.backend.books).accounts).toHaveLength(3)
    expect(client.backend.sent('postTa_tiBind')).toHaveLength(1)
  })
})

it('shows a new user the instructions once', async () => {
  // `open` would mark the instructions as seen, so the client is opened directly.
  const client = await openClient({ at: home, signedIn: true })
  await client.tap('查看技巧')
  await client.see('抖音里登录的账号要和任务账号一致')
  await client.tap('知道了')
  await client.gone('知道了')
  expect(await client.stored('tiktokTips')).toBe(1)
})

it('shows no estimate for a failed task, and zero earnings for a void team task', async () => {
  const client = await openClient({
    at: '/task/tiktok/order', signedIn: true,
    prepare({ books }) {
      const own = videoBooks(books)
      const [task] = own.tasks
      const failed = { ...task!, self_price: 50, status: 3 as const }
      // Two copies of one task, told apart by ID: the signed-in user's own, and one that shows
      // among the team's orders.
      own.tasks = [{ ...failed, user: '100002', task_id: 'OWN' }, { ...failed, user: '100003', task_id: 'TEAM' }]
    },
  })
  // A locator is evaluated at each use, so `card` means the own order first and the team's order
  // after the change of tab.
  const card = client.page.locator('article').filter({ visible: true })
  await client.see('OWN')
  expect(await card.innerText()).not.toContain('佣金')
  await expect.poll(() => client.page.locator('.sum').count()).toBe(0) // It stands there until the earnings are known.
  await client.page.getByRole('tab', { name: '团队订单' }).tap()
  await client.see('TEAM')
  // `[^]*` also spans line breaks, and the `\s` after the zero rules out an amount such as ￥0.5.
  expect(await card.innerText()).toMatch(/已失效[^]*收益:\s*￥0\s/)
})
