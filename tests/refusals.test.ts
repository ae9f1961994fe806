/*
 * Makes chosen endpoints refuse, lose or withhold their answers and checks what the user is told
 * and what the page keeps. Small Step functions are combined by series() into scripts, and the
 * actions table pairs such scripts with the endpoint to be refused. One parametrized test sends
 * each action once per form of refusal and compares the screen with a snapshot taken beforehand.
 * The later groups cover refused reads, lost responses and responses that never come, usually by
 * setting up the endpoint in prepare, before the page loads.
 */
import { describe, expect, it } from 'vitest'
import type { Backend } from '../backend'
import { openBooks } from '../backend/books'
import type { Envelope } from '../backend/server/steering'
import { taokeBooks } from '../backend/verticals/taoke/books'
import { freeMealBooks } from '../backend/verticals/wikeyun'
import type { EndpointKey } from '../src/api/endpoints'
import { openClient, type Client, type ClientOptions } from './client'
import { enterPassword, pickOption } from './mall'

/** Each shape of refusal that the backend sends, and the message that the user sees. */
const refusals: [envelope: Envelope, reason: string][] = [
  [{ code: 400, msg: '今日次数已用完', data: null }, '今日次数已用完'],
  [{ code: 400, msg: '', data: null }, '接口出现异常'],
  [{ code: 500, msg: '', data: '账户已冻结' }, '账户已冻结'],
  [{ code: 500, msg: '', data: { errCode: 'CR900001', errMsg: '服务维护中' } }, '服务维护中'],
  [{ code: 400, msg: '', data: { msg: '超出限额' } }, '超出限额'],
]
/**
 * The first carries its own text, the second has none and makes the app fall back on 接口出现异常. Tests
 * compare with worded by identity, so rows should pass this constant and not a copy.
 */
const [worded, wordless] = [refusals[0]![0], refusals[1]![0]]

/**
 * Takes the client as an argument instead of closing over one, so that steps can be written in
 * tables before any client exists.
 */
type Step = (client: Client) => Promise<unknown>

/**
 * Strings and patterns are tapped and functions are called with the client, one after the other.
 * The result is a Step itself, so a series can be nested in another one.
 */
const series = (...steps: (string | RegExp | Step)[]): Step => async client => {
  for (const step of steps) await (typeof step === 'function' ? step(client) : client.tap(step))
}
/**
 * Only visible fields count, because a page covered by the current one can hold an input with the
 * same placeholder, and fill() fails when several elements match. Fields are filled in the order
 * in which the object lists them.
 */
const fill = (fields: Record<string, string>): Step => async ({ page }) => {
  for (const [placeholder, text] of Object.entries(fields)) await page.getByPlaceholder(placeholder).filter({ visible: true }).fill(text)
}
const see = (text: string | RegExp): Step => client => client.see(text)
/**
 * The exact name avoids longer labels that contain it, and the last match is the one furthest down
 * in the document.
 */
const press = (name: string): Step => ({ page }) => page.getByRole('button', { name, exact: true }).last().tap()
/** For lists, where scrolling down to the last button would load the next page. */
const pressFirst = (name: string): Step => ({ page }) => page.getByRole('button', { name, exact: true }).first().tap()
/**
 * Looks only inside the dialog, since the button that opened it can bear the same name, as 删除订单
 * does in an order list.
 */
const confirm = (name: string): Step => ({ page }) => page.getByRole('alertdialog').getByRole('button', { name }).tap()
const password: Step = client => enterPassword(client)

/**
 * Options are spread last and replace whole entries. A test that passes its own stored values
 * therefore loses the default coordinates instead of adding to them.
 */
const open = (at: string, options: ClientOptions = {}) =>
  openClient({ at, signedIn: true, stored: { lat: 30.27, lng: 120.15 }, ...options })

/** The address, text and inputs of the top page, without running countdowns. */
async function screenOf(client: Client) {
  // Skips pages marked as covered and takes the last of the rest, which is the page that the user
  // sees.
  const content = client.page.locator('.page:not(.covered) .page-content').last()
  const inputs = await content.locator('input:visible').evaluateAll(all => all.map(input => (input as HTMLInputElement).value))
  // Whitespace goes first, so that a number separated from its unit is caught too: "12 分 30 秒"
  // becomes "12分30秒" and then nothing. Without this, a running countdown would make two equal
  // screens differ.
  return { address: await client.address(), text: (await content.innerText()).replace(/\s/g, '').replace(/\d+[分秒]/g, ''), inputs }
}

/**
 * One row of the table below. The send step is repeated for each form of refusal without running
 * before again, so it has to work from the same screen each time.
 */
interface Action {
  at: string
  prepare?: (backend: Backend) => void
  /** Navigates to the page and fills it in. */
  before: Step
  send: Step
  endpoint: EndpointKey
  /** The endpoint that reloads the order after a refusal. The test refuses it too. */
  reads?: EndpointKey
}

const friend = '13800000003'
/**
 * One address serves three forms. As used below, type 1 exchanges passes, type 2 lists them for
 * sale and type 3 transfers them to another user.
 */
const passes = (type: number) => `/sansan/groupMine/transfer?type=${type}&green=20&price=1`

/**
 * The keys become part of the test titles. Many before steps wait for a balance or another loaded
 * value, because a value that arrives after the snapshot would look like a change caused by the
 * refusal.
 */
const actions: Record<string, Action> = {
  'a transfer from the wallet': {
    at: '/pages/withdrawal/transfer', endpoint: 'postRe_transfer', send: press('立即转账'),
    before: series(see('1286.50'), fill({ 请填写收款方手机号: friend, 请填写金额: '7', 请填写交易密码: '123456' })),
  },
  'a withdrawal from the wallet': {
    at: '/pages/withdrawal/withdrawal?type=1', endpoint: 'postWi_refer', send: series('提现', '继续提现', password),
    before: series(see('1286.50'), /^微信/, fill({ 请输入提现金额: '50' })),
  },
  'a merchant\'s withdrawal': {
    at: '/o2o/merchant/withdrawal?price=500', endpoint: 'postOt_AdminApplyWithdraw', send: series('立即提现', '继续提现'),
    before: fill({ 请输入提现金额: '100' }),
  },
  'a payment at the counter': {
    at: '/o2o/onpay/offline?smid=1&pmid=8001', endpoint: 'postOt_OfflineOrder', send: series('立即付款', password),
    before: series(see('1286.50'), see('支付宝'), fill({ 请输入金额: '12' }), /^\s*余额/),
  },
  'a transfer of e-cards': {
    at: '/ecard/card/index', endpoint: 'postEc_assign', send: press('提交'),
    before: series(fill({ 请输入数量: '12' }), '查询', '划拨给他人', see('本批次剩余卡9张'),
      fill({ '请填写会员手机号/会员编号': friend, '请填写划拨数量': '4', '请填写交易密码': '123456' })),
  },
  'an exchange of passes': {
    at: passes(1), endpoint: 'postSanGro_convertHandle', send: press('立即闪兑'),
    before: series(fill({ 请输入闪兑数量: '8' }), ({ page }) => page.getByPlaceholder('请输入闪兑数量').blur(), see(/^80/)),
  },
  'a listing of passes': {
    at: passes(2), endpoint: 'postSanGro_createOrder', before: fill({ 请输入挂卖数量: '3', 请输入挂卖单价: '9.9' }), send: press('立即挂卖'),
  },
  'a transfer of passes': {
    at: passes(3), endpoint: 'postSanGro_rollOut', before: fill({ 请输入对方手机号: friend, 请输入转出数量: '2' }), send: press('提交'),
  },
  'a sale of vouchers': {
    at: '/sansan/increment/transfer', endpoint: 'postSanIn_sellIncrementGold', send: press('立即转出'),
    before: series(see(/当前持有券：\d/), fill({ 请输入转出数量: '1' })),
  },
  'an exchange of vouchers': {
    at: '/sansan/fangMine/transfer', endpoint: 'postSanLf_voucherConvert', send: press('兑换'),
    before: series(see(/可用:\d/), fill({ 请输入抵用券兑换数量: '1' })),
  },
  'a conversion of points': {
    at: '/sansan/contribute/transfer', endpoint: 'postSanCo_coConvertPoint', send: press('立即转入'),
    before: series(see(/最多可转入：\d/), see(/低于\d/), fill({ 请输入转入数量: '100' })),
  },
  'an exchange of V points': {
    at: '/sansan/exchange/exchange', endpoint: 'postSan_vjfTransfer', before: fill({ 请输入数量: '95' }), send: series('立即兑换', password),
  },
  'points for a deal': {
    at: '/task/meituan/index', endpoint: 'getTa_mtConsumePrice', send: press('兑换'),
    before: series(({ page }) => page.getByRole('button', { name: '抢购' }).nth(2).tap(), see('积分兑换')),
  },
  'points for a coupon': {
    at: '/taoke/goods/index?goodsId=200100&type=2', endpoint: 'postTk_desCpsPoint', before: series('自购返', see('立即兑换')), send: press('立即兑换'),
    // Gives the first goods of the second marketplace the id used in the address, together with a
    // coupon and a point rate, so that the page has something to redeem.
    prepare: ({ books }) => void Object.assign(taokeBooks(books).marketplaces[1]![0]!, { goodsid: '200100', coupon: 660, pointRate: '3.3' }),
  },
  'an application for a phone card': {
    at: '/sellingtel/details/details?id=2', endpoint: 'postSe_createOrder', send: press('立即提交'),
    before: series(see('30天后结算'), '已阅读并同意', '请选择你所在区域', '浙江省', '杭州市', '西湖区', fill({
      请输入你的真实姓名: '林晓满', 请输入你手机号: '13912345678', 请输入你的身份证号: '33010619900307202X', 请输入你的详细地址: '文三路 188 号',
    })),
  },
  'a visit': {
    at: '/sansan/fangAffairs/visit', endpoint: 'postSanLf_submitVisitLog', send: press('提交'),
    before: series('请选择拜访日期', '确认', '请选择拜访性质', client => pickOption(client, '服务商家'),
      fill({ 请输入拜访店铺: '望江茶楼', 请输入拜访结果及过程: '已签约', 商务邀请码: 'SW0003' })),
  },
  'a code by SMS': { at: '/pages/set/setPwd?type=2', endpoint: 'postSmsCode', before: see('获取验证码'), send: press('获取验证码') },
  'the cancellation of an order': {
    at: '/supply/order/list', endpoint: 'postSu_cencelOrder', reads: 'postSu_orderDetail', before: see('取消订单'),
    send: series(pressFirst('取消订单'), confirm('确定')),
  },
  'the deletion of an order': {
    at: '/pages/order/list', endpoint: 'postOr_delete', reads: 'postOr_orderDetailNew', before: see('删除订单'),
    // Puts all orders into the same state, so the first one in the list offers deletion whichever
    // it is. The send step relies on that by pressing the first button.
    prepare: ({ books }) => books.sales.orders.forEach(order => (order.order_status = 6)),
    send: series(pressFirst('删除订单'), confirm('删除订单')),
  },
  'the receipt of an order': {
    at: '/member/orderList/list', endpoint: 'postMe_confirmReceipt', reads: 'postMe_orderDetail', before: see('确认收货'),
    send: series(pressFirst('确认收货'), confirm('确认收货')),
  },
  'the withdrawal of a refund': {
    at: '/hetero/refund/list', endpoint: 'postSh_protectCancel', reads: 'postSh_appDetail', before: see('撤销退款'),
    send: series(press('撤销退款'), confirm('撤销退款')), prepare: ({ books }) => void (books.sales.afterSales.pace = Infinity),
  },
}

// Five refusals are sent from one open page, so each round also proves that the one before left
// the form ready for another attempt.
it.each(Object.keys(actions))('every form of refusal of %s shows its reason and changes nothing', async name => {
  const { at, prepare, before, send, endpoint, reads } = actions[name]!
  const client = await open(at, { prepare })
  const { backend } = client
  await before(client)
  // The snapshot must show the finished page. A request still open here could change the text
  // later and be mistaken for an effect of the refusal.
  await client.page.waitForLoadState('networkidle')
  await client.rest()
  const screen = await screenOf(client)

  for (const [index, [envelope, reason]] of refusals.entries()) {
    // Sets the refusal for this round in place of the one before. The order's reload is refused as
    // well, but without a text, so its fallback message could be told apart from the expected
    // reason.
    backend.on(endpoint).refuse(envelope)
    if (reads) backend.on(reads).refuse(wordless)
    await send(client)
    await client.see(reason)
    // Waits until the reload has been sent, since a message caused by it could only appear
    // afterwards. The count grows by one per round: 1 after the first refusal, 5 after the last.
    if (reads) await expect.poll(() => backend.sent(reads)).toHaveLength(index + 1)
    await client.gone(reason)
    // toast() still returns the latest message after it has left the screen. A later one from the
    // refused reload would be returned here instead of the reason.
    expect(await client.toast(), 'no other toast covers the reason').toBe(reason)
    // Polls because a dialog or a loading state may take a moment to go. Address, text and typed
    // values must all match the snapshot again.
    await expect.poll(() => screenOf(client)).toEqual(screen)
    // Exactly one request per round, so neither a double tap nor an automatic repeat has sent the
    // action again.
    expect(backend.sent(endpoint)).toHaveLength(index + 1)
  }
})

describe('a refused read', () => {
  it.each<[what: string, at: string, endpoint: EndpointKey, tap: Step, envelope?: Envelope, reason?: string]>([
    ['a quote', passes(1), 'postSanGro_convertCalculate', press('全部')],
    ['the points held', '/sansan/contribute/transfer', 'postUs_UserCreditTwo', press('全部转入')],
    ['the passes held', '/sansan/groupMine/transfer?type=2', 'getSanGro_statisticsAsset', press('全部')],
    ['the vouchers for sale', '/sansan/increment/transfer', 'postSanIn_incrementInfo', series(fill({ 请输入转出数量: '1' }), '立即转出')],
    ['the vouchers to exchange', '/sansan/fangMine/transfer', 'getSanLf_voucherStatistics', press('全部')],
    ['the ways to verify a bill', '/recharge/electricity/index?type=8', 'postRec_threeAuth', series('校验方式')],
    ['options', '/pages/goods/goodsDetail?goodsId=4', 'getSh_goodsSku', press('立即购买'), { code: 403 }, '无权限访问或者操作'],
  ])('of %s is explained on the tap that needs its data', async (_, at, endpoint, tap, envelope = worded, reason = worded.msg) => {
    // The refusal is in place before the page loads, so the read fails long before the tap and its
    // reason has to be kept until then. Rows without an envelope use the worded one. The last row
    // sends a bare 403, for which the app has its own text.
    const client = await open(at, { prepare: ({ on }) => on(endpoint).refuse(envelope) })
    await tap(client)
    expect(await client.toast()).toBe(reason)
  })

  it.each<[what: string, at: string, endpoint: EndpointKey, envelope: Envelope, shown: string]>([
    ['the invite switch leaves the shop application usable', '/o2o/merchant/turn?type=1', 'postOt_showInviteCode', worded, '店铺名称'],
    ['the invite switch leaves the mall application usable', '/merchant/turn/index?type=1', 'getMer_showInviteCode', wordless, '店铺名称'],
    ['the campaign shows it closed', '/activity/lachine/lachine', 'getLa_index', wordless, '活动暂未开启～'],
    ['the ranking shows it closed', '/activity/lachinerank/index', 'postLa_rankList', wordless, '活动暂未开启～'],
    ['the free order shows it closed', '/taoke/free/free', 'getTK_freeActivity', wordless, '活动暂未开启～'],
    ['the dividends shows the operator\'s notice', '/hetero/shareholder/index', 'getHe_info', wordless, '暂无访问权限'],
    ['the earnings report gives its reason', '/hetero/report/report', 'postHe_financialIndex', worded, worded.msg!],
    ['affiliate goods can be tried again', '/taoke/goods/index?goodsId=100100&type=1', 'postTk_goodsDetail', worded, '重试'],
    ['supply goods can be tried again', '/supply/goods/goodsDetail?goodsId=70011', 'postSu_goodsDetails', worded, '重试'],
    ['the address book gives its reason at a checkout', '/member/order/confirmOrder?id=30301', 'getAd_List', worded, worded.msg!],
    ['the supplement check gives its reason', '/o2o/delivery/index', 'getOt_checkOrder', refusals[2]![0], refusals[2]![1]],
  ])('of %s', async (_, at, endpoint, envelope, shown) => {
    // What is awaited depends on the row: content that stays usable, a closed notice, a retry
    // button or the reason itself. An optional read must not take the page down with it.
    const client = await open(at, { prepare: ({ on }) => on(endpoint).refuse(envelope) })
    await client.see(shown)
  })

  it.each<[at: string, endpoint: EndpointKey]>([
    ['/taoke/goods/index?goodsId=100100&type=1', 'postTk_goodsDetail'], ['/supply/goods/goodsDetail?goodsId=70011', 'postSu_goodsDetails'],
    ['/business/article/detail?articleId=100', 'getBu_detail'],
  ])('that is final shows its reason and closes %s', async (at, endpoint) => {
    // Code 500 with a reason inside data counts as final for these pages: the message is shown and
    // the user lands on the home page. The same article refused with code 400 stays open in the
    // next group.
    const client = await open(at, { prepare: ({ on }) => on(endpoint).refuse({ code: 500, msg: '', data: { errMsg: '商品已下架' } }) })
    expect(await client.toast()).toBe('商品已下架')
    await client.arrive('/pages/index/index')
  })

  it.each<[what: string, at: string, endpoint: EndpointKey, envelope: Envelope]>([
    ['an article', '/business/article/detail?articleId=100', 'getBu_detail', worded],
    ['a bargain\'s terms, even a final one,', '/activity/details/details?goodsId=2&cutGoodsId=310001', 'postCu_getGoodsDetail', refusals[2]![0]],
    ['a bargain\'s quote, even a final one,', '/activity/cut/confirmOrder?cut_order_no=1', 'postCu_orderInfo', refusals[2]![0]],
  ])('of %s shows its reason and leaves the page open', async (_, at, endpoint, envelope) => {
    const client = await open(at, { prepare: ({ on }) => on(endpoint).refuse(envelope) })
    // The reason depends on which constant the row passed: the text of worded, or 账户已冻结, which
    // stands in the data of the third refusal.
    await client.see(envelope === worded ? worded.msg! : refusals[2]![1])
    // An unchanged address proves little right after the message, as a page that closes itself may
    // do so with a delay. The two seconds give it time to leave.
    await client.page.waitForTimeout(2000)
    expect(await client.address()).toBe(at)
  })

  it.each<[what: string, at: string, endpoint: EndpointKey]>([
    ['whether an inviter may be skipped', '/pages/login/bindInvite', 'postCo_Restrict'],
    ['whether transfers are on', '/pages/withdrawal/transfer', 'getRe_financeDetail'],
  ])('of %s shows its reason', async (_, at, endpoint) => {
    // No tap is needed here, as these pages ask while loading and must report the reason on their
    // own.
    const client = await open(at, { prepare: ({ on }) => on(endpoint).refuse(worded) })
    expect(await client.toast()).toBe(worded.msg)
  })

  it('of a just-withdrawn refund does not replace the success message', async () => {
    // An infinite pace is meant to keep the refund waiting for the merchant, so that it can still
    // be withdrawn. The text awaited on the detail page confirms that state.
    const client = await open('/hetero/refund/list', { prepare: ({ books }) => void (books.sales.afterSales.pace = Infinity) })
    await client.page.getByRole('button', { name: '查看详情' }).first().tap()
    await client.see('商家同意或者超时未处理')
    // Refused only now, because the detail page needed a real answer to open. What fails is a read
    // made after the withdrawal, and its reason must not cover the news of the success.
    client.backend.on('postSh_appDetail').refuse(worded)
    await series(press('撤销退款'), confirm('撤销退款'))(client)
    await client.arrive('/hetero/refund/list')
    expect(await client.toast()).not.toBe(worded.msg)
  })
})

it('shows a free meal\'s 403 reason, and the login page after a 401, with no other message on top', async () => {
  // A fresh set of books serves only as a source for a meal record of the right shape. The page
  // gets it through storage, with platform set to 0.
  const bwcInfo = { ...freeMealBooks(openBooks()).meituan[4]!, platform: 0 }
  const client = await open('/task/wikeyun/detail', { stored: { bwcInfo, bwcFlag: 1 } })
  const { backend } = client
  backend.on('postDi_mtApply').refuse({ code: 403 })
  // The refusal carries no text, so the app's own wording for 403 has to appear. The confirmation
  // must remain on the screen, as it is tapped again below.
  await series('立即报名', '确认报名', see('无权限访问或者操作'))(client)
  await client.gone('无权限访问或者操作')
  expect(await client.toast()).toBe('无权限访问或者操作')

  // The same request now fails for a different reason. A 401 has to lead to the login page, which
  // explains itself and needs no message.
  backend.on('postDi_mtApply').refuse({ code: 401 })
  await client.tap('确认报名')
  await client.arrive('/pages/login/login')
  // The message on display is read from the title attribute of the html element. An empty value
  // means that the login page came up without one.
  expect(await client.page.locator('html').getAttribute('title')).toBe('')
})

describe('a lost response', () => {
  it.each<[at: string, endpoint: EndpointKey, retry: string | RegExp, then: Step]>([
    ['/sansan/user/index', 'getSan_userInfo', '重试', series('我的上级', see('知道了'))],
    ['/sansan/increment/index', 'postSanIn_incrementInfo', '重试', see('近期增速')],
    [`/map/share/index?url=${encodeURIComponent(btoa('6101_2_12'))}`, 'postMa_ShareDetail', '重试', see('新添了一口卤锅')],
    ['/taoke/kwai/kwai', 'getTk_getChanelss', '重试', see(/自购返¥/)],
    ['/activity/lachine/lachine', 'getLa_index', '重试', see('达标')],
    ['/recharge/electricity/index?type=8', 'postRec_threeAuth', '加载失败，点击重试', series(client => client.gone('加载失败'), '校验方式', '确认')],
  ])('at %s is shown, and a retry completes the page', async (at, endpoint, retry, then) => {
    // Called without a number, lose() stays in force until normal() is called, so automatic
    // retries fail too and the retry control remains on the screen.
    const client = await open(at, { prepare: ({ on }) => on(endpoint).lose() })
    await client.see(retry)
    // Some pages also retry automatically, so hold that response until after the tap.
    client.backend.on(endpoint).normal()
    // Set after the endpoint is back to normal, so the held answer is a genuine one. If it were
    // let through before the tap, the retry control could vanish and leave nothing to tap.
    const gate = client.backend.on(endpoint).hold()
    await client.tap(retry)
    gate.release()
    // Looks for content that depends on the lost data. The mere absence of an error would not show
    // that the page was completed.
    await then(client)
  })

  it.each([
    ['/sansan/user/index', 'getSan_userInfo', '我的上级'], ['/sansan/usertwo/index', 'getSanTwo_userInfo', '推荐人'],
  ] as const)('at %s is not shown as having no inviter', async (at, endpoint, entry) => {
    const client = await open(at, { prepare: ({ on }) => on(endpoint).lose() })
    await client.tap(entry)
    // An unknown inviter is not the same as none. The tap must report the network problem rather
    // than draw a conclusion from data that never came.
    expect(await client.toast()).toBe('网络状态不好~')
  })
})

describe('a response that never arrives', () => {
  it('for the payment channel doesn\'t hold up the merchant centre', async () => {
    // A silent endpoint neither answers nor fails, so a page that waits for it would hang without
    // an error to react to. The summary must appear regardless.
    const client = await open('/o2o/merchant/index', { prepare: ({ on }) => on('getOt_incomingChannels').silent() })
    await client.see('数据简报')
  })

  it('for the balance doesn\'t hold up a payment with Alipay', async () => {
    // The balance matters only for paying from it. The apps answer is set up front so that the
    // phone can respond when the Alipay payment calls on it.
    const client = await open('/o2o/onpay/offline?smid=1&pmid=8001', { answers: { apps: true }, prepare: ({ on }) => on('postUs_payList').silent() })
    await series(fill({ 请输入金额: '8' }), '支付宝', '立即付款')(client)
    // One call shows that the payment went on to the phone while the balance was still
    // outstanding.
    await expect.poll(() => client.calls('apps')).toHaveLength(1)
  })
})

it('says that transfers are switched off before it asks for a trading password', async () => {
  // Assigned inside prepare, which runs while the client opens. The compiler can't follow that,
  // hence the assertion where the gate is released.
  let gate: { release: () => void }
  const client = await open('/pages/withdrawal/transfer', { prepare({ on }) {
    // Both answers carry code 200, so they are successes with fixed content. This one says that no
    // trading password is set, which alone would make the page ask for one.
    on('getUs_accountSecurity').refuse({ code: 200, msg: '', data: { trading_password: 0 } })
    gate = on('getRe_financeDetail').refuse({ code: 200, msg: '', data: { balance_transfer_set: 0 } }).hold()
  } })
  await client.see('无法撤销')
  await expect.poll(() => client.backend.sent('getUs_accountSecurity')).toHaveLength(1)
  // The password answer is in and the transfer setting is still held. Resting here gives a hasty
  // page time to ask for the password, which would then get in the way of the expected message.
  await client.rest()
  gate!.release()
  await client.see('余额转账功能暂未开启')
})
