import { guideVideoPath, picturesRoot } from './imageHost'
import { setting } from './setting'
import { tenant } from './tenant'

export { tenant }

/** Without an API host, the client calls the origin that served it. */
const host = setting('API_HOST', globalThis.location?.origin ?? '')

export const appConfig = {
  version: '1.0.0',
  vernumber: '100',
  h5ver: '2.6.0',
  host,
  testhost: setting('TEST_HOST'),
  testurl: setting('TEST_WEB_HOST'),
  img_url_service: setting('IMAGE_HOST', host) + picturesRoot,
  name: tenant.name,
  pmid: tenant.pmid,
  platform: 'App',
  homeUrl: '/pages/index/index',
  myUrl: '/pages/mine/mine',
  pageHometype: 16,
  pageMinetype: 17,
  pageCustomtype: 18,
}

export const build = {
  /** The package version, as reported to the backend and the update check. */
  packageVersion: '1.0.6',
  packageCode: '5',
  /** Device id for the affiliate lists: 16 hexadecimal characters, the same on every phone. */
  deviceId: setting('DEVICE_ID', '9f3a61c07be2d845'),
  taobaoPlugin: setting('TAOBAO_PLUGIN', 'TaobaoSdk'),
}

/**
 * Look-up sites for SIM cards: the government's list of all of a person's cards, then the order pages of China Mobile, China Unicom and
 * China Telecom.
 */
export const cardPages = setting(
  'CARD_PAGES', 'https://getsimnum.caict.ac.cn/ https://www.10086.cn/ https://www.10010.com/ https://www.189.cn/',
).split(' ')

/** A video that shows how to find the link of a short-video account. */
export const guideVideo = setting('GUIDE_VIDEO', setting('IMAGE_HOST', host) + guideVideoPath)

/** The original id of the 饿了么 ordering mini program. */
export const elemeProgram = setting('ELEME_PROGRAM', 'gh_6506303a12bb')

/** The URL of the map tiles (GCJ-02) and their attribution. */
export const mapTiles = {
  address: setting('MAP_TILES'),
  credit: setting('MAP_CREDIT'),
}
