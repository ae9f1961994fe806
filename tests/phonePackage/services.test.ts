import { join } from 'node:path'
import { build, type Rollup } from 'vite'
import { beforeAll, expect, test } from 'vitest'
import { root } from '../../scripts/setup.mjs'
import { signIn } from '../phone'
import { openPackage } from './phone'
import type { System } from './plugins'
import type { PhoneServices } from './services'

const files: Record<string, string> = {
  '/services.html': `<!doctype html><script>operatorSettings = { API_HOST: 'https://api.veloria.example' }</script>
    <script type="module" src="/services.js"></script>`,
}

beforeAll(async () => {
  const { output } = await build({
    root, mode: 'phone', logLevel: 'warn',
    build: {
      write: false,
      rollupOptions: { input: join(root, 'tests/phonePackage/services.ts'), output: { entryFileNames: 'services.js' } },
    },
  }) as Rollup.RollupOutput
  for (const file of output) files[`/${file.fileName}`] = file.type === 'chunk' ? file.code : String(file.source)
})

type Calls = [call: string, options?: unknown][]

interface Case {
  use: (services: PhoneServices) => Promise<unknown> | void
  /** The native results, by call. */
  phone?: Record<string, unknown>
  calls: Calls | Record<System, Calls>
  result?: unknown | Record<System, unknown>
}

const picture = 'https://images.veloria.example/a.png'
const position = { latitude: 39.9, longitude: 116.4 }

const showsWebPage = (title: string): Calls => [
  ...['popupWindowOpened', 'browserPageLoaded', 'pageLoadError', 'closeEvent']
    .map((eventName): [string, object] => ['InAppBrowser.addListener', { eventName }]),
  ['InAppBrowser.openWebView', {
    url: 'https://a.cn/x', title, showArrow: true, useTopInset: true, activeNativeNavigationForWebview: true, openBlankTargetInWebView: true,
  }],
]

/** Every method of every service, with its expected native calls and result. */
const cases: Record<string, Case> = {
  'album.choosePictures': {
    use: services => services.album.choosePictures({ count: 2, source: 'album' }),
    phone: { 'Camera.pickImages': { photos: ['a', 'b', 'c'].map(webPath => ({ webPath, format: 'jpeg' })) } },
    calls: [['Camera.pickImages', { limit: 2, quality: 80, width: 1920 }]],
    result: ['a', 'b'],
  },
  'album.choosePictures with the camera': {
    use: services => services.album.choosePictures({ count: 1 }),
    phone: { 'ActionSheet.showActions': { index: 0 }, 'Camera.getPhoto': { webPath: 'a' } },
    calls: [
      ['ActionSheet.showActions', { options: [{ title: '拍照' }, { title: '从相册选择' }, { title: '取消', style: 'CANCEL' }] }],
      ['Camera.getPhoto', { source: 'CAMERA', resultType: 'uri', quality: 80, width: 1920 }],
    ],
    result: ['a'],
  },
  // Uses the web view's own file input.
  'album.chooseVideo': { use: services => void services.album.chooseVideo(), calls: [] },
  'album.savePicture': {
    use: services => services.album.savePicture('https://images.veloria.example/a.png'),
    phone: { 'Media.getAlbumsPath': { path: '/albums' } },
    calls: {
      android: [
        ['Media.getAlbumsPath'], ['Media.createAlbum', { name: 'Veloria' }],
        ['Media.savePhoto', { path: picture, albumIdentifier: '/albums/Veloria' }],
      ],
      ios: [['Media.savePhoto', { path: picture }]],
    },
    result: true,
  },
  'album.savePicture from plain http': {
    use: services => services.album.savePicture('http://images.veloria.example/a.png'),
    phone: { 'Media.getAlbumsPath': { path: '/albums' } },
    calls: {
      android: [
        ['Media.getAlbumsPath'], ['Media.createAlbum', { name: 'Veloria' }],
        ['Media.savePhoto', { path: 'http://images.veloria.example/a.png', albumIdentifier: '/albums/Veloria' }],
      ],
      ios: [['Media.savePhoto', { path: picture }]],
    },
  },
  'album.saveVideo': {
    use: services => services.album.saveVideo('data:video/mp4;base64,AAAA'),
    phone: { 'Media.getAlbumsPath': { path: '/albums' } },
    calls: {
      android: [
        ['Media.getAlbumsPath'], ['Media.createAlbum', { name: 'Veloria' }],
        ['Media.saveVideo', { path: 'data:video/mp4;base64,AAAA', albumIdentifier: '/albums/Veloria' }],
      ],
      ios: [['Media.saveVideo', { path: 'data:video/mp4;base64,AAAA' }]],
    },
    result: true,
  },
  'app.quit': { use: services => services.app.quit(), calls: [['App.exitApp']] },
  'apps.open': {
    use: services => services.apps.open('https://item.taobao.com/1', 'com.taobao.taobao'),
    phone: { 'OutsideApps.open': { opened: true }, 'AppLauncher.canOpenUrl': { value: true }, 'AppLauncher.openUrl': { completed: true } },
    calls: {
      android: [['OutsideApps.open', { address: 'https://item.taobao.com/1', app: 'com.taobao.taobao' }]],
      ios: [['AppLauncher.canOpenUrl', { url: 'com.taobao.taobao' }], ['AppLauncher.openUrl', { url: 'https://item.taobao.com/1' }]],
    },
    result: true,
  },
  'apps.open without the app': {
    use: services => services.apps.open('https://item.taobao.com/1', 'com.taobao.taobao'),
    phone: { 'OutsideApps.open': { opened: false }, 'AppLauncher.canOpenUrl': { value: false } },
    calls: {
      android: [['OutsideApps.open', { address: 'https://item.taobao.com/1', app: 'com.taobao.taobao' }]],
      ios: [['AppLauncher.canOpenUrl', { url: 'com.taobao.taobao' }]],
    },
    result: false,
  },
  'apps.open in the browser': {
    use: services => services.apps.open('https://shop.example/'), phone: { 'AppLauncher.openUrl': { completed: true } },
    calls: [['AppLauncher.openUrl', { url: 'https://shop.example/' }]], result: true,
  },
  'clipboard.read': {
    use: services => services.clipboard.read(), phone: { 'Clipboard.read': { type: 'text/plain', value: '口令' } },
    calls: [['Clipboard.read']], result: '口令',
  },
  'clipboard.write': { use: services => services.clipboard.write('口令'), calls: [['Clipboard.write', { string: '口令' }]], result: true },
  'dialler.dial': {
    use: services => services.dialler.dial('400 800'), phone: { 'AppLauncher.openUrl': { completed: true } },
    calls: [['AppLauncher.openUrl', { url: 'tel:400%20800' }]], result: true,
  },
  'downloads.download': {
    use: services => services.downloads.download('https://images.veloria.example/a.png', () => {}),
    phone: { 'Filesystem.getUri': { uri: 'file:///cache/a.png' }, 'FileTransfer.downloadFile': { path: '/cache/a.png' } },
    calls: [
      ['FileTransfer.addListener', { eventName: 'progress' }],
      ['Filesystem.mkdir', { directory: 'CACHE', path: 'downloads', recursive: true }],
      ['Filesystem.getUri', { directory: 'CACHE', path: expect.stringMatching(/^downloads\/\d+-a\.png$/) }],
      ['FileTransfer.downloadFile', { url: picture, path: 'file:///cache/a.png', progress: true }],
      ['FileTransfer.removeListener', expect.anything()],
    ],
    result: { statusCode: 200, path: '/cache/a.png' },
  },
  'downloads.install': {
    use: services => services.downloads.install('/cache/new.apk'), phone: { 'OutsideApps.install': { opened: true } },
    calls: { android: [['OutsideApps.install', { path: '/cache/new.apk' }]], ios: [] }, result: { android: true, ios: false },
  },
  'location.isOn': { use: services => services.location.isOn(), calls: [['Geolocation.checkPermissions']], result: true },
  // The web view has no location in this test, so Android falls back to the plugin too.
  'location.locate': {
    use: services => services.location.locate(), phone: { 'Geolocation.getCurrentPosition': { timestamp: 1, coords: position } },
    calls: [['Geolocation.getCurrentPosition', { enableHighAccuracy: true, timeout: 15_000, maximumAge: 10_000 }]],
    result: { latitude: expect.closeTo(39.9014, 3), longitude: expect.closeTo(116.4062, 3) },
  },
  'location.pick': { use: services => services.location.pick(), calls: [], result: 'unavailable' },
  'location.openMap': {
    use: services => services.location.openMap({ latitude: 39.9, longitude: 116.4, name: '一店' }),
    phone: { 'AppLauncher.openUrl': { completed: true } },
    calls: {
      android: [['AppLauncher.openUrl', { url: 'geo:39.9,116.4?q=39.9,116.4(%E4%B8%80%E5%BA%97)' }]],
      ios: [['AppLauncher.openUrl', { url: 'maps://?ll=39.9,116.4&q=%E4%B8%80%E5%BA%97' }]],
    },
    result: true,
  },
  'network.type': { use: services => services.network.type(), calls: [['Network.getStatus']], result: 'wifi' },
  'payment.pay': {
    use: services => services.payment.pay('wxpay', {
      appid: 'wx1', partnerid: 19, prepayid: 'p', package: 'Sign=WXPay', noncestr: 'n', timestamp: 1700000000, sign: 's',
    }),
    calls: [['CapacitorWechat.sendPaymentRequest', {
      partnerId: '19', prepayId: 'p', package: 'Sign=WXPay', nonceStr: 'n', timeStamp: '1700000000', sign: 's',
    }]],
    result: { errMsg: 'requestPayment:ok' },
  },
  'payment.pay without Alipay': {
    use: services => services.payment.pay('alipay', 'signed'), calls: [], result: { errMsg: 'requestPayment:fail' },
  },
  'paymentApps.usable': {
    use: services => services.paymentApps.usable(), phone: { 'CapacitorWechat.isInstalled': { installed: true } },
    calls: [['CapacitorWechat.isInstalled']], result: ['wxpay'],
  },
  'paymentApps.usable without WeChat': {
    use: services => services.paymentApps.usable(), phone: { 'CapacitorWechat.isInstalled': { installed: false } },
    calls: [['CapacitorWechat.isInstalled']], result: [],
  },
  'permissions.request': {
    use: services => services.permissions.request('android.permission.CAMERA'),
    phone: { 'Camera.checkPermissions': { camera: 'prompt' }, 'Camera.requestPermissions': { camera: 'granted' } },
    calls: { android: [['Camera.checkPermissions'], ['Camera.requestPermissions', { permissions: ['camera'] }]], ios: [] }, result: 1,
  },
  'permissions.authorize': {
    use: services => services.permissions.authorize('scope.writePhotosAlbum'),
    phone: { 'Camera.checkPermissions': { photos: 'prompt' }, 'Camera.requestPermissions': { photos: 'limited' } },
    calls: { android: [], ios: [['Camera.checkPermissions'], ['Camera.requestPermissions', { permissions: ['photos'] }]] }, result: true,
  },
  'permissions.openSettings': {
    use: services => services.permissions.openSettings(),
    calls: [['NativeSettings.open', { optionAndroid: 'application_details', optionIOS: 'app' }]],
  },
  // These need separate plugins.
  'rewardAdvert.create': {
    use: services => services.rewardAdvert.create('1', { loaded() {}, failed() {}, closed() {} }), calls: [],
  },
  'rewardAdvert.show': { use: services => services.rewardAdvert.show(), calls: [] },
  'taobao.init': { use: services => services.taobao.init(), calls: [], result: false },
  'taobao.login': { use: services => services.taobao.login(), calls: [], result: null },
  'taobao.taobaoOauth': { use: services => services.taobao.taobaoOauth({ url: 'https://a.cn' }), calls: [], result: null },
  'taobao.detailPage': { use: services => services.taobao.detailPage({ url: 'https://a.cn', openType: 0 }), calls: [], result: null },
  'scanner.scan': {
    use: services => services.scanner.scan(), phone: { 'CapacitorBarcodeScanner.scanBarcode': { ScanResult: 'code', format: 0 } },
    calls: [['CapacitorBarcodeScanner.scanBarcode', expect.objectContaining({ hint: 17, cameraDirection: 1 })]], result: 'code',
  },
  'systemShare.open': {
    use: services => services.systemShare.open({ summary: '好物', href: 'https://a.cn/1' }),
    calls: [['Share.share', { text: '好物', url: 'https://a.cn/1' }]], result: true,
  },
  'systemShare.openFile': {
    use: services => services.systemShare.openFile({ path: '/cache/codes.csv', name: 'codes.csv' }),
    calls: [['Share.share', { files: ['file:///cache/codes.csv'] }]], result: true,
  },
  'signIn.weChat': {
    use: services => services.signIn.weChat(), phone: { 'CapacitorWechat.auth': { code: 'c' } },
    calls: [['CapacitorWechat.auth', { scope: 'snsapi_userinfo' }]], result: { code: 'c' },
  },
  'signIn.apple': {
    use: services => services.signIn.apple(),
    phone: { 'AppleSignIn.authorize': { fullName: { familyName: '', givenName: '雷' }, identityToken: 't' } },
    calls: { android: [], ios: [['AppleSignIn.authorize']] },
    result: { android: null, ios: { fullName: { familyName: '', givenName: '雷' }, identityToken: 't' } },
  },
  'storage.set': {
    use: services => services.storage.set('regeocode', { a: 1 }), calls: [['Preferences.set', { key: 'regeocode', value: '{"a":1}' }]],
  },
  'storage.written': { use: services => services.storage.written(), calls: [] },
  'storage.get': { use: async services => services.storage.get('regeocode'), calls: [], result: { a: 1 } },
  'storage.remove': { use: services => services.storage.remove('regeocode'), calls: [['Preferences.remove', { key: 'regeocode' }]] },
  'weChat.services': {
    use: services => services.weChat.services(), phone: { 'CapacitorWechat.isInstalled': { installed: true } },
    calls: [['CapacitorWechat.isInstalled']], result: [{ id: 'weixin' }],
  },
  'weChat.share': {
    use: services => services.weChat.share({
      scene: 'WXSceneTimeline', type: 0, title: '标题', summary: '说明', href: 'https://a.cn/1', imageUrl: 'https://a.cn/1.png',
    }),
    calls: [['CapacitorWechat.share', {
      scene: 1, type: 'link', title: '标题', description: '说明', link: 'https://a.cn/1', thumbUrl: 'https://a.cn/1.png',
    }]],
    result: true,
  },
  'weChat.share of a mini program': {
    use: services => services.weChat.share({
      scene: 'WXSceneSession', type: 5, title: '标题', href: 'https://a.cn/1', imageUrl: 'https://a.cn/1.png',
      miniProgram: { id: 'gh_1', path: 'pages/a', type: 0 },
    }),
    calls: [['CapacitorWechat.share', {
      scene: 0, type: 'miniprogram', title: '标题', imageUrl: 'https://a.cn/1.png', miniProgramUsername: 'gh_1', miniProgramPath: 'pages/a',
      miniProgramType: 0, miniProgramWebPageUrl: 'https://a.cn/1',
    }]],
    result: true,
  },
  'weChat.share of words': {
    use: services => services.weChat.share({ scene: 'WXSceneSession', type: 1, summary: '说明' }),
    calls: [['CapacitorWechat.share', { scene: 0, type: 'text', text: '说明' }]], result: true,
  },
  'weChat.launchMiniProgram': {
    use: services => services.weChat.launchMiniProgram({ id: 'gh_1', path: 'pages/pay', type: 0 }),
    calls: [['CapacitorWechat.openMiniProgram', { username: 'gh_1', path: 'pages/pay', type: 0 }]], result: true,
  },
  'lightenStatusBar': { use: services => services.lightenStatusBar(true), calls: [['StatusBar.setStyle', { style: 'DARK' }]] },
  'openWebPage': {
    use: services => void services.openWebPage('https://a.cn/x', document.body, { loaded() {}, failed() {}, closed() {} }),
    // The title bar follows navigation to other sites, but on Android only if no title is set.
    calls: { android: showsWebPage(''), ios: showsWebPage('a.cn') },
  },
}

const bySystem = <T>(value: T | Record<System, T>, system: System): T =>
  value && typeof value === 'object' && 'android' in value ? value[system] : value as T

test.each<System>(['android', 'ios'])('on %s every service calls its plugin with what the plugin defines', async system => {
  const { page, calls, faults, answers, open } = await openPackage('', system, files)
  await open('/services.html')
  await page.waitForFunction(() => window.services)

  const methods = await page.evaluate(() => window.serviceMethods)
  const untried = methods.filter(method => !Object.keys(cases).some(name => name.startsWith(method)))
  expect(untried).toEqual(['app.restart'])

  for (const [name, { use, phone = {}, calls: expected, result }] of Object.entries(cases)) {
    calls.length = 0
    Object.assign(answers, phone)
    const answer = await page.evaluate(`(${use})(window.services)`)
    const wanted = bySystem<Calls>(expected, system).map(([call, options = {}]) => [call, options])
    await expect.poll(() => calls, { message: name }).toEqual(wanted)
    if (result !== undefined) expect(answer, name).toEqual(bySystem(result, system))
    Object.keys(phone).forEach(call => delete answers[call])
  }
  expect(faults).toEqual([])
})

test('a file is uploaded intact through the native client, and a hanging request can be aborted', async () => {
  const { page, backend, answers, faults, open, store } = await openPackage('', 'android', files)
  store(signIn(backend.books))
  await open('/services.html')
  await page.waitForFunction(() => window.services)
  const reply = await page.evaluate(() => {
    const file = URL.createObjectURL(new Blob([new Uint8Array([0, 200, 255, 10, 13, 0])], { type: 'image/png' }))
    return window.services.upload(file, 'file', 'image', { kind: '头像' })
  })
  expect(reply.code).toBe(200)
  const stored = await fetch(reply.data!.url.replace(/^https?:\/\/[^/]+/, backend.url))
  expect([...new Uint8Array(await stored.arrayBuffer())]).toEqual([0, 200, 255, 10, 13, 0])

  answers['CapacitorHttp.request'] = 'never'
  const ended = await page.evaluate(() => window.services
    .sendRequest('https://api.veloria.example/x', { method: 'POST', body: '{}', signal: AbortSignal.timeout(100) })
    .then(() => 'answered', (error: Error) => error.name))
  expect(ended).toBe('AbortError')
  expect([...faults, ...backend.faults]).toEqual([])
})

async function openServices(system: System) {
  const phone = await openPackage('', system, files)
  await phone.open('/services.html')
  await phone.page.waitForFunction(() => window.services)
  return { ...phone, count: (name: string) => phone.calls.filter(([call]) => call === name).length }
}

test('only connection changes are reported, though Android repeats its state on every resume', async () => {
  const { page, tell, count } = await openServices('android')
  const changes = await page.evaluateHandle(() => {
    const heard: boolean[] = []
    window.services.onNetworkChange(connected => heard.push(connected))
    return heard
  })
  await expect.poll(() => count('Network.getStatus')).toBe(1)
  for (const connected of [true, true, false, false, true, true]) await tell('Network.networkStatusChange', { connected })
  expect(await changes.jsonValue()).toEqual([false, true])
})

test('back in the foreground, Android’s clipboard is read once the window has the focus', async () => {
  const { page, tell, count, answers } = await openServices('android')
  await page.evaluate(() => window.services.onForegroundChange(() => {}))
  await page.evaluate(() => window.services.clipboard.read())
  await expect.poll(() => count('App.addListener')).toBe(2)
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 3_600_000)

  await tell('App.pause')
  await tell('App.resume')
  const reading = await page.evaluateHandle(() => [window.services.clipboard.read()])
  await page.clock.runFor(1500)
  await page.evaluate(() => window.services.clipboard.write('')) // Any earlier read has arrived once this returns.
  expect(count('Clipboard.read')).toBe(1)

  answers['Clipboard.read'] = { type: 'text/plain', value: '口令' }
  await page.evaluate('Capacitor.triggerEvent("windowFocus", "window")')
  expect(await reading.evaluate(([text]) => text)).toBe('口令')
})

test('Android loads plain http pictures over https', async () => {
  const { page } = await openServices('android')
  await page.route(picture, route => route.fulfill({ contentType: 'image/svg+xml', body: '<svg xmlns="http://www.w3.org/2000/svg"/>' }))
  // Unlike a web view, the browser upgrades `src` by itself. It treats `srcset` as a web view treats both.
  const outcome = await page.evaluate(srcset => new Promise(resolve => {
    const report = ({ type }: Event) => resolve(type)
    Object.assign(new Image(), { onload: report, onerror: report, srcset })
  }), picture.replace('https:', 'http:'))
  expect(outcome).toBe('load')
})

test('on iOS a load error closes a plain http page only without a network', async () => {
  const { page, tell, count, answers } = await openServices('ios')
  // iOS blocks plain http in the native HTTP client.
  await page.route('**/_capacitor_http_interceptor_*', route => route.abort())
  const seen = await page.evaluateHandle(() => {
    const events = { failures: 0, loaded() {}, closed() {}, failed: () => void events.failures++ }
    window.services.openWebPage('http://a.cn/x', document.body, events)
    return events
  })
  await expect.poll(() => count('InAppBrowser.openWebView')).toBe(1)
  for (const [failures, connectionType] of ['wifi', 'none'].entries()) {
    answers['Network.getStatus'] = { connectionType }
    await tell('InAppBrowser.pageLoadError')
    await expect.poll(() => count('Network.getStatus')).toBe(2 * failures + 1)
    await page.evaluate(() => window.services.network.type()) // This result arrives after the one under test.
    expect(await seen.evaluate(events => events.failures)).toBe(failures)
  }
})
