/*
 * Follows electronic cards after purchase: transferring part of a batch, exporting its codes,
 * activating cards and redeeming a typed code. Most tests work on the one batch that `bigBatch`
 * finds, act through the pages, and then check the backend's own records. Some also lose a
 * response, to show that repeating a step neither moves cards twice nor credits points twice. The
 * last test compares the entries offered to a user who may not trade with those offered to a
 * guest.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import type { Backend } from '../../backend'
import { cardBooks, freeCards } from '../../backend/verticals/ecard/books'
import { openClient } from '../client'
import { lookAtLast, shownTab } from '../mall'

/** The test user's batch of twelve electronic cards, of which nine are free. */
function bigBatch({ books }: Backend) {
  const own = cardBooks(books)
  const batch = own.batches.find(({ user, size }) => user === '100002' && size === 12)!
  // `free` counts again on every call, so it reflects transfers and activations made after the
  // batch was looked up.
  return { own, batch, free: () => freeCards(own, batch).length }
}

// Each row holds the title's ending, the backend setup, and whether the response gets lost. Both
// rows must end with the same single transfer.
it.each([
  ['on a double tap', () => {}, false],
  ['when the response is lost', ({ on }: Backend) => void on('postEc_assign').lose(1), true],
])('transfers exactly the requested cards, once, %s', async (_, prepare, lost) => {
  const client = await openClient({ signedIn: true, at: '/ecard/card/index', prepare })
  const { own, batch, free } = bigBatch(client.backend)
  // Transfers already in the books are skipped by slicing from this count, so only those made by
  // the test are compared.
  const before = own.transfers.length
  await client.page.getByPlaceholder('请输入数量').fill('12')
  await client.tap('查询')
  await client.tap('划拨给他人')
  await client.see('本批次剩余卡9张')
  await client.page.getByPlaceholder('请填写会员手机号/会员编号').fill('138 0000 0004')
  // This text is refused with a toast, yet the transfer below reaches member 100004. The number
  // entered before it must therefore survive the refusal.
  await client.page.getByPlaceholder('请填写会员手机号/会员编号').fill('lin.xiaoman@example.com')
  expect(await client.toast()).toBe('请输入正确的号码')
  // One more than the nine free cards, so nothing may be transferred yet.
  await client.page.getByPlaceholder('请填写划拨数量').fill('10')
  await client.page.getByPlaceholder('请填写交易密码').fill('123456')
  await client.tap('提交')
  expect(await client.toast()).toBe('超过可划拨数量')
  // `4.00` has to count as 4. The two quick taps must move four cards in total: 9 - 4 leaves 5,
  // whereas two transfers would leave 1.
  await client.page.getByPlaceholder('请填写划拨数量').fill('4.00')
  await client.tapTwice(client.page.getByRole('button', { name: '提交' }))
  await client.see('本批次剩余卡5张')
  // The page reacts differently to another submit. After a normal answer the quantity is empty
  // again and is asked for, while after a lost one the user is led to the card list.
  if (lost) {
    await lookAtLast(client, () => client.tap('提交'), '/ecard/card/index')
    await client.back()
  } else {
    await client.tap('提交')
    expect(await client.toast()).toBe('请填写划拨数量')
  }

  expect(own.transfers.slice(before).map(({ from, to, cards }) => [from, to.user, cards.length])).toEqual([[batch, '100004', 4]])
  expect(free()).toBe(5)
  await client.back()
  // Polled because the list may still show its earlier content right after going back.
  await expect.poll(() => client.page.locator('.order-card').innerText()).toMatch(/划拨数量:\s*4张/)

  await client.tap('查看卡号详情')
  await client.page.getByRole('tab', { name: '划拨记录' }).tap()
  await client.tap('查看划拨卡密')
  for (const { card_no } of own.transfers.at(-1)!.cards) await client.see(card_no)
})

it('exports the codes of a batch as a file', async () => {
  // Only the first export loses its response. The page must report that and still allow a second
  // attempt.
  const client = await openClient({ signedIn: true, at: '/ecard/card/index', prepare: ({ on }) => void on('getEc_export').lose(1) })
  const { own, batch } = bigBatch(client.backend)
  await client.page.getByPlaceholder('请输入数量').fill('12')
  await client.tap('查询')
  await client.see('12张')
  await client.tap('导出卡号卡密')
  await client.see('网络状态不好~')
  // Not awaited here: the listener has to be in place before the tap, or a quick download could be
  // missed.
  const download = client.page.waitForEvent('download')
  await client.tap('导出卡号卡密')
  const file = await download
  expect(file.suggestedFilename()).toMatch(new RegExp(`^${batch.id}-.*\\.csv$`))
  const text = readFileSync((await file.path())!, 'utf8')
  // Covers the whole batch, including cards already activated or transferred. A tab follows each
  // card number, before the comma.
  for (const card of own.cards.filter(each => each.batch === batch)) expect(text).toContain(`${card.card_no}\t,${card.card_password}`)
})

it('activates one card of a batch, copies another, and shows who used a third for travel', async () => {
  const client = await openClient({ signedIn: true, at: '/ecard/card/details?order_no=3016&type=1' })
  const { own, batch, free } = bigBatch(client.backend)
  // Two different cards that are not activated yet: the first is only copied and must stay listed,
  // the second is activated and must disappear.
  const [first, second] = own.cards.filter(each => each.batch === batch && !each.active_at)
  await client.see(first!.card_no)
  const article = (number: string) => client.page.locator('article').filter({ hasText: number })
  await article(first!.card_no).getByText('复制').tap()
  expect((await client.calls('clipboard')).at(-1)!.args).toEqual([`卡号：${first!.card_no}卡密：${first!.card_password}`])
  // `exact` is needed because text is otherwise matched by substring, so that a label such as 已激活
  // would match too.
  await article(second!.card_no).getByText('激活', { exact: true }).tap()
  await client.see('您确定要自己激活这张卡吗?')
  await client.tap('确定')
  await client.gone(second!.card_no)
  await client.see(first!.card_no)
  // Activation takes one card from the nine free ones, leaving 8, and makes the user its holder.
  expect([free(), second!.holder]).toEqual([8, '100002'])

  await client.page.getByRole('tab', { name: '已激活' }).tap()
  // Waits until the tab has finished sliding in and its left edge is at 0, so that the next tap
  // does not hit a moving target.
  await expect.poll(async () => (await shownTab(client).boundingBox())?.x).toBe(0)
  await shownTab(client).locator('article').filter({ hasText: '陈屿' }).getByText('查看预约记录').tap()
  await client.see('138****0003')
  await client.tap(/^大理/)
  await client.see('同行人信息：')
  // `[^]*` also spans line breaks, as the name and the identity number may stand on separate
  // lines. The name shows only its first character, the number only its first six digits.
  expect(await client.page.locator('.page:last-child').innerText()).toMatch(/陈\*\*[^]*310101\*{12}/)
})

// The first element is appended to the title; the empty one is the undisturbed case.
it.each([['', () => {}], [' when the response is lost', ({ on }: Backend) => void on('getEc_activeCard').lose(1)]])(
  'redeems a typed card for its points%s', async (_, prepare) => {
    const client = await openClient({ signedIn: true, at: '/ecard/activation/activation', prepare })
    const { own, batch } = bigBatch(client.backend)
    const user = client.backend.books.users[1]!
    const points = user.credit1
    const card = own.cards.find(each => each.batch === batch && !each.active_at)!
    const activate = client.page.getByRole('button', { name: '立即激活' })
    // The form is submitted in stages to meet its checks in order: first the card number, then
    // consent to the privacy terms. Only the third attempt may redeem the card.
    await activate.tap()
    expect(await client.toast()).toBe('卡号格式错误')
    await client.page.getByPlaceholder('请输入卡号').fill(card.card_no)
    await client.page.getByPlaceholder('请输入卡密').fill(card.card_password)
    await activate.tap()
    expect(await client.toast()).toBe('请阅读并同意隐私协议')
    await client.page.getByRole('checkbox').tap()
    await activate.tap()
    await client.see('激活成功')
    await expect.poll(() => client.page.getByPlaceholder('请输入卡号').inputValue()).toBe('')
    // `credit1` counts hundredths of a point, hence the factor 100: a product worth 5 points adds
    // 500. The sum must be added once even if the response was lost.
    expect(user.credit1).toBe(points + batch.product.point * 100)
    await client.go('/ecard/card/card')
    await client.see(`卡号：${card.card_no}`)
  })

it('hides the trading entries from users who may not trade, and sends guests to log in', async () => {
  const client = await openClient({ signedIn: true, at: '/ecard/index/index', prepare: ({ books }) => cardBooks(books).traders.clear() })
  const tiles = (of: typeof client) => of.page.locator('main button b').allInnerTexts()
  const open = ['会员升级', '卡密激活', '我的卡包', '电子卡订单', '实体卡订单', '返佣订单']
  await client.see('返佣订单')
  expect(await tiles(client)).toEqual(open)
  await client.tap('返佣订单')
  await client.see('结算佣金:')

  // The guest is opened without clearing the traders, yet must see the same entries. Choosing one
  // that needs an account leads to the login page.
  const guest = await openClient({ at: '/ecard/index/index' })
  await guest.see('返佣订单')
  expect(await tiles(guest)).toEqual(open)
  await guest.tap('我的卡包')
  expect(await guest.toast()).toBe('你还未登录')
  await guest.arrive('/pages/login/login')
})
