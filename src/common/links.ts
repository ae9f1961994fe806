import { post, settled } from '@/api'
import { apps } from '@/phone/apps'
import { permissions } from '@/phone/permissions'
import { globalEvents } from './events'
import { ask, failureOf, showLoad, showToast } from './feedback'
import { goBack, jumpTo, rememberPage } from './navigation'
import { userInfo } from './session'

/** A link configured by the operator. Codes arrive as numbers or numeric strings. */
export interface PageLink {
  /** 0 page, 1 web page, 2 other app, 4 WeChat mini program, 6 action, 7 outside activity, 8 member web page. */
  type?: number | string | null
  url?: string | null
  params?: Record<string, unknown> | unknown[] | null
  link_id?: string | number
  /** 1: the link costs points, so the user has to confirm first. */
  point_switch?: number | string
  /** Marks a marketplace promotion, unless its `addon` is empty. */
  user_cps_link?: { addon?: string } & Record<string, unknown> | null
  /** Whether the URL needs the user's id. */
  uid?: unknown
  [field: string]: unknown
}

type Params = Record<string, unknown>

/** Follows an operator's link. `provider` is the kind of outside activity that returned the link. */
export const jumpPage = (link?: PageLink | null, provider?: string) => follow(link ?? {}, provider)

/** An outside activity may redirect to another one. The limit prevents endless loops. */
const mostActivities = 3

function follow(link: PageLink, provider?: string, activities = 0): void {
  if (link.type === undefined || link.type === null) return
  const url = String(link.url ?? '').trim()
  const params = (link.params ?? {}) as Params
  switch (Number(link.type)) {
    case -1: case 3: case 5: return
    case 0: return openPage(url, link.params as Params | null)
    case 1: return openWebLink(link, url, params)
    case 2: return openOtherApp(url, params, provider)
    case 4: return openMiniProgram(params)
    case 6: return act(url, String(params.msg ?? ''))
    case 7: return void openActivity(link, params, activities)
    case 8: return openMemberPage(url, Boolean(link.uid))
    default: showToast('参数错误')
  }
}

const withText = (address: string, query: string) => (query ? `${address}${address.includes('?') ? '&' : '?'}${query}` : address)

/** The designer's generic goods routes, and the client's route for each goods type. */
const genericGoodsPages = ['/mp/chang/goods_detail', '/mall/goods_detail']
export const goodsPages: Record<string, string> = {
  1: '/pages/goods/goodsDetail',
  2: '/integral/goods/goods',
  6: '/tourism/goods/goods',
}

function openPage(url: string, params: Params | null | undefined): void {
  if (!url) return
  if (!params) return jumpTo(url)
  if (Number(params.wechart) === 2 || Number(params.h5) === 2) return jumpTo(url, 2)
  const { category_image, ...passed } = params
  const route = genericGoodsPages.includes(url) && goodsPages[String(passed.goods_type)] || url
  // Unencoded JSON, as in the addresses that operators write by hand. Pages accept both forms.
  jumpTo(withText(route, `params=${JSON.stringify(passed)}`))
}

/** Opens a URL in the phone's browser, or in the app registered for its scheme. */
export async function openOutside(address: string): Promise<void> {
  if (await apps.open(address)) return
  // A browser opens windows only right after a tap, not once a request has intervened: the dialog's button is another tap.
  if (!__PHONE__ && /^https?:/i.test(address)) {
    const opens = await ask(address, { title: '打开链接', confirmText: '打开' })
    if (!opens || await apps.open(address)) return
  }
  showToast('没有可以打开此链接的应用')
}

function openWebLink(link: PageLink, url: string, params: Params): void {
  if (link.user_cps_link && link.user_cps_link.addon !== '') {
    return void import('./activityLink').then(({ openActivityLink }) => openActivityLink(params.id))
  }
  if (Number(link.point_switch) === 1) return globalEvents.emit('showPop', link)
  const inBrowser = params.open_uni_app === 'browser'
  if (Number(params.carry) === 1) return void openWithParameters(url, params, inBrowser)
  if (inBrowser) void openOutside(url)
  else jumpTo(url, 5)
}

/** Opens a web page that identifies the user by query parameters from the backend. */
async function openWithParameters(url: string, params: Params, inBrowser: boolean): Promise<void> {
  const wanted = String(params.parameter ?? '')
  showLoad()
  const isHere = rememberPage()
  const { code, data } = await post<Record<string, string | number> | null>('posGetH5Param', {
    encry_type: params.e_t,
    no_st: wanted.includes('no_st') ? 1 : 0,
    mb_st: wanted.includes('mb_st') ? 1 : 0,
  })
  if (code !== 200 || !isHere()) return
  const address = withText(url, Object.entries(data ?? {}).map(([name, value]) => `${name}=${value}`).join('&'))
  if (inBrowser) void openOutside(address)
  else jumpTo(encodeURIComponent(address), 5)
}

function openOtherApp(url: string, params: Params, provider?: string): void {
  if (provider === 'elem') return openMiniProgram(params)
  if (provider !== 'meituan') return void openOutside(url)
  if (url) void import('./openApp').then(({ openMt }) => openMt(url))
  else showToast('未获取到正确的跳转链接!')
}

function openMiniProgram({ appid, page }: Params): void {
  void import('./weChat').then(({ AppOpenWxOthers }) => AppOpenWxOthers({ id: String(appid), path: String(page ?? '') }))
}

function act(word: string, msg: string): void {
  if (word === 'toast') showToast(msg)
  if (word === 'alert') void ask(msg, { title: '提示' })
  if (word === 'goback') goBack()
  if (word === 'scan') void import('./scan').then(({ scanCode }) => scanCode())
  if (word === 'systemSet') void permissions.openSettings()
}

/** Only these activities can cost points; `point_switch` is ignored for all others. */
const pointActivities = ['myxq_recharge', 'didi', 'jutuike']

/** Requests an outside activity's current link from the backend and follows it. */
async function openActivity(link: PageLink, params: Params, activities: number): Promise<void> {
  const kind = String(params.type ?? '')
  if (pointActivities.includes(kind) && Number(link.point_switch) === 1) return globalEvents.emit('showPop', link)
  if (activities >= mostActivities) return showToast('参数错误')
  showLoad()
  const isHere = rememberPage()
  const { reply, how } = await settled(post<PageLink | null>('postTk_mpThirdActivityLink', params, { warning: false }))
  if (reply?.code !== 200) return showToast(failureOf({ reply, how }))
  if (!isHere()) return
  const { data } = reply
  // This provider puts its error message in `url`.
  if (kind === 'duomai' && data?.url && !String(data.url).includes('http')) return showToast(data.url)
  if (data?.params) follow(data, kind, activities + 1)
}

function openMemberPage(url: string, withUser: boolean): void {
  const address = withUser ? withText(url, `userId=${userInfo()?.uid ?? ''}`) : url
  jumpTo(`/among/index/index?href=${encodeURIComponent(address)}`)
}
