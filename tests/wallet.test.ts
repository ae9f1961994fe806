/*
 * Plays a user of the wallet pages against a test backend: recharging, withdrawing, transferring
 * and reading the records. Each client has its own books, which count money in whole cents, while
 * the pages show yuan: 1286_50 appears as 1286.50. `submit` walks a form through its messages, and
 * `movements` lists what was booked after the seeded entries, so a sum booked twice or not at all
 * shows up. In the long test `useMoney` picks amounts and faults, `moves` carries out each
 * operation, and `sendOnce` gets withdrawals and transfers past a fault without booking them
 * twice.
 */
import { describe, expect, it } from 'vitest'
import type { Backend } from '../backend'
import { yuan, type Account } from '../backend/money'
import { seedEntries } from '../backend/seed/finance'
import { testUser } from '../backend/seed/users'
import { openClient, type Client, type ClientOptions } from './client'
import { cutOff, enterPassword, lookAtLast } from './mall'

/**
 * Belongs to the third user in the books, whose balance `useMoney` checks as the receiver's.
 */
const friend = '13800000003'

async function openWallet(at: string, options: ClientOptions = {}) {
  const client = await openClient({ at, signedIn: true, ...options })
  await client.page.emulateMedia({ reducedMotion: 'reduce' })
  return client
}

/**
 * An earlier page can stay in the document with the same placeholder, so only the visible field
 * counts.
 */
const fill = (client: Client, placeholder: string, text: string) =>
  client.page.getByPlaceholder(placeholder).filter({ visible: true }).fill(text)

/** Taps the button in the nav bar: the records below it may have the same name. */
const open = (client: Client, name: string) => client.page.locator('nav').getByText(name).tap()

/** For each step: fills in the fields, taps the button and waits for the expected message. */
async function submit(client: Client, button: string, steps: [fields: Record<string, string>, answer: string][]) {
  // The steps share one form, and fields keep their text from step to step. A step names only what
  // changes, and `{}` just taps the button.
  for (const [fields, answer] of steps) {
    for (const [placeholder, text] of Object.entries(fields)) await fill(client, placeholder, text)
    await client.tap(button)
    await client.see(answer)
  }
}

/**
 * The seeded entries come first in the books, so skipping this many leaves those of the test.
 */
const earlier = seedEntries().length

/** The amounts booked on one of the test user's accounts since the client opened. */
const movements = ({ books }: Backend, account: Account) =>
  books.entries.slice(earlier).filter(entry => entry.no === testUser.no && entry.account === account).map(entry => entry.amount)

describe('the balances', () => {
  /** 'lose': the request is executed, but its response is lost. 'body': a gateway's error page, nothing is executed. */
  type Mishap = 'lose' | 'body' | undefined

  /** Each operation starts on its own page, and leaves it ready for the next amount. */
  const moves = {
    async 余额充值(client: Client, amount: string, mishap: Mishap) {
      await client.tap('自定义金额')
      await fill(client, '请输入充值金额', amount)
      bring(client, 'postRe_recharge', mishap)
      await client.tap('立即充值')
      // A fault spoils the first try, so the user pays a second time. Even so, `useMoney` expects
      // a single entry. Each try first waits until no method on screen is checked, so that it
      // doesn't act on the previous choice.
      for (let tries = mishap ? 2 : 1; tries; tries--) {
        await client.page.locator('.method[aria-checked=true]').filter({ visible: true }).waitFor({ state: 'detached' })
        await client.tap('支付宝支付')
        await client.tap('立即支付')
      }
      await client.tap('支付成功')
    },

    async 余额提现(client: Client, amount: string, mishap: Mishap) {
      await client.tap(/^微信/)
      await fill(client, '请输入提现金额', amount)
      await sendOnce(client, 'postWi_refer', 'balanceWithdrawal', mishap, async () => {
        await client.tap('提现')
        await client.tap('继续提现')
        await enterPassword(client)
        await client.gone('请输入交易密码')
      })
      // An emptied field shows that the form is ready for the next amount. After a lost response
      // the user comes back from the records instead, so this isn't expected.
      if (mishap !== 'lose') await expect.poll(() => client.page.getByPlaceholder('请输入提现金额').inputValue()).toBe('')
    },

    async 余额转账(client: Client, amount: string, mishap: Mishap) {
      // Waits for the available sum to load, since the amount is checked against it.
      await client.see(/转账金额\(\d+\.\d\d元\)/)
      await fill(client, '请填写收款方手机号', friend)
      await fill(client, '请填写金额', amount)
      await fill(client, '请填写交易密码', '123456')
      await sendOnce(client, 'postRe_transfer', 'postRe_transfer', mishap, () => client.tap('立即转账'))
      // A successful transfer leaves the page by itself. After a lost response `sendOnce` ends on
      // the form, so the user has to go back.
      if (mishap === 'lose') await client.page.getByLabel('返回').last().tap()
    },
  }

  /** Sends until the sum is booked: again after a request that never arrived, but after a lost response the user looks at the records. */
  async function sendOnce(
    client: Client, key: 'postWi_refer' | 'postRe_transfer', service: string, mishap: Mishap, send: () => Promise<void>,
  ) {
    // The question about an earlier request comes back for a minute after the user has looked.
    const asks = JSON.stringify(await client.stored('sent')).includes(service)
    // Noted before sending, because looking at the records leads away from the form.
    const form = await client.address()
    bring(client, key, mishap)
    await send()
    if (asks) await client.tap('继续')
    if (!mishap) return
    // Nothing was executed here, so sending again and confirming the question books the sum for
    // the first time.
    if (mishap === 'body') {
      await client.see('暂时无法确认结果')
      await send()
      return client.tap('继续')
    }
    // The sum is already booked here, and confirming a second request would book it twice. The
    // user looks at the balance records and returns to the form.
    await lookAtLast(client, send, '/pages/fund/balance')
    await client.back()
    await client.arrive(form)
  }

  // The fault applies to one request and has to be set before it is sent. Without a mishap the
  // backend stays as it is.
  function bring({ backend }: Client, key: 'postRe_recharge' | 'postWi_refer' | 'postRe_transfer', mishap: Mishap) {
    if (mishap === 'lose') backend.on(key).lose(1)
    if (mishap === 'body') backend.on(key).body('<html>504</html>', 1)
  }

  /** Twenty-five operations on one phone; every third one hits a network fault. */
  async function useMoney(phone: number) {
    const client = await openWallet('/pages/fund/balance')
    const { backend, page } = client
    // The first user is skipped: the second is the signed-in one, the third receives the
    // transfers.
    const [, user, receiver] = backend.books.users
    const [before, receiverBefore] = [user!.credit2, receiver!.credit2]
    const expected: number[] = []
    let transferred = 0

    // Each round makes two recharges, two withdrawals and a transfer, so five rounds make 25
    // operations.
    for (let round = 0; round < 5; round++) {
      for (const [name, times] of [['余额充值', 2], ['余额提现', 2], ['余额转账', 1]] as const) {
        await open(client, name)
        for (let n = 0; n < times; n++) {
          // Shifted by the phone's number, so that the phones meet their faults at different
          // operations.
          const count = expected.length + phone
          // Gives 100 to 4099 cents, never less than the 1 yuan that a withdrawal needs. Phone 0
          // starts with 100; its next count, 1, gives 100 + 7919 % 4000 = 4019, or 40.19 yuan.
          const cents = 100 + ((count * 7919 + phone * 104_729) % 4000)
          // Counts divisible by three get a fault, alternating between the two kinds: 0 loses the
          // response, 3 gets the error page, 6 loses the response again.
          await moves[name](client, yuan(cents), count % 3 ? undefined : (['lose', 'body'] as const)[count % 2])
          expected.push(name === '余额充值' ? cents : -cents)
          if (name === '余额转账') transferred += cents
          // Comparing the whole list after each operation makes a missing or repeated entry fail
          // right where it arises.
          await expect.poll(() => movements(backend, 'credit2')).toEqual(expected)
        }
        if (name !== '余额转账') await page.getByLabel('返回').last().tap()
        await client.arrive('/pages/fund/balance')
        await expect.poll(() => page.locator('.account strong').last().innerText()).toBe(yuan(user!.credit2))
      }
    }
    expect(user!.credit2).toBe(before + expected.reduce((sum, amount) => sum + amount))
    expect(receiver!.credit2).toBe(receiverBefore + transferred)
    // The newest record comes first; here it is the last round's transfer, a negative amount.
    await expect.poll(() => page.locator('.record strong').first().innerText()).toBe(yuan(expected.at(-1)!))
  }

  it('stay exact to the cent over a hundred operations, with some responses lost', async () => {
    // Four phones with 25 operations each, all at once, each with its own client and books.
    await Promise.all([0, 1, 2, 3].map(useMoney))
  })

  it('change once for a commission whose transfer got no answer: the next one asks first, also after a restart', async () => {
    const client = await openWallet('/pages/withdrawal/transfer?type=3')
    const send = async () => {
      await client.see(/转赠金额\(\d+\.\d\d元\)/)
      await fill(client, '请填写收款方手机号', friend)
      // The currency sign is typed on purpose: the amount must still be read as 20.50.
      await fill(client, '请填写金额', '￥20.5')
      await fill(client, '请填写交易密码', '123456')
      await client.tap('立即转赠')
    }
    const reconnect = await cutOff(client, /reward-transfer/)
    await send()
    // The connection returns before the reload. The reload discards the page's state, so the
    // question about the 20.5 must come from what the client has stored.
    await lookAtLast(client, async () => {
      reconnect()
      await client.page.reload()
      await send()
      await client.see('数额 20.5')
    }, '/pages/fund/commission')
    await client.see('-20.50')
    // Two sends, but one entry of 2050 cents.
    expect(movements(client.backend, 'credit3')).toEqual([-20_50])
  })
})

describe('withdrawing', () => {
  const at = '/pages/withdrawal/withdrawal?type=1'

  it('validates the form in order, exact to the cent', async () => {
    const client = await openWallet(at)
    await client.see('(*小满-138****0002)')
    await client.see('支付宝账户与登录账户一致')
    await submit(client, '提现', [[{}, '请选择提现方式']])
    await client.tap(/^支付宝/)
    // The balance is 1286.50, so the first amount is one cent too much. Zero counts as no amount,
    // and 0.5 is below the minimum.
    await submit(client, '提现', [
      [{}, '请输入提现金额'],
      [{ 请输入提现金额: '1286.51' }, '超出最大提现金额'],
      [{ 请输入提现金额: '0.00' }, '请输入提现金额'],
      [{ 请输入提现金额: '0.5' }, '单笔提现金额不低于1元'],
    ])
    await client.tap('全部提现')
    await client.tap('提现')
    // The user is shown 7.72 less than the 1286.50 withdrawn, while the books are charged the full
    // amount, as the last check shows.
    await client.see('¥1278.78')
    await client.tap('继续提现')
    await enterPassword(client, '654321')
    await client.see('交易密码错误,请重试')
    await client.tap('重试')
    await client.tap('提现')
    await client.tap('继续提现')
    // The prompt must have dropped the wrong digits before new ones are entered.
    await client.page.getByLabel('已输入0位').waitFor()
    await enterPassword(client)
    await client.see('提现申请已提交')
    await client.see('账户余额¥\u00a00.00')
    // The message asks for an amount, not for a method: the form has emptied the one and kept the
    // other.
    await submit(client, '提现', [[{}, '请输入提现金额']])
    expect(movements(client.backend, 'credit2')).toEqual([-1286_50])
  })

  it('retries a failed balance request', async () => {
    const client = await openWallet(at, { prepare: ({ on }) => {
      on('postUs_UserCreditTwo').lose(1)
      on('getUs_UserInfo').lose(1)
    } })
    await client.tap('重试')
    await client.tap(/^微信/)
    await client.tap('全部提现')
    // The whole balance can only be filled in if the retry has loaded it.
    await expect.poll(() => client.page.getByPlaceholder('请输入提现金额').inputValue()).toBe('1286.50')
    await fill(client, '请输入提现金额', '100')
    await client.tap('提现')
    await client.tap('继续提现')
    await enterPassword(client)
    await client.see('提现申请已提交')
    expect(movements(client.backend, 'credit2')).toEqual([-100_00])
  })

  it('leads to binding an account or setting a trading password when missing', async () => {
    const client = await openWallet(at, { prepare: ({ books }) => {
      Object.assign(books.users[1]!, { bind_wechat: '', bind_alipay: '', trading_password: '' })
    } })
    const user = client.backend.books.users[1]!
    await client.tap('去设置')
    await client.arrive('/pages/set/setPwd?type=2')
    // Changed directly in the books, as if the user had completed the settings page. The form must
    // notice this on return.
    user.trading_password = '123456'
    await client.back()
    await client.arrive(at)
    await client.tap(/^支付宝/)
    await client.arrive('/pages/set/setAli')
    Object.assign(user, { bind_alipay: '林小满', alipay_account: 'xiaoman@pay.cn' })
    await client.back()
    await client.see('(*小满-x*****@pay.cn)')
    await client.see('支付宝账户与登录账户不一致,请谨慎提现。')
    await client.tap(/^微信/)
    await client.arrive('/pages/set/set')
  })
})

describe('transferring', () => {
  // The columns are the type in the address, the button, the amount's placeholder, the message
  // when it is missing, an amount just above the balance, the message for that, and a quick amount
  // that also exceeds the balance.
  it.each([
    [1, '立即转账', '请填写金额', '请填写转账金额', '1286.51', '超过可转账金额', '￥5000'],
    [2, '立即转赠', '请填写转赠数量', '请填写转赠金豆数量', '2680.01', '超过可转赠金豆数量', '5000个'],
    [3, '立即转赠', '请填写金额', '请填写转赠金额', '326.81', '超过可转赠金额', '5000'],
  ])('kind %i validates the form in order, and then sends', async (kind, button, field, missing, more, tooMuch, quick) => {
    const prepare = ({ books }: Backend) => void (books.settings.config.integral.name = '金豆')
    const account = `/pages/fund/${['balance', 'integral', 'commission'][kind - 1]}`
    // Starts on the account's page, so that the transfer has a page to return to when it succeeds.
    const client = await openWallet(account, { prepare, stored: { platformDefaultConfig: { integral: { name: '金豆' } } } })
    await client.see('明细')
    await client.go(`/pages/withdrawal/transfer?type=${kind}`)
    // Turns the excessive amount into the exact balance: 1286.51 becomes 1286.50, and 2680.01
    // becomes 2680, as points are shown without decimals.
    const figure = more.replace(/1$/, '0').replace('2680.00', '2680')
    await client.see(`(${figure}${kind === 2 ? '金豆' : '元'})`)
    await submit(client, button, [
      [{}, '请填写收款方手机号'],
      [{ 请填写收款方手机号: '13900000000' }, missing],
      [{ [field]: '0' }, missing],
      [{ [field]: more }, tooMuch],
    ])
    await client.tap(quick)
    // The quick amount is still in the field, so the first step only taps. The unknown receiver
    // comes to light last, after the password was accepted.
    await submit(client, button, [
      [{}, tooMuch],
      [{ [field]: figure }, '请填写交易密码'],
      [{ 请填写交易密码: '1' }, '交易密码错误'],
      [{ 请填写交易密码: '123456' }, '收款用户不存在'],
    ])
    await client.page.getByPlaceholder('请填写收款方手机号').press('End')
    // The field now gets two numbers in a row, and the transfer succeeds only if the pasted one is
    // used.
    await client.page.keyboard.insertText(friend) // Pasted at the end of the other number.
    await submit(client, button, [[{}, '转账成功']])
    await client.arrive(account)
    await expect.poll(() => client.page.locator('.account strong').innerText()).toBe(kind === 2 ? '0' : '0.00')
  })
})

it('recharges by package, by custom amount and in the mini program, whose payment shows in the balance', async () => {
  const client = await openWallet('/pages/withdrawal/recharge')
  const { backend } = client
  backend.books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' })
  await client.see('赠送5元+100积分')
  await client.tap('自定义金额')
  await submit(client, '立即充值', [[{}, '充值金额格式不正确'], [{ 请输入充值金额: '0' }, '充值金额格式不正确']])
  // The lookahead keeps ￥2000 from matching.
  await client.tap(/^￥200(?!0)/)
  await client.tap('立即充值')
  await client.see('微信支付')
  expect(await client.page.getByText('余额支付').count()).toBe(0)
  await client.tap('微信小程序')
  await client.tap('立即支付')
  await client.tap('支付并返回')
  // Imitates leaving for the mini program and coming back. `configurable` lets the second round
  // redefine the property.
  for (const hidden of [true, false]) {
    await client.page.evaluate(now => {
      Object.defineProperty(document, 'hidden', { configurable: true, value: now })
      document.dispatchEvent(new Event('visibilitychange'))
    }, hidden)
  }
  // 1286.50 plus the 200 paid and the 5 added as a gift. The books hold these as two entries, and
  // the 100 points in hundredths as well.
  await client.see('1491.50')
  expect(movements(backend, 'credit2')).toEqual([200_00, 5_00])
  expect(movements(backend, 'credit1')).toEqual([100_00])
  expect((await client.calls('weChat')).at(-1)!.args).toMatchObject([{ path: 'pages/index/index?payParam=RC1/recharge/200/0/0' }])

  await client.tap('立即充值')
  await client.see('上一笔没有收到结果') // A mini program doesn't report whether it was paid.
  await client.tap('继续')
  await client.tap('微信支付')
  await client.tap('立即支付')
  await client.tap('取消')
  await client.see('充值失败')
  expect(backend.sent('postRe_recharge').map(({ params }) => [params.source_type, params.only_no])).toEqual([[7, 1], [2, undefined]])
  // Still the two entries of the first recharge: the cancelled payment books nothing.
  expect(movements(backend, 'credit2')).toHaveLength(2)
})

it.each([
  ['/pages/withdrawal/recharge', 'recharge_set', '充值功能暂未开启'],
  ['/pages/withdrawal/withdrawal?type=1', 'balance_withdrawal_set', '余额提现功能暂未开启'],
  ['/pages/withdrawal/withdrawal?type=2', 'commission_withdrawal_set', '佣金提现功能暂未开启'],
  ['/pages/withdrawal/transfer', 'balance_transfer_set', '余额转账功能暂未开启'],
  ['/pages/withdrawal/transfer?type=2', 'integral_transfer_status', '积分转赠功能暂未开启'],
  ['/pages/withdrawal/transfer?type=3', 'reward_transfer_status', '佣金转赠功能暂未开启'],
] as const)('%s closes when the operator has disabled it', async (at, setting, text) => {
  // Switched off before the page is used, with the value 0.
  const client = await openWallet(at, { prepare: ({ books }) => void (books.finance.settings[setting] = 0) })
  await client.see(text)
  await client.tap('确定')
  await client.arrive('/pages/index/index')
})

describe('records', () => {
  it('follow their filters, and a failed page is loaded on retry', async () => {
    const client = await openWallet('/pages/fund/balance')
    const { backend, page } = client
    const asked = () => backend.sent('postReco_surplusDetail').at(-1)!.params
    await client.see('商城购物')
    expect(asked()).toEqual({ page: 1, pageSize: 20, date: '' })
    backend.on('postReco_surplusDetail').lose(1)
    const toEnd = () => page.locator('.page-scroller').last().evaluate(box => box.scrollTo(0, box.scrollHeight))
    await toEnd()
    await client.tap('加载失败，点击重试')
    // Page 2 is requested again after its response was lost, and page 1 isn't reloaded.
    await expect.poll(() => backend.sent('postReco_surplusDetail').map(({ params }) => params.page)).toEqual([1, 2, 2])

    await client.tap('日期选择')
    await client.tap('确认')
    await client.tap('全部类型')
    await client.page.getByText('提现', { exact: true }).last().tap()
    await client.tap('确认')
    // The month at UTC+8, whatever the computer's time zone: at 17:00 UTC on a month's last day,
    // the added eight hours already give the next month.
    const month = new Date(Date.now() + 8 * 3_600_000).toISOString().slice(0, 7)
    // A changed filter starts again at page 1.
    await expect.poll(asked).toEqual({ page: 1, pageSize: 20, detailed_type: '3', date: month })
    await expect.poll(async () => new Set(await page.locator('.record h3').allInnerTexts())).toEqual(new Set(['余额提现']))
  })

  it('show their details, and the detail page closes without a record', async () => {
    const client = await openWallet('/pages/withdrawal/estimate')
    await expect.poll(async () => Number(await client.page.locator('.account strong').innerText())).toBeGreaterThan(100)
    await client.page.locator('.cell').nth(5).tap()
    await client.see('订单已退款')
    expect(await client.find('订单已退款').getAttribute('style')).toContain('--price')
    // Neither address names a record. Closing such a page must lead back to the detail page opened
    // above, with its ID 6.
    for (const at of ['/pages/fund/recordLog?type=2', '/pages/withdrawal/recordLog']) {
      await client.go(at)
      await client.see('参数传递错误')
      await client.arrive(/withdrawal\/recordLog\?id=6/)
      await client.gone('参数传递错误')
    }
  })
})

it.each([
  ['/pages/withdrawal/withdrawal?type=1', '提现规则'],
  ['/pages/withdrawal/recharge', '自定义金额'],
  ['/pages/withdrawal/transfer', '(1286.50元)'],
  ['/pages/fund/integral', '积分转赠'],
  ['/pages/address/edit', '自动识别'],
  ['/pages/login/login', '微信授权登录'],
])('%s has no layout shifts when responses are slow', async (at, last) => {
  const client = await openWallet('/pages/about/about', { prepare: ({ slowAll }) => slowAll(300) })
  await client.see('版本号')
  // The result is dropped, since shifts on the opening page don't matter here. The check below is
  // about the page visited next.
  await client.jumps()
  await client.go(at)
  await client.see(last)
  expect(await client.jumps()).toEqual([])
})
