/*
 * Checks offers that lead to outside providers: alliance tasks, a directory of shops and credit
 * cards. Alliance tasks are handed to the system through `apps` and leave the address unchanged,
 * while the platform's pages and the shops open in the client's webview, so the tests tell the two
 * apart by the address. Cases that the default data lack are set up in `prepare`, before the page
 * loads.
 */
import { describe, expect, it } from 'vitest'
import { creditCardBooks } from '../../backend/verticals/task/creditCards'
import { openClient } from '../client'

describe('alliance tasks', () => {
  it('are requested by their category\'s position, and open in the system browser', async () => {
    const client = await openClient({ at: '/task/alliance/index' })
    await client.tap('热门')
    // The page may still be busy with its first list when the category is tapped, so the latest
    // request is polled until it is the one for position 3.
    await expect.poll(() => client.backend.sent('postTa_TaskList').at(-1)?.params).toMatchObject({ page: 1, order_type: 3 })
    await client.rest()
    await client.page.locator('article').first().tap()
    await expect.poll(() => client.calls('apps')).toMatchObject([{ args: [expect.stringMatching(/^https?:.*task=LM/)] }])
    expect(await client.address()).toBe('/task/alliance/index')
  })

  it('are listed even without categories', async () => {
    // A successful but empty list of categories must not keep the tasks from being requested.
    const client = await openClient({ at: '/task/alliance/index', prepare: ({ on }) => on('postTa_TaskCategory').refuse({ code: 200, data: [] }) })
    await client.see('报名人数')
  })

  it('link to the platform\'s pages, which open in the client', async () => {
    const client = await openClient({ at: '/task/alliance/index', signedIn: true, prepare: ({ on }) => on('postTk_mpThirdActivityLink').refuse({ code: 500, msg: '活动维护中', data: {} }, 1) })
    await client.tap('任务订单')
    expect(await client.toast()).toBe('活动维护中')
    await client.tap('排行榜')
    await client.arrive(/webview\?url=http/)
    // A refused request is recorded too, so both taps appear here in their order.
    expect(client.backend.sent('postTk_mpThirdActivityLink').map(({ params }) => params)).toEqual([{ id: 3, type: 'flash-game' }, { id: 2, type: 'flash-game' }])
  })
})

describe('the directory of outside shops', () => {
  it('shows twenty more of a category at a time', async () => {
    const client = await openClient({ at: '/task/duomai/index', signedIn: true })
    const category = client.page.locator('section.card').first() // It has 45 shops.
    // Each tap adds up to twenty shops: 20, 40, then the last 5 make 45. At 45 nothing is left to
    // load, so the loop must not look for the button again.
    for (const shown of [20, 40, 45]) {
      await expect.poll(() => category.locator('li').count()).toBe(shown)
      if (shown < 45) await category.getByText('查看更多').tap()
    }
    expect(await category.getByText('查看更多').count()).toBe(0)
    expect(await client.page.locator('section.card').nth(2).getByText('查看更多').count()).toBe(0) // This one has 19.
  })

  it('opens a shop, or shows why it cannot', async () => {
    const client = await openClient({ at: '/task/duomai/index', signedIn: true })
    // A shop that has ended gives its reason in a toast and leaves the page open, so the next shop
    // can be tapped directly.
    await client.tap('南屿内衣')
    expect(await client.toast()).toBe('该店铺活动已结束')
    await client.tap('木棉服饰')
    await client.arrive(/webview\?url=http.*&shop=100/)
  })
})

describe('a credit card', () => {
  it('is shared as a link and as a picture', async () => {
    const client = await openClient({ at: '/task/card/detail?id=1', signedIn: true, answers: { 'permissions': 1, 'clipboard.write': true, 'album.savePicture': true } })
    const [card] = creditCardBooks(client.backend.books).cards
    await client.tap('查看二维码')
    await client.tap('复制链接')
    expect(await client.toast()).toBe('链接已复制')
    expect((await client.calls('clipboard')).at(-1)).toMatchObject({ method: 'write', args: [card!.url] })
    await client.tap('保存二维码')
    expect(await client.toast()).toBe('保存成功')
  })

  it('shows its rules even if they are missing or malformed, and no commission if none is set', async () => {
    const client = await openClient({
      at: '/task/card/detail?id=8', signedIn: true,
      // Index 7 holds the card with id 8. `{half` cannot be parsed as JSON, and the page must
      // still show the settlement cycle, which is a separate field.
      prepare: ({ books }) => Object.assign(creditCardBooks(books).cards[7]!, { content: '{half', settlementCycle: '每周三' }),
    })
    await client.see('结算时间')
    await client.see('每周三')
    await client.tap('查看佣金')
    expect(await client.toast()).toBe('暂未配置分佣')
  })

  it('lists its applicants, with a settlement only once the bank has decided', async () => {
    const client = await openClient({
      at: '/task/card/list', signedIn: true,
      prepare({ books }) {
        const own = creditCardBooks(books)
        // Makes three applications that differ only in number and state: null is undecided, 0
        // approved without a reward, 1 settled. Each has a settlement time and an amount, so the
        // page must hide these because of the state, not because they are missing. The amount
        // 12_34 is 1234 hundredths, shown as 12.34.
        own.applications = ([null, 0, 1] as const).map((state, at) => ({ ...own.applications[0]!, order_sn: `X${at}`, state, settled_at: Date.now(), money: 12_34 }))
      },
    })
    const cards = client.page.locator('article')
    await expect.poll(() => cards.count()).toBe(3)
    // The cards keep the order of the books, so the three texts match the states null, 0 and 1.
    const [open, without, paid] = await cards.allInnerTexts()
    expect(open).toContain('备注:用户正在申请或运营商正在办理')
    expect(open).not.toContain('结算')
    expect(without).toContain('已通过(无奖励)')
    expect(without).not.toContain('结算佣金')
    // `[^]*` also matches line breaks, which separate the parts of a card's text.
    expect(paid).toMatch(/已结算[^]*12\.34/)
  })
})
