/*
 * Checks what the client does with text that was copied in another app: offering the goods it
 * names, leaving private numbers alone, and converting links into the user's own. openCopying puts
 * a small clipboard inside the page, which copy fills, comeBack makes the client notice, and
 * clipboard reads back. What the client then looked up is judged by looked, the keywords the
 * backend received in order. Several tests prove that a text was ignored by following it with one
 * that isn't, and comparing the whole list of lookups.
 */
import { describe, expect, it } from 'vitest'
import { taokeBooks } from '../../backend/verticals/taoke'
import type { Offer } from '../../backend/verticals/taoke/seed'
import { testUser } from '../../backend/seed/users'
import { openClient, type Client, type ClientOptions } from '../client'

const home = '/pages/index/index'

/** Opens a client with a working clipboard, which both the test and the client can write to. */
async function openCopying(options: ClientOptions = {}) {
  // The read at launch resolves immediately: while it is pending, returning to the app starts no other read.
  const client = await openClient({ at: home, signedIn: true, ...options, answers: { 'clipboard.read': '', ...options.answers } })
  // The functions are created inside the page, because evaluate can pass it data but not closures.
  // Both share one `held` per call, so a later copy replaces the pair and whatever the client had
  // written through the old one.
  const copy = (copied: string) => client.page.evaluate(given => {
    let held = given
    Object.assign(window.phone.answers, {
      'clipboard.read': () => held,
      'clipboard.write': (next: string) => {
        held = next
        return true
      },
    })
  }, copied)
  // This puts the functions in place of the fixed answer used at launch. clipboard() calls the
  // read answer as a function, so it would fail without this step.
  await copy('')
  return {
    ...client,
    copy,
    clipboard: () => client.page.evaluate(() => (window.phone.answers['clipboard.read'] as () => string)()),
    /** Simulates a return from another app. */
    comeBack: () => client.page.evaluate(() => {
      // Going hidden first and visible second gives the client both events of a real switch. The
      // property must be configurable, as it is defined again on the second pass and on each later
      // return.
      for (const hidden of [true, false]) {
        Object.defineProperty(document, 'hidden', { configurable: true, value: hidden })
        document.dispatchEvent(new Event('visibilitychange'))
      }
    }),
    looked: () => client.backend.sent('postTk_newClipboard').map(({ params }) => params.keyword),
  }
}

/**
 * Marketplaces are numbered from 1 but stored from 0, so marketplace 4 is read from index 3.
 */
const offers = (client: Client, marketplace: number) => taokeBooks(client.backend.books).marketplaces[marketplace - 1]!
const textOf = ({ goodsid, title }: { goodsid: string; title: string }) => `【${title}】https://m.shop.example.com/item?id=${goodsid} 复制打开`

describe('a copied text that names goods', () => {
  it('is offered once, and leads to its goods', async () => {
    const client = await openCopying()
    const [vipshop, other] = offers(client, 4) as [Offer, Offer]
    await client.copy(textOf(vipshop))
    await client.comeBack()
    await client.see('猜你想买')
    await client.see(vipshop.title)
    await client.picture('copied goods')
    await client.see(/^\d+\.\d折$/)
    // The text may also occur on the page behind, so the count is limited to visible elements
    // inside the dialog. This marketplace's goods show a discount there, such as 3.3折, instead of
    // a coupon.
    expect(await client.page.getByText(/元券$/).filter({ visible: true }).and(client.page.locator('[role=dialog] *')).count()).toBe(0)
    await client.back()
    await client.arrive(home)
    expect(await client.clipboard()).toBe('')

    // The same text counts as new when it is copied again.
    await client.copy(textOf(vipshop))
    await client.comeBack()
    await client.tap(/^自购省/)
    await client.arrive(`/taoke/goods/index?goodsId=${vipshop.goodsid}&type=4`)
    // One lookup for each time the text was copied, and none for closing the dialog or opening the
    // goods.
    expect(client.looked()).toEqual([textOf(vipshop), textOf(vipshop)])

    await client.copy(textOf(other))
    await client.comeBack()
    await client.tap('保留原文案转链')
    await client.arrive('/taoke/transfer/index')
    // Keeping the original text must leave it on the clipboard, since the transfer page pastes it
    // from there in the next step.
    expect(await client.clipboard()).toBe(textOf(other))
    await client.tap('粘贴')
    await client.tap('转换为我的推广链接')
    await client.see('转链成功')
    await client.tap('复制')
    expect(await client.toast()).toBe('链接已复制，请去分享吧~')
    const { short_url } = taokeBooks(client.backend.books).links.at(-1)!
    expect(await client.clipboard()).toContain(short_url)

    // Neither the converted text nor the user's own link is looked up as goods to buy.
    await client.back()
    await client.comeBack()
    await client.copy('https://m.shop.example.com/none')
    await client.comeBack()
    // The last address names no goods and serves as a marker. Once it has been looked up, a lookup
    // of the converted text would have to stand before it in the list and fail the comparison.
    await expect.poll(client.looked).toEqual([textOf(vipshop), textOf(vipshop), textOf(other), 'https://m.shop.example.com/none'])
  })

  it('is never a verification code, or a card, id or phone number', async () => {
    const client = await openCopying()
    const text = textOf(offers(client, 1)[0]!)
    for (const copied of ['483920', '6222 0212 3456 7890 123', '11010519491231002X', '+86 138-0013-8000']) {
      await client.copy(copied)
      // Emptying the record lets the poll below see the read caused by this return, not one left
      // from an earlier round.
      await client.page.evaluate(() => void (window.phone.calls.length = 0))
      await client.comeBack()
      // The next round replaces the clipboard, so the client must have read this text first.
      // Otherwise the test could pass without the number having been considered.
      await expect.poll(async () => (await client.calls('clipboard')).length).toBeGreaterThan(0)
    }
    await client.copy(text)
    await client.comeBack()
    // The goods' text shows that lookups still work, and as the sole entry it shows that none of
    // the four numbers was sent.
    await expect.poll(client.looked).toEqual([text])
  })

  it('is not read while a form is open or a payment in another app is pending', async () => {
    const client = await openCopying()
    const text = textOf(offers(client, 2)[0]!)
    const { page } = client
    async function expectClipboardUnread() {
      const before = await client.calls('clipboard')
      await client.copy(text)
      await client.comeBack()
      // Advancing the clock by 1.5 seconds gives a delayed read the time to happen, so that its
      // absence means something.
      await page.clock.runFor(1500)
      expect(await client.calls('clipboard')).toEqual(before)
    }

    // The clock has to be under the test's control before expectClipboardUnread can advance it.
    await client.takeClock()
    await client.go('/pages/address/edit')
    await client.see('收货人')
    await expectClipboardUnread()
    await client.back()
    // No further return from another app is simulated: leaving the form is enough for the text
    // copied meanwhile to be offered.
    await client.see('猜你想买')
    expect(client.looked()).toEqual([text])
    await client.back()

    await page.evaluate(() => {
      // The payment stays pending until the test calls the resolver, which is kept on window
      // because later evaluate calls can't reach this closure.
      window.phone.answers.payment = () => new Promise(done => Object.assign(window, { done }))
    })
    await client.go('/pages/order/list?status=1')
    await page.getByText('去付款', { exact: true }).filter({ visible: true }).first().tap()
    await client.tap(/^支付宝/)
    await client.tap('立即支付')
    await expect.poll(async () => (await client.calls('payment')).length).toBe(1)
    await expectClipboardUnread()
    await page.evaluate(() => (window as unknown as { done: (answer: object) => void }).done({ errMsg: 'requestPayment:ok' }))
    await client.see('猜你想买')
    expect(client.looked()).toHaveLength(2)
  })

  it('is also read at launch, and may need Taobao\'s authorisation first', async () => {
    const answers: Record<string, unknown> = { 'clipboard.write': true }
    const client = await openClient({
      at: home, signedIn: true, answers,
      // The text depends on the backend's books, so it is added to the same `answers` object that
      // was passed in above. This relies on the object not being read before prepare has run.
      prepare: ({ books }) => void (answers['clipboard.read'] = textOf(taokeBooks(books).marketplaces[0]![0]!)),
    })
    await client.see('检测到【淘宝】未授权,是否前往授权')
    client.backend.on('postTk_getTBAuthUrl').body('<html>504</html>', 1)
    await client.tap('授权')
    await client.see('接口出现异常')
    await client.tap('授权') // The button works again after the failure.
    await client.arrive(/^\/pages\/webview\/webview\?url=.*/)
    expect((await client.calls('clipboard')).at(-1)).toMatchObject({ method: 'write', args: [''] })
    await client.back()
    await client.arrive(home)
    expect(taokeBooks(client.backend.books).authorised.taobao.has(testUser.no)).toBe(true)
  })
})

describe('links in a text', () => {
  it('that were converted aren\'t offered above their own goods', async () => {
    const client = await openCopying()
    const [converted, other] = offers(client, 4).map(textOf) as [string, string]
    await client.go('/taoke/transfer/index')
    await client.copy(converted)
    await client.tap('粘贴')
    await client.tap('转换为我的推广链接')
    await client.see('转链成功')
    await client.page.locator('.goods-card').filter({ visible: true }).first().tap()
    await client.arrive(/^\/taoke\/goods\/index/)
    // As above, the record is emptied so that the poll waits for the read made on this return,
    // before `other` replaces the converted text.
    await client.page.evaluate(() => void (window.phone.calls.length = 0))
    await client.comeBack()
    await expect.poll(async () => (await client.calls('clipboard')).length).toBeGreaterThan(0)
    await client.copy(other)
    await client.comeBack()
    await expect.poll(client.looked).toEqual([other])
  })

  it('are converted to the user\'s own after Taobao\'s authorisation', async () => {
    const client = await openCopying({ at: '/taoke/transfer/index' })
    const [first] = offers(client, 1)
    // One link belongs to a marketplace and the other doesn't, which gives the count of 2 links, 1
    // converted and 1 failed below.
    await client.page.getByRole('textbox').fill(`先看这个 ${textOf(first!)}，还有 https://other.example.com/a`)
    await client.tap('转换为我的推广链接')
    await client.arrive(/^\/pages\/webview\/webview/)
    await client.back()
    // The first tap led to the authorisation instead of a conversion, so the user has to tap again
    // after coming back.
    await client.tap('转换为我的推广链接')
    await client.see(/^共2条,成功1条,失败1条$/)
    const { short_url, user } = taokeBooks(client.backend.books).links[0]!
    expect(user).toBe(testUser.no)
    const converted = await client.page.getByRole('textbox').inputValue()
    expect(converted).toContain(short_url)
    // The words in front and the link that couldn't be converted must survive; the marketplace's
    // link between them is replaced.
    expect(converted).toMatch(/^先看这个 .*https:\/\/other.example.com\/a$/)

    // The result belongs to the converted text: words may be added to it, but no other links.
    await client.page.getByRole('textbox').fill(`便宜！${converted}`)
    await client.see('转链成功')
    await client.tap('粘贴')
    expect(await client.toast()).toBe('粘贴失败,请长按粘贴吧~')
    await client.copy(textOf(first!))
    await client.tap('粘贴')
    // The pasted text holds the original link rather than the converted one, so the earlier result
    // no longer applies to it.
    await client.gone('转链成功')
    await client.see('- 转链操作 -')
    await client.page.getByRole('textbox').fill('没有链接')
    await client.tap('转换为我的推广链接')
    expect(await client.toast()).toBe('转链失败')
    await client.see('共0条')
    expect(await client.find('转链成功').count()).toBe(0)

    // A converted text may hold a code that the client doesn't recognise as a link.
    const counts = { totalNumber: 1, successNumber: 1, failedNumber: 0 }
    // Despite its name, refuse supplies a successful answer here: code 200 with one conversion,
    // but without a list of goods.
    client.backend.on('postTK_convertLink').refuse({ code: 200, msg: '', data: { ...counts, content: '搜索 马克杯 88', list: null } }, 1)
    await client.tap('转换为我的推广链接')
    await client.see('转链成功')
    await client.page.getByRole('textbox').fill('便宜！搜索 马克杯 88')
    await client.see('转链成功')
  })
})
