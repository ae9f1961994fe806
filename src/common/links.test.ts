// @vitest-environment node
import { Window } from 'happy-dom'
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { startBackend, type Backend } from '../../backend'
import { taokeBooks } from '../../backend/verticals/taoke'
import type { SimulatedPhone } from '../phone/simulated'
import { signIn } from '../../tests/phone'
import type { Wording } from '../stack/question'
import type { PageLink } from './links'

const steps: string[] = []
vi.mock('@/stack/stack', () => {
  const step = (name: string) => async (path = '') => Boolean(steps.push(`${name} ${path}`.trim()))
  return {
    push: step('page'), switchTab: step('tab'), back: step('back'), replace: step('replace'), relaunch: step('relaunch'),
    topPage: () => undefined, stack: { value: ['home', 'a page'] },
  }
})
vi.mock('@/stack/question', () => ({
  question: async (_: unknown, { title, text, cancel = true }: Wording) => void steps.push(`${cancel ? 'question' : 'alert'} ${title}: ${text}`),
}))

let backend: Backend
let phone: SimulatedPhone

beforeAll(async () => {
  backend = await startBackend()
  const window = new Window({ url: backend.url })
  const { document, location, localStorage } = window
  for (const [name, value] of Object.entries({ window, document, location, localStorage })) vi.stubGlobal(name, value)
  vi.spyOn(console, 'info').mockReturnValue()
  phone = (await import('@/phone/simulated')).simulatedPhone()
})
beforeEach(() => Object.assign(phone, {
  system: 'android', apps: [],
  answers: { 'apps': true, 'weChat.services': [{ id: 'weixin' }], 'weChat.launchMiniProgram': true, 'taobao.init': false },
}))
afterEach(() => backend.normalAll())
afterAll(async () => {
  expect(backend.faults).toEqual([])
  await backend.close()
})

/** Starts a fresh client and records what it shows to the user and which phone services it calls. */
async function start() {
  vi.resetModules()
  const [links, openers, { shownToast, hideToast }, { storage }, { globalEvents }, { pendingRequests }] = await Promise.all([
    import('./links'), import('./openApp'), import('@/stack/feedback'), import('@/phone/storage'), import('./events'),
    import('@/api/client'), import('./application'),
  ])
  for (const [name, value] of Object.entries(signIn(backend.books))) storage.set(name as 'uSid', value)
  globalEvents.on('showPop', ({ url }) => void steps.push(`ask about points ${url}`))

  const watch = async (act: () => unknown) => {
    steps.length = phone.calls.length = 0
    hideToast()
    await act()
    await vi.dynamicImportSettled()
    await expect.poll(() => pendingRequests.size).toBe(0)
    await vi.dynamicImportSettled()
    const asked = phone.calls.filter(({ method }) => !['init', 'services', 'scan'].includes(method))
    const told = [
      ...steps,
      ...asked.map(({ method, args }) => [method, ...args.map(arg => typeof arg === 'object' ? JSON.stringify(arg) : arg)].join(' ')),
      ...shownToast.value ? [`toast ${shownToast.value.text}`] : [],
    ]
    return told
  }
  return { openers, watch, follow: (link?: PageLink | null) => watch(() => links.jumpPage(link)) }
}

const scan = { type: 6, url: 'scan' }
const web = 'https://a.cn/x?y=1'

describe('a link', () => {
  let follow: Awaited<ReturnType<typeof start>>['follow']
  beforeAll(async () => ({ follow } = await start()))

  it.each<[what: string, link: PageLink | null | undefined, ...told: string[]]>([
    ['that is missing', undefined],
    ['of type null', { type: null, url: '/pages/set/set' }],
    ['of type -1', { type: -1, url: '/pages/set/set' }],
    ['of no known type', { type: 9 }, 'toast 参数错误'],

    ['to a page', { type: '0', url: ' /pages/set/set ' }, 'page /pages/set/set'],
    ['whose type is empty', { type: '', url: '/pages/set/set' }, 'page /pages/set/set'],
    ['to nowhere', { type: 0, url: '', params: {} }],
    ['to a tab', { type: 0, url: '/pages/mine/mine', params: { h5: 2, a: 1 } }, 'tab /pages/mine/mine'],
    ['to a page with parameters', { type: 0, url: '/pages/a/b?c=1', params: { category_image: 'x', title: '5% & 更多' } },
      'page /pages/a/b?c=1&params={"title":"5% & 更多"}'],
    ['to goods of the points mall', { type: 0, url: '/mall/goods_detail', params: { goods_type: 2, goodsId: 7 } },
      'page /integral/goods/goods?params={"goods_type":2,"goodsId":7}'],
    ['to goods of an unknown kind', { type: 0, url: '/mall/goods_detail', params: { goods_type: 5 } },
      'page /mall/goods_detail?params={"goods_type":5}'],

    ['to a web page', { type: 1, url: web }, `page /pages/webview/webview?url=${web}`],
    ['to the browser', { type: 1, url: web, params: { open_uni_app: 'browser' } }, `open ${web}`],
    ['that costs points', { type: 1, url: web, point_switch: '1' }, `ask about points ${web}`],
    ['to a web page that knows the user', { type: 1, url: web, params: { carry: 1, e_t: 'md5', parameter: ['no_st'] } },
      expect.stringMatching(/^page \/pages\/webview\/webview\?url=https%3A%2F%2Fa.cn%2Fx%3Fy%3D1%26uid%3D2%26no%3D100002%26sign%3D\w+$/)],
    ['to the browser, which knows the user', { type: 1, url: 'https://a.cn', params: { carry: 1, open_uni_app: 'browser' } },
      expect.stringMatching(/^open https:\/\/a.cn\?uid=2&sign=\w+$/)],

    ['to another app', { type: 2, url: 'weixin://dl/chat' }, 'open weixin://dl/chat'],
    ['to a mini program', { type: 4, params: { appid: 'gh_1', page: 'pages/a' } },
      'launchMiniProgram {"id":"gh_1","path":"pages/a","type":0}'],
    ['that does nothing', { type: 5, url: '/pages/set/set' }],

    ['that says something', { type: 6, url: 'toast', params: { msg: '敬请期待' } }, 'toast 敬请期待'],
    ['that says more', { type: 6, url: 'alert', params: { msg: '敬请期待' } }, 'question 提示: 敬请期待'],
    ['back', { type: 6, url: 'goback' }, 'back'],
    ['to the settings', { type: 6, url: 'systemSet' }, 'openSettings'],

    ['to a partner that costs points', { type: 7, url: 'x', point_switch: 1, params: { type: 'didi' } }, 'ask about points x'],
    ['to a partner', { type: 7, params: { type: 'didi' } }, expect.stringMatching(/^page \/pages\/webview\/webview\?url=http.+title=/)],
    ['to Meituan', { type: 7, point_switch: 1, params: { type: 'meituan' } }, expect.stringMatching(/^open http.+ com.sankuai.meituan$/)],
    ['to Eleme', { type: 7, params: { type: 'elem' } },
      'launchMiniProgram {"id":"gh_0000000000e1","path":"pages/coupon/index?from=veloria","type":0}'],
    ['to a shop that has closed', { type: 7, params: { type: 'duomai' } }, 'toast 该商家活动已结束'],
    ['to a partner nobody knows', { type: 7, params: { type: 'none' } }, 'toast 活动已下线'],

    ['to a member page', { type: 8, url: web, uid: 1 },
      'page /among/index/index?href=https%3A%2F%2Fa.cn%2Fx%3Fy%3D1%26userId%3D2'],
  ])('%s', async (_, link, ...told) => {
    phone.answers['permissions.openSettings'] = null
    expect(await follow(link)).toEqual(told)
  })

  it.each<[what: string, data: PageLink | null, ...told: string[]]>([
    ['without parameters', { type: 1, url: web }],
    ['without anything', null],
    ['to Meituan without an address', { type: 2, url: '', params: {} }, 'toast 未获取到正确的跳转链接!'],
    ['to itself', { type: 7, params: { type: 'meituan' } }, 'toast 参数错误'],
  ])('to a partner that returns a link %s', async (_, data, ...told) => {
    backend.on('postTk_mpThirdActivityLink').refuse({ code: 200, data })
    expect(await follow({ type: 7, params: { type: 'meituan' } })).toEqual(told)
  })

  it('to a web page opens without parameters if the backend has none', async () => {
    backend.on('posGetH5Param').body('{"code":200,"data":null}', 1)
    expect(await follow({ type: 1, url: web, params: { carry: 1 } })).toEqual([`page /pages/webview/webview?url=${encodeURIComponent(web)}`])
  })

  it('that no installed app can open shows a message', async () => {
    phone.answers = { apps: false, 'weChat.services': [] }
    expect(await follow({ type: 2, url: 'weixin://dl/chat' })).toEqual(['open weixin://dl/chat', 'toast 没有可以打开此链接的应用'])
    expect(await follow({ type: 4, params: { appid: 'gh_1' } })).toEqual(['alert 提示: 当前环境不支持微信操作!'])
    phone.answers['weChat.services'] = null
    expect(await follow({ type: 4, params: { appid: 'gh_1' } })).toEqual([])
  })

  const digest = '0123456789abcdef0123456789abcdef'
  it.each<[text: string | null, told: string]>([
    [`${digest}15O2OMerchant`, 'page /o2o/onpay/index?id=15'],
    [`${digest}15&id=16O2OMerchant`, 'toast 商户ID获取失败,线上二维码不符合要求'],
    [`https://a.cn/O2OMerchant/and/much/more/after/it`, 'toast 商户ID获取失败,线上二维码不符合要求'],
    [`${digest}15O2OShop,O2OMerchant`, 'page /o2o/onpay/index?id=15O2OShop%2C'],
    [`${digest}https://a.cn?PMID=1&smid=2&O2OOffline`, 'page /o2o/onpay/offline?pmid=1&smid=2'],
    [`${digest}https://a.cn?pmid=1&smid=2O2OOffline`, 'page /o2o/onpay/offline?pmid=1&smid=2'],
    [`${digest}https://a.cn?pmid=1&smid=2%26pmid=3&O2OOffline`, 'toast 商户ID获取失败,线下二维码不符合要求'],
    [`${digest}https://a.cn?pmid=1&O2OOffline`, 'toast 商户ID获取失败,线下二维码不符合要求'],
    [`${digest}007O2OShop`, 'page /o2o/shop/index?id=007'],
    [`${digest}O2OShop`, 'toast 商户ID获取失败,进店二维码不符合要求'],
    [`${digest}o2o/voucher/260101000001O2OVouchers`, 'toast 操作成功'],
    [`${digest}o2o/voucher/260101000001O2OVouchers`, 'toast 该券码已核销'],
    ['O2OVouchers', 'toast 验劵获取失败,二维码不符合要求'],
    ['6901234567892', 'toast 二维码或条形码非本平台生成'],
    [null, 'toast 扫一扫取消或失败'],
  ])('to the scanner, which reads %s', async (text, told) => {
    phone.answers.scanner = text
    expect(await follow(scan)).toEqual([told])
  })
})

describe('a marketplace promotion', () => {
  const link = (id: number): PageLink => ({ type: 1, url: web, point_switch: 1, user_cps_link: {}, params: { id } })
  const page = /^page \/pages\/webview\/webview\?url=http/
  beforeEach(() => Object.values(taokeBooks(backend.books).authorised).forEach(users => users.clear()))

  it('opens as a web page once the user has authorised the marketplace', async () => {
    const { follow } = await start()
    expect(await follow(link(1))).toEqual([expect.stringMatching(/^open http.+ com.taobao.taobao$/), 'toast 请先完成淘宝授权'])
    expect(await follow(link(1))).toEqual([expect.stringMatching(page)])
    expect(await follow(link(2))).toEqual([expect.stringMatching(page), 'toast 请先完成拼多多授权'])
    expect(await follow(link(2))).toEqual([expect.stringMatching(page)])
    expect(await follow(link(3))).toEqual(['toast 链接为空'])
    expect(await follow({ ...link(1), user_cps_link: { addon: '' } })).toEqual([`ask about points ${web}`])
  })

  it('opens in Taobao if the SDK is present, which also handles authorisation', async () => {
    phone.answers['taobao.init'] = true
    const { follow } = await start()
    const oauth = expect.stringMatching(/^taobaoOauth /)
    const asks: [login: object | null, oauth: object | null, ...told: string[]][] = [
      [{ code: -1 }, null, 'login', 'toast 淘宝取消授权或授权失败'],
      [null, null, 'login', 'toast 淘宝取消授权或授权失败'],
      [{ code: 0 }, { code: 1, msg: '用户拒绝' }, 'login', oauth, 'toast 用户拒绝'],
      [{ code: 0 }, { info: { state: 's', code: '' } }, 'login', oauth, 'toast 参数回调失败'],
      [{ code: 0 }, { info: { state: 's', code: 'c' } }, 'login', oauth, 'toast 操作成功'],
    ]
    for (const [login, answer, ...told] of asks) {
      Object.assign(phone.answers, { 'taobao.login': login, 'taobao.taobaoOauth': answer })
      expect(await follow(link(1))).toEqual(told)
    }
    phone.answers['taobao.detailPage'] = { code: -1 }
    expect(await follow(link(1))).toEqual([expect.stringMatching(/^detailPage /)])
  })
})

describe('opening a marketplace\'s app', () => {
  const goods = 'https://m.shop.cn/a/b.html?id=1'
  const asWebPage = `page /pages/webview/webview?url=${goods}`
  const jd = 'open openApp.jdMobile://virtual?params='
    + '%7B%22des%22%3A%22m%22%2C%22url%22%3A%22https%3A%2F%2Fm.shop.cn%2Fa%2Fb.html%3Fid%3D1%22%2C%22category%22%3A%22jump%22%7D'

  let openers: Awaited<ReturnType<typeof start>>['openers']
  let watch: Awaited<ReturnType<typeof start>>['watch']
  beforeAll(async () => ({ openers, watch } = await start()))

  it.each<[name: Exclude<keyof typeof openers, 'hasTaobaoSdk' | 'showInTaobao'>, android: string, ios: string, without: string]>([
    ['openTB', `open ${goods} com.taobao.taobao`, 'open taobao://m.shop.cn/a/b.html?id=1 taobao://', asWebPage],
    ['openJD', `${jd} com.jingdong.app.mall`, jd, asWebPage],
    ['openPDD', `open ${goods} com.xunmeng.pinduoduo`, 'open pinduoduo://com.xunmeng.pinduoduo/b.html?id=1', asWebPage],
    ['openVPH', `open ${goods} com.achievo.vipshop`, 'open vipshop://m.shop.cn/a/b.html?id=1 vipshop://', asWebPage],
    ['openSJ', `open ${goods} com.suning.mobile.ebuy`, 'open suning://m.shop.cn/a/b.html?id=1 suning://', asWebPage],
    ['openKL', `open ${goods}`, `open ${goods}`, asWebPage],
    ['openMt', `open ${goods} com.sankuai.meituan`, `open ${goods} imeituan://`, 'toast 打开美团失败~'],
    ['openElem', `open eleme://a me.ele`, `open eleme://a eleme://`, asWebPage],
    ['openDY', `open ${goods} com.ss.android.ugc.aweme`, '', 'toast 已复制口令，请打开抖音购买或查看'],
    ['openKS', `open ${goods} com.smile.gifmaker`, '', 'toast 已复制口令，请打开快手购买'],
  ])('%s', async (name, android, ios, without) => {
    const open = () => watch(() => (name === 'openElem' ? openers.openElem({ deep_link: 'eleme://a', url: goods }) : openers[name](goods, '口令')))
    const copied = without.startsWith('toast 已复制') ? ['write 口令'] : []
    phone.answers.clipboard = true
    for (const [system, asked] of [['android', android], ['ios', ios]] as const) {
      Object.assign(phone, { system })
      phone.answers.apps = true
      expect(await open()).toEqual(asked ? [asked] : [...copied, without])
      phone.answers.apps = false
      const told = await open()
      expect(told.sort()).toEqual([...asked ? [asked] : [], ...copied, without].sort())
    }
  })
})
