import { apps } from '@/phone/apps'
import { readSystem } from '@/phone/system'
import { taobao } from '@/phone/taobao'
import { handCopy, showToast } from './feedback'
import { jumpTo } from './navigation'

/* Opens links in the marketplaces' apps. If the app can't open a link, it opens as a web page. */

/** A URL and, if the URL doesn't imply it, the app that must open it. */
type Target = Parameters<typeof apps.open>

const onIos = () => readSystem().osName === 'ios'

/** Resolves with whether the app has opened the link. */
async function open(android: Target, ios: Target, otherwise: () => void): Promise<boolean> {
  const opened = await apps.open(...(onIos() ? ios : android))
  if (!opened) otherwise()
  return opened
}

const asWebPage = (link: string) => () => jumpTo(link, 5)

/** Host and path of a link, up to the "//" of a nested URL. */
const hostPart = (link: string) => link.split('//')[1] ?? ''

let taobaoSdk: Promise<boolean> | undefined
/** Whether this build includes the Taobao SDK. The first call initialises it. */
export const hasTaobaoSdk = () => (taobaoSdk ??= taobao.init())

export const showInTaobao = async (url: string) => console.info('Taobao', await taobao.detailPage({ url, openType: '0' }))

export async function openTB(link: string): Promise<void> {
  if (await hasTaobaoSdk()) return showInTaobao(link)
  const [, page = '', carried] = link.split('//')
  const address = `taobao://${page}${carried ? `//${carried}` : ''}`
  await open([link, 'com.taobao.taobao'], [address, 'taobao://'], asWebPage(link))
}

export function openJD(link: string): Promise<boolean> {
  const params = JSON.stringify({ des: 'm', url: link, category: 'jump' })
  const address = `openApp.jdMobile://virtual?params=${encodeURIComponent(params)}`
  return open([address, 'com.jingdong.app.mall'], [address], asWebPage(link))
}

export function openPDD(link: string): Promise<boolean> {
  const page = link.replace(/^https:\/\/.*\//, '')
  return open([link, 'com.xunmeng.pinduoduo'], [`pinduoduo://com.xunmeng.pinduoduo/${page}`], asWebPage(link))
}

export const openVPH = (link: string) =>
  open([link, 'com.achievo.vipshop'], [`vipshop://${hostPart(link)}`, 'vipshop://'], asWebPage(link))

export const openSJ = (link: string) =>
  open([link, 'com.suning.mobile.ebuy'], [`suning://${hostPart(link)}`, 'suning://'], asWebPage(link))

export const openKL = (link: string) => open([link], [link], asWebPage(link))

export const openMt = (link: string) =>
  open([link, 'com.sankuai.meituan'], [link, 'imeituan://'], () => showToast('打开美团失败~'))

export const openElem = ({ deep_link, url }: { deep_link: string; url: string }) =>
  open([deep_link, 'me.ele'], [deep_link, 'eleme://'], asWebPage(url))

/** The short-video apps also find goods by a code in the clipboard. On iOS that is the only way. */
async function openOrCopy(link: string, app: string, code: string, copied: string): Promise<void> {
  if (onIos() || !await apps.open(link, app)) handCopy(code, copied)
}

export const openDY = (link: string, code: string) =>
  openOrCopy(link, 'com.ss.android.ugc.aweme', code, '已复制口令，请打开抖音购买或查看')

export const openKS = (link: string, code: string) =>
  openOrCopy(link, 'com.smile.gifmaker', code, '已复制口令，请打开快手购买')
