/*
 * Opens pages with answers that lack data, carry unusual types or are refused, and checks that
 * they still show what matters. A table drives the first test: each row names a case, the page's
 * address, the answers by endpoint, a text that must appear and sometimes a tab to open first.
 * Endpoints that a row doesn't name keep their usual answers. The second test leaves the backend
 * as it is and rewrites its responses on their way to the browser, for several pages in turn.
 */
import { expect, it } from 'vitest'
import { endpointCatalogue, type EndpointKey } from '../src/api/endpoints'
import { openClient } from './client'

/**
 * A unique symbol can't be confused with answer data, and null is needed as data in its own right:
 * null for getHe_refuse is a successful answer, while refusal for getHe_wait is a failed one.
 */
const refusal = Symbol('refusal')

/** The data that some endpoints return, or a refusal, and what the page must still show. */
it.each<[what: string, at: string, answers: { [Key in EndpointKey]?: unknown }, shown: string, tab?: string]>([
  ['a review whose text is refused', '/hetero/agent/index', {
    getHe_index: { status: 0 }, getHe_agentStatus: { status: 0 }, getHe_wait: refusal,
  }, '平台正在审核您的代理资料，'],
  ['a rejection without a reason', '/hetero/agent/index', {
    getHe_index: { status: 0 }, getHe_agentStatus: { status: 2 }, getHe_refuse: null,
  }, '再次申请'],
  ['a checkout whose address book is refused', '/sansan/renzhong/confirmOrder?id=23', { getAd_List: refusal }, '加载失败，请稍后重试'],
  ['a shop without a points discount', '/o2o/onpay/index?id=1', { postOt_pointInfo: null }, '付款备注(20个字)'],
  ['a parcel that was not picked up yet', '/hetero/order/logistics?order_no=1&express_no=SF1', {
    postOr_expressInfo: { express_no: 'SF1', company_name: '顺丰速运', trail: null },
  }, '顺丰速运'],
  ['no application, as a state', '/sansan/fangAffairs/apply', { getSanLf_applyBusiness: { check_status: -1 } }, '请输入驻人姓名'],
  ['no application, as a state', '/sansan/fangAffairs/selection', { getSanLf_applyXuan: { check_status: '-1' } }, '申请成为选品官'],
  ['a referral without a mobile number', '/sansan/provincial/recommend', { getSanIn_proRecommendList: { list: [{ nickname: '小满' }] } }, '小满'],
  ['a mobile number that is a number', '/sansan/provincial/recommend', {
    getSanIn_proRecommendList: { list: [{ nickname: '小满', mobile: 13800000003 }] },
  }, '138****0003'],
  ['the balance after a record of an unknown account', '/sansan/green/record', {
    getSanGr_moneyLogs: { logs: [{ remark: '调整', created_at: '', type: 9, money: '1.00', after_balance: '12.50' }] },
  }, '我的:12.50'],
  ['the balance after a record that has no name for it', '/pages/fund/balance', {
    postReco_surplusDetail: { list: [{ child: [{ id: 1, remarks: '购物', created_at: '', amount: '-5', amount_prefix: '', now_balance: '95' }] }] },
  }, '95'],
  ['an order in an unknown state, which can be opened', '/sansan/green/list', {
    getSanGr_levelOrders: { orders: [{ id: 1, order_status: 9, goods_image: '', goods_name: '青穗套餐', goods_price: '9.90' }] },
  }, '查看详情'],
  ['an amount that is a number', '/pages/fund/recordLog?id=1', { postReco_getBalanceDetail: { recharge_name: '购物', amount: -5, list: [] } }, '-¥5'],
  ['a single tag, as a number', '/map/user/setInfo', { postMa_UserDetail: { nickname: '小满', tags: 1 } }, '小满'],
  ['an envelope that nobody has taken yet', '/map/details/index?id=1', {
    postMa_RedDetails: { id: 1, nickname: '小满', content: '今晚七点', images: [] }, postMa_ReceiveUserList: null, getMa_CommentList: { list: [] },
  }, '已领取0个红包'],
  ['a post that a deleted user has liked', '/map/circle/details?id=1', {
    postMa_CircleDetail: { title: '周末一起爬山', type: 1, content: '', like: [null, { avatar: '' }] }, getMa_CommentList: null,
  }, '周末一起爬山'],
  ['goods that cost neither money nor points', '/integral/index/index', {
    postIn_indexBody: {
      body: [{ type: 'goods_group', typeset: 'list', group_name: '兑换', group_data: [{ goods_id: 1, goods_title: '贴纸', goods_score: 0, goods_price: '' }] }],
    },
  }, '0积分'],
  ['cards that were transferred to a deleted user', '/ecard/card/details?order_no=3016&type=1', {
    getEc_assignList: [{ id: 7001, user: null, orderGoods: null, all_goods_num: 3 }],
  }, '7001', '划拨记录'],
  ['a points mall without blocks', '/integral/index/index', { postIn_indexBody: null }, '点击更多商品>>>'],
  ['a courier order whose trace is refused', '/express/order/details?order_sn=1', {
    postEx_detail: { order_sn: '1', pay_status: 1 }, postEx_queryTrance: refusal,
  }, '暂无快递最新状态'],
  ['a reservation without a mobile number', '/ecard/reservation/details?order_id=1', { getTo_travelDetail: { user: {}, user_list: [] } }, '****'],
  ['no footprints, as an empty record', '/hetero/footprint/footprint', { postSh_topFoot: [] }, '暂时没有数据哦~'],
  ['a group of footprints that is null', '/hetero/footprint/footprint', {
    postSh_topFoot: { list: [null, { time_interval: '今天', goods_list: [{ id: 1, goods_type: 1, title: '马克杯' }] }] },
  }, '马克杯'],
  ['reviews that nobody counted', '/pages/goods/evaluate?goodsId=4', { postSh_goodsEvaluate: { label: { favorable: null }, data: '' } }, '好评(--)'],
  ['a team order without times', '/task/kuaidian/order', { getKd_orderTteamList: { list: [{ trade_id: 'CD1', time: null }] } }, 'CD1', '团队订单'],
  ['free goods of an activity that lists none', '/taoke/free/free', { getTK_freeActivity: { activity: null, goods: null } }, '暂时没有数据哦~'],
  ['a tip without goods', '/taoke/tipoff/tipoff', { postTK_tipList: [{ msg_text: ['今晚有好价'], goodsid: null, type: 1 }] }, '今晚有好价'],
  ['a proof without fields', '/task/broker/orderDetail?id=1', { getTa_sqTaskGetOrdersDetail: { id: 1, image: '', title: '', option: null } }, '我提交的信息'],
  ['a settlement state in words', '/sellingtel/order/order', {
    postSe_teamOrderList: { list: [{ order_no: '1', settleStatus: 'settled', money: '3.00', detail: {} }] },
  }, '已结算佣金:', '团队订单'],
])('shows %s (%s)', async (_, at, answers, shown, tab) => {
  // The answers are set before opening, as the page asks for its data while it loads.
  const client = await openClient({ at, signedIn: true, prepare(backend) {
    for (const [key, data] of Object.entries(answers)) {
      // refuse serves for both kinds: with code 200 it delivers the row's data as an ordinary
      // success, with code 500 and null it is a real failure.
      backend.on(key as EndpointKey).refuse(data === refusal ? { code: 500, msg: '服务器开小差了', data: null } : { code: 200, msg: '', data })
    }
  } })
  if (tab) await client.tap(tab)
  // The expected text may be a field's placeholder, such as 请输入驻人姓名, so either counts. Hidden
  // copies are left out, and first is needed because waiting on several matches at once is an
  // error.
  await client.page.getByText(shown).or(client.page.getByPlaceholder(shown)).filter({ visible: true }).first().waitFor()
  // Checked after the wait, so that it isn't read from an empty page: odd data must not end in an
  // offer to retry.
  expect(await client.find('重试').count()).toBe(0)
})

it('shows no null and no bare currency sign where an amount is missing', async () => {
  const client = await openClient({ at: '/pages/order/list', signedIn: true })
  client.expectFault(/Expected .*, got Null/) // Components declare amounts as numbers or texts.
  const paths = new Set<string>(Object.values(endpointCatalogue))
  // Only paths in the endpoint catalogue are caught; other requests go through untouched. The
  // pages visited below load after this, so they get the rewritten data.
  await client.page.route(({ pathname }) => paths.has(pathname), async route => {
    const response = await route.fetch()
    // Turns quoted digits with exactly two decimals into null: {"price":"9.90","num":2} becomes
    // {"price":null,"num":2}, while "12.5" and the number 9.9 stay. Passing the response keeps its
    // status and headers.
    await route.fulfill({ response, body: (await response.text()).replace(/"\d+\.\d\d"/g, 'null') })
  })
  // The second text of each pair appears with the loaded content; without waiting for it, the
  // check could pass on a blank page.
  for (const [address, loaded] of [
    ['/o2o/shop/index?id=8', '抢购'], ['/o2o/merOrder/tostore', '数量:'], ['/movie/index/details?id=9001', '购票'], ['/recharge/index/index', '去充值'],
    ['/pages/fund/balance', '余额明细'], ['/pages/order/list?status=1', '去付款'],
  ] as const) {
    await client.go(address)
    await client.arrive(address)
    const page = client.page.locator('.page').last()
    await page.getByText(loaded).first().waitFor()
    // A currency sign must be followed by a digit or a minus, with at most one space between, so
    // ￥5 and ￥-- pass and a lone ￥ fails. The address serves as the message, which tells the page
    // that failed.
    expect(await page.innerText(), address).not.toMatch(/null|NaN|[￥¥](?!\s?[\d-])/)
  }
})
