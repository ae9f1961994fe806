import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { hallBooks } from '../../backend/verticals/hall/books'
import { problemsOfBuild } from '../../scripts/oldPhones/check'
import { minimums } from '../../scripts/oldPhones/minimums'
import { layOut } from '../../scripts/phone/layOut'
import { placeholdersIn, readSettings, type OperatorSettings } from '../../scripts/phone/settings'
import { root, runTool } from '../../scripts/setup.mjs'
import { removeNewScriptFeatures } from '../oldEngine'
import { signIn } from '../phone'
import { openPackage } from './phone'
import type { System } from './plugins'

const folder = join(root, '.cache', `packages-${process.pid}`)
const first = join(folder, 'first')
const second = join(folder, 'second')
const example = join(root, 'operator.example.json')

/** A second operator, who differs in every setting. */
const other: OperatorSettings = {
  packageId: 'cn.YueXuan.mall', name: '悦选 & 生活', versionName: '2.3.4', versionCode: '678', tenantId: '907',
  apiHost: 'https://api.yuexuan.example', imageHost: 'https://img.yuexuan.example', deviceId: '00112233aabbccdd',
  mapTiles: 'https://ground.yuexuan.example/{z}/{x}/{y}.png', mapCredit: '悦选地图',
  weChat: { appId: 'wx1122334455667788', universalLink: 'https://open.yuexuan.example/m/' },
  taobaoPlugin: 'ShopSdk', appleTeamId: 'A1B2C3D4E5', icon: join(folder, 'icon.png'),
}

beforeAll(async () => {
  mkdirSync(second, { recursive: true })
  const env = { VITE_GUIDE_VIDEO: 'https://builder.example/own.mp4' }
  const { ok, output } = await runTool(['../scripts/phone.mjs', example, first], { minutes: 4, env })
  if (!ok) throw new Error(output)
  writeFileSync(other.icon, Buffer.concat([readFileSync(readSettings(example).icon), Buffer.from('another')]))
  await layOut(other, join(first, 'client'), second)
})
afterAll(() => rmSync(folder, { recursive: true, force: true }))

/** The contents of a package's Android and iOS files, by path. */
function filesOf(package_: string, { packageId }: { packageId: string }): Map<string, string> {
  const files = ['android', 'ios'].flatMap(system =>
    readdirSync(join(package_, system), { recursive: true, withFileTypes: true }).filter(entry => entry.isFile())
      .map(entry => join(entry.parentPath, entry.name)))
  return new Map(files.map(file => [
    file.slice(package_.length + 1).replace(packageId.replaceAll('.', '/'), 'ID'), readFileSync(file, 'latin1'),
  ]))
}

test('two operators\' packages differ only in their settings', () => {
  const mine = readSettings(example)
  const [ours, theirs] = [filesOf(first, mine), filesOf(second, other)]
  expect([...theirs.keys()].sort()).toEqual([...ours.keys()].sort())

  const texts = (settings: OperatorSettings) => [
    ['ID', settings.packageId], ['NAME', settings.name], ['NAME', settings.name.replace('&', '&amp;')], ['VERSION', settings.versionName],
    ['API', settings.apiHost], ['IMAGES', settings.imageHost], ['DEVICE', settings.deviceId], ['TILES":"?', `TILES":"${settings.mapTiles}`], ['CREDIT":"?', `CREDIT":"${settings.mapCredit}`],
     ['WECHAT', settings.weChat.appId],
    ['LINK', settings.weChat.universalLink], ['DOMAIN', new URL(settings.weChat.universalLink).host], ['SDK', settings.taobaoPlugin],
    ['TENANT_ID":"?', `TENANT_ID":"${settings.tenantId}`], ['versionCode ?', `versionCode ${settings.versionCode}`],
    ['PROJECT_VERSION = ?', `PROJECT_VERSION = ${settings.versionCode}`], ['TEAM = "?"', `TEAM = "${settings.appleTeamId}"`],
  ].map(([mark, text]) => [mark!, Buffer.from(text!).toString('latin1')] as const)
  const neutral = (content: string, settings: OperatorSettings) =>
    texts(settings).sort(([, a], [, b]) => b.length - a.length).reduce((text, [mark, own]) => text.replaceAll(own, mark), content)

  const different = [...ours].filter(([file, content]) => content !== theirs.get(file))
  const pictures = different.filter(([file]) => file.endsWith('.png'))
  expect(pictures).toHaveLength(3)
  for (const [file, content] of different) {
    if (!file.endsWith('.png')) expect(neutral(theirs.get(file)!, other), file).toBe(neutral(content, mine))
  }
  // Each setting must appear in the project of every system that uses it.
  const changed = (system: string) => different.filter(([file]) => file.startsWith(system)).map(([file]) => theirs.get(file)).join('\n')
  for (const [mark, text] of texts(other)) {
    if (!/versionCode|TEAM|DOMAIN|PROJECT/.test(mark)) expect(changed('android'), mark).toContain(text)
    if (!/versionCode/.test(mark)) expect(changed('ios'), mark).toContain(text)
  }
})

test('a package contains the built client without the simulator or the builder’s settings, and may query the apps that it opens', () => {
  const files = filesOf(first, readSettings(example))
  for (const place of ['android/app/src/main/assets/public', 'ios/App/App/public']) {
    const client = readdirSync(join(first, 'client'), { recursive: true, withFileTypes: true }).filter(entry => entry.isFile())
    expect(client.length).toBeGreaterThan(50)
    for (const { parentPath, name } of client) {
      const file = join(parentPath, name)
      if (name !== 'index.html') expect(files.get(place + file.slice(join(first, 'client').length)), name).toBe(readFileSync(file, 'latin1'))
    }
  }
  const foreign = /phone-panel|simulated\.apple|builder\.example/
  expect([...files].filter(([, content]) => foreign.test(content)).map(([file]) => file)).toEqual([])

  const manifest = files.get('android/app/src/main/AndroidManifest.xml')!
  const opener = readFileSync(join(root, 'src/common/openApp.ts'), 'utf8')
  const apps = [...opener.matchAll(/'((?:com|me)\.[\w.]+)'/g)].map(([, app]) => app)
  expect(apps.length).toBeGreaterThan(7)
  for (const app of apps) expect(manifest).toContain(`<package android:name="${app}" />`)
})

test('both projects build the in-app browser that prompts per site and cannot start the app’s own screens', () => {
  const files = filesOf(first, readSettings(example))
  // The later of the two project directories wins.
  expect(files.get('android/settings.gradle')).toMatch(/apply from: 'capacitor\.settings\.gradle'\s+project\(':capgo-inappbrowser'\)\.projectDir = new File\('\.\/web-page'\)/)
  expect(files.has('android/web-page/build.gradle')).toBe(true)

  const code = [...files].filter(([file]) => /^android\/web-page\/.*\.java$/.test(file))
  const where = (text: string) => code.filter(([, content]) => content.includes(text)).map(([file]) => file.split('/').pop())
  expect(where('Intent.parseUri(')).toEqual(['OutsideLink.java'])
  expect(where('.invoke(origin, true')).toEqual([])
  for (const question of ['askForPlace(origin, callback)', 'askForCapture(request, ']) {
    expect(where(`siteQuestion.${question}`), question).toEqual(['WebViewDialog.java'])
  }
  const permissions = ['CAMERA', 'RECORD_AUDIO', 'MODIFY_AUDIO_SETTINGS', 'ACCESS_FINE_LOCATION']
  for (const name of permissions) expect(files.get('android/app/src/main/AndroidManifest.xml')).toContain(`"android.permission.${name}"`)

  // On iOS the system asks, unless the plugin answers for the user.
  const iosCode = [...files].filter(([file]) => /^ios\/App\/WebPage\/.*\.swift$/.test(file)).map(([, content]) => content).join('\n')
  expect(iosCode).toContain('decisionHandler(.prompt)')
  expect(iosCode).not.toContain('decisionHandler(.grant)')
})

test.each([
  [{ packageId: 'Shop', apiHost: 'http://api.example', weChat: undefined }, /packageId: [^]*apiHost: https[^]*weChat\.appId: [^]*weChat\.universalLink: /],
  [{ packageId: 'com.new.shop' }, /packageId: .*"new"/],
  [{ versionCode: 5 }, /versionCode: "5", in quotes/],
  [{ packageId: 'com.YueXuan.Mall' }, undefined], // Ids of published apps can't change.
])('invalid settings are all reported, each with its requirement: %o', (changed, report) => {
  const file = join(folder, 'changed.json')
  writeFileSync(file, JSON.stringify({ ...JSON.parse(readFileSync(example, 'utf8')), ...changed }))
  const read = () => readSettings(file)
  if (report) expect(read).toThrow(report)
  else expect(placeholdersIn(read())).toEqual(['apiHost', 'imageHost', 'weChat.appId', 'weChat.universalLink'])
})

test('Xcode can resolve each Swift package: it admits this Capacitor and the oldest iPhones, and has the folders that it names', () => {
  const list = join(first, 'ios/App/CapApp-SPM')
  const named = (folder: string, pattern: RegExp) =>
    [...readFileSync(join(folder, 'Package.swift'), 'utf8').matchAll(pattern)].map(([, found]) => found!)
  const packages = named(list, /\.package\(name: "[^"]+", path: "([^"]+)"/g).map(path => join(list, path))
  expect(packages.length).toBeGreaterThan(15)
  for (const folder of packages) {
    expect(named(folder, /capacitor-swift-pm\.git", from: "(\d+)\./g), folder).toEqual(['8'])
    expect(named(folder, /platforms: \[\.iOS\(\.v(\d+)\)/g), folder).toEqual([String(parseInt(minimums.ios))])
    const sources = named(folder, /\bpath: "([^"]+)"/g)
    expect(sources.length, folder).toBeGreaterThan(0)
    expect(sources.filter(path => !existsSync(join(folder, path))), folder).toEqual([])
  }
})

test.each<System>(['android', 'ios'])('the client starts inside the %s project and goes back as the phone does', async system => {
  const { page, backend, calls, faults, open, tell } = await openPackage(first, system)
  await open()
  await expect.poll(() => backend.sent('getCo_DefaultConfig').length).toBeGreaterThan(0)
  await page.locator('.page').first().waitFor()
  await expect.poll(() => calls.map(([call]) => call)).toContain('SplashScreen.hide')
  expect(calls).toContainEqual(['Preferences.set', { key: 'dispose', value: expect.stringContaining(`"osName":"${system}"`) }])
  expect(backend.sent('getCo_DefaultConfig')[0]!.headers).toMatchObject({ 'u-pmid': '12', 'u-ver': '1.0.6', platform: 'App' })

  // An iPhone asks for consent first.
  if (system === 'ios') await page.getByText('同意', { exact: true }).tap()
  await page.locator('.search[role=link]').first().tap()
  const pages = page.locator('.page')
  await expect.poll(async () => (await pages.nth(1).boundingBox())?.x).toBe(0) // A page can't be swiped away while it slides in.
  if (system === 'android') await tell('App.backButton', { canGoBack: false })
  else {
    await swipe(page, 100, 300)
    expect(await pages.count()).toBe(2)
    await swipe(page, 5, 200)
  }
  await expect.poll(() => pages.count()).toBe(1)
  expect([...faults, ...backend.faults]).toEqual([])
})

test('the packaged client, plugins included, uses no feature that the oldest phones lack, and starts on one', async () => {
  expect(problemsOfBuild(join(first, 'client'))).toEqual([])
  const { page, faults, open } = await openPackage(first, 'android')
  await removeNewScriptFeatures(page.context())
  await open()
  await page.locator('.goods-card').first().waitFor()
  expect(faults).toEqual([])
})

test('a phone whose web view is too old says so instead of showing the launch screen for ever', async () => {
  const config = filesOf(first, readSettings(example)).get('android/app/src/main/assets/capacitor.config.json')!
  const { page, calls, faults, open } = await openPackage(first, 'android')
  await page.addInitScript(() => Object.defineProperty(navigator, 'userAgent', { value: 'Mozilla/5.0 Chrome/74.0.3729.185 Mobile' }))
  await open(`/${JSON.parse(config).server.errorPath}`)
  await page.getByText('Android System WebView').waitFor()
  expect(await page.getByText('重新打开', { exact: true }).isVisible()).toBe(false)
  await expect.poll(() => calls).toEqual([['SplashScreen.hide', {}]])
  expect(faults).toEqual([])
})

/** Opens the package with a signed-in user. */
async function openSignedIn(system: System = 'android') {
  const phone = await openPackage(first, system)
  phone.store(signIn(phone.backend.books))
  const find = (text: string | RegExp) => phone.page.getByText(text, { exact: true }).filter({ visible: true }).last()
  return { ...phone, find, back: () => phone.tell('App.backButton', { canGoBack: false }) }
}

test('without Google’s services the hall lists tasks near the user, and a task is published from a picked place', async () => {
  const { page, backend, answers, faults, open, find, back } = await openSignedIn()
  answers['Geolocation.checkPermissions'] = { location: 'granted' }
  answers['Geolocation.getCurrentPosition'] = () => {
    throw { code: 'OS-PLUG-GLOC-0015', message: 'Google Play Services error.' }
  }
  // The system's location service uses WGS-84; in GCJ-02 this is 30.276, 120.13.
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 30.27835, longitude: 120.12525, accuracy: 40 })
  // A package has no address bar, so two home page buttons are pointed at the pages under test.
  const { templates } = backend.books
  templates[16] = JSON.parse(JSON.stringify(templates[16])
    .replaceAll('/movie/index/index', '/task/unionTask/hall').replaceAll('/express/index/index', '/task/unionTask/release?id=12'))

  await open()
  await find('电影').tap()
  await find('抢单').waitFor()
  const { latitude, longitude } = backend.sent('getTa_utWorkerTasks').at(-1)!.params
  expect([latitude, longitude]).toEqual([expect.closeTo(30.276, 3), expect.closeTo(120.13, 3)])

  await back()
  await find('寄快递').tap()
  const picker = page.getByRole('dialog', { name: '选择位置' })
  await find('请选择发布位置').tap()
  await find('文三路 188 号').waitFor()
  await back()
  await picker.waitFor({ state: 'detached' })

  await find('请选择发布位置').tap()
  await find('文三路 188 号').waitFor()
  await picker.locator('.ground').tap({ position: { x: 60, y: 80 } })
  const name = await find(/^文三路 (?!188)\d+ 号$/).innerText()
  await find('确定').tap()
  for (const [field, text] of Object.entries({ 排队地点: '知味观', 排队时长: '2', 取号人数: '2', 失效时间: '3' })) {
    await page.getByPlaceholder(`请输入${field}`).fill(text)
  }
  await find('请选择开始时间').tap()
  await find(/\(明\)$/).tap()
  for (const button of ['确认', '确认提交', '立即支付', /^余额支付/]) await find(button).tap()
  expect(await page.getByText('支付宝支付').count()).toBe(0) // This package has no Alipay plugin.
  await find('立即支付').tap()
  for (const digit of '123456') await page.getByRole('button', { name: digit, exact: true }).tap()
  await find('待接单').waitFor()

  const task = hallBooks(backend.books).orders.at(-1)!
  expect(task).toMatchObject({ order_status: 1, address: name, lat: expect.closeTo(30.28, 2), lng: expect.closeTo(120.127, 2) })
  expect([...faults, ...backend.faults]).toEqual([])
})

test('on an iPhone the field stays in view when the keyboard shrinks the client', async () => {
  const { page, backend, open, find } = await openSignedIn('ios')
  const { templates } = backend.books
  templates[16] = JSON.parse(JSON.stringify(templates[16]).replaceAll('/movie/index/index', '/express/address/add'))
  await open()
  await find('同意').tap()
  await find('电影').tap()
  const field = page.getByPlaceholder(/^请输入详细地址/)
  await field.tap()
  await page.setViewportSize({ width: 375, height: 300 })
  await expect.poll(() => field.evaluate(box => box.getBoundingClientRect().bottom)).toBeLessThanOrEqual(300)
})

test('a logout also removes the downloads and what web pages have stored', async () => {
  const { backend, calls, open, find } = await openSignedIn()
  const { templates } = backend.books
  templates[16] = JSON.parse(JSON.stringify(templates[16]).replaceAll('/movie/index/index', '/pages/set/set'))
  const removed = () => calls.filter(([call]) => /WebData|rmdir/.test(call))
  const downloads = ['Filesystem.rmdir', { directory: 'CACHE', path: 'downloads', recursive: true }]
  await open()
  await find('电影').tap()
  await find('退出账号').waitFor()
  await expect.poll(removed).toEqual([downloads]) // Those of the last launch.
  await find('退出账号').tap()
  await find('确定').tap()
  await expect.poll(removed).toHaveLength(3)
  expect(removed()).toEqual(expect.arrayContaining([downloads, ['WebData.clear', {}]]))
})

test.each([
  { notice: '平台通知', platform_status: 0, supplement_index_pop: 0, stays: true },
  { notice: '快递超重补差提示', platform_status: 1, supplement_index_pop: 2, stays: true },
  { notice: '快递超重补差提示', platform_status: 1, supplement_index_pop: 1, stays: false },
])('the back key leaves the app rather than close a compulsory notice: $notice, stays $stays', async ({ notice, stays, ...given }) => {
  const { backend, calls, open, find, back } = await openSignedIn()
  backend.books.settings.config.platform_status = given.platform_status
  backend.on('postEx_checkOrder').body(JSON.stringify({ code: 200, data: { count: 1, supplement_index_pop: given.supplement_index_pop } }))
  await open()
  await find(notice).waitFor()
  await back()
  const hasQuit = () => calls.some(([call]) => call === 'App.exitApp')
  await expect.poll(async () => [hasQuit(), await find(notice).isVisible()]).toEqual([stays, stays])
})

/**
 * Dispatches synthetic touch events: a real swipe from the edge would trigger the browser's own back gesture. Like Safari, they share one
 * touch object, which changes as the finger moves.
 */
const swipe = (page: Page, from: number, to: number) => page.evaluate(places => {
  const touch = { clientX: 0, clientY: 400 }
  places.forEach((clientX, n) => {
    touch.clientX = clientX
    const event = new Event(n ? 'touchend' : 'touchstart', { bubbles: true })
    document.querySelector('.page:last-of-type')!.dispatchEvent(Object.assign(event, { touches: n ? [] : [touch], changedTouches: [touch] }))
  })
}, [from, to])
