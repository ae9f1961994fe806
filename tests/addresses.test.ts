import { buffer } from 'node:stream/consumers'
import decodeQr from 'qr/decode.js'
import { describe, expect, test } from 'vitest'
import type { User } from '../backend/books'
import { signIn } from './phone'
import { openClient, type Client, type ClientOptions } from './client'
import { checkout, ordering } from './mall'

const book = '/pages/address/list'
const form = '/pages/address/edit'

/** Opens the page on top of another one, so that back navigation has a target. */
async function openFromElsewhere(page: string, options: ClientOptions = {}) {
  const client = await openClient({ at: '/pages/about/about', signedIn: true, ...options })
  await client.go(page)
  await client.arrive(page)
  return client
}

const field = (client: Client, name: string) => client.page.getByLabel(name, { exact: true }).filter({ visible: true }).last()
const row = (client: Client, text: string) => client.page.locator('li', { hasText: text }).filter({ visible: true })
const region = (client: Client) => client.page.locator('.region').filter({ visible: true }).locator('b').innerText()
const confirm = (client: Client) => client.page.getByRole('alertdialog').getByText('确定').last().tap()

test('the address book keeps a single default, and saves edits and deletions', async () => {
  const client = await openFromElsewhere(book)
  const { addresses } = client.backend.books
  const defaults = () => addresses.filter(({ is_default }) => is_default).map(({ id }) => id)

  await row(client, '文三路').getByText('默认地址').tap()
  await row(client, '平江路').getByText('默认地址').tap()
  await row(client, '平江路').getByText('默认', { exact: true }).waitFor()
  expect(defaults()).toEqual([3])
  expect(client.backend.sent('postAd_setDefault')).toHaveLength(1)

  Object.assign(addresses[1]!, { tag: '外婆家', address: '江南大道 588 号 A&B#3 100%' })
  client.backend.on('getAd_Info').lose(1)
  await row(client, '江南大道').getByText('编辑').tap()
  await client.tap('重试')
  await client.see('外婆家')
  expect(await region(client)).toBe('浙江省杭州市滨江区')
  expect(await field(client, '自定义标签').count()).toBe(0)
  expect(await client.page.getByText('外婆家').last().getAttribute('aria-pressed')).toBe('true')
  await client.page.getByPlaceholder('请输入姓名').fill('小满')
  await client.tap('确定')
  await row(client, 'A&B#3 100%').locator('b', { hasText: /^小满$/ }).waitFor()
  expect(addresses[1]).toMatchObject({ id: 2, name: '小满', area: '330108', tag: '外婆家', is_default: 0 })

  await row(client, '文三路').getByText('删除').tap()
  await client.see('确认删除该地址?')
  await client.back()
  await client.gone('确认删除该地址?')
  client.backend.on('postAd_del').refuse({ code: 400, msg: '地址正在使用' }, 1)
  await row(client, '文三路').getByText('删除').tap()
  await confirm(client)
  await client.see('地址正在使用')
  await row(client, '文三路').getByText('删除').tap()
  await confirm(client)
  await client.gone('文三路')
  expect(addresses.map(({ id }) => id)).toEqual([2, 3])
})

test.each<[string, (client: Client) => unknown]>([
  ['whose deletion got no answer', client => client.backend.on('postAd_del').lose(1)],
  ['that another phone has deleted', ({ backend: { books } }) => (books.addresses = books.addresses.filter(({ address }) => !address.includes('文三路')))],
])('an address %s leaves the list', async (_, prepare) => {
  const client = await openFromElsewhere(book)
  await row(client, '文三路').waitFor()
  prepare(client)
  await row(client, '文三路').getByText('删除').tap()
  await confirm(client)
  await client.gone('文三路')
  expect(client.backend.sent('postAd_del')).toHaveLength(1)
})

test('a new address can be filled in from pasted text, the region picker and the map', async () => {
  const client = await openClient({ at: book, signedIn: true, prepare: ({ books }) => void (books.addresses = []) })
  await client.tap('添加新地址')

  for (const [name, text, refusal] of [
    ['收货人姓名', '', '请输入收货人姓名'],
    ['收货人姓名', '张三', '手机号格式不正确'],
    ['手机号', '12345678901', '手机号格式不正确'],
    ['手机号', '13800138000', '请选择所在地区'],
  ] as const) {
    await field(client, name).fill(text)
    await client.tap('确定')
    await client.see(refusal)
  }

  await client.page.evaluate(() => Object.assign(window.phone.answers, {
    'permissions.request': 1, 'location.pick': { name: '', address: '', latitude: 31.23, longitude: 121.473 },
  }))
  await client.tap('定位')
  await expect.poll(() => region(client)).toBe('上海市黄浦区南京东路街道')
  expect(await field(client, '详细地址').inputValue()).toBe('南京东路街道人民大道 200 号')

  await field(client, '粘贴地址').fill('浙江省杭州市西湖区文三路188号3幢602室')
  await client.tap('自动识别')
  await expect.poll(() => region(client)).toBe('浙江省杭州市西湖区')
  expect(await field(client, '收货人姓名').inputValue()).toBe('张三')
  expect(await field(client, '手机号').inputValue()).toBe('13800138000')

  await field(client, '粘贴地址').fill('李四 浙江省杭州市西湖区文三路188号3幢602室 13900139000')
  await client.tap('自动识别')
  await expect.poll(() => field(client, '手机号').inputValue()).toBe('13900139000')

  await client.page.locator('.region').tap()
  for (const name of ['江苏省', '苏州市', '姑苏区']) await client.tap(name)
  await expect.poll(() => region(client)).toBe('江苏省苏州市姑苏区')

  await field(client, '自定义标签').tap()
  await confirm(client)
  await client.page.getByRole('switch').tap()
  await client.tap('确定')
  await client.arrive(book)
  await client.see('江苏省苏州市姑苏区文三路188号3幢602室')
  expect(client.backend.books.addresses).toMatchObject([{
    name: '李四', mobile: '13900139000', province: '32', city: '3205', area: '320508', street: '', is_default: 1,
  }])
  expect(client.backend.sent('postAd_add').map(({ params }) => 'tag' in params)).toEqual([false])
})

test('an edited address can be saved again after a lost response', async () => {
  const client = await openFromElsewhere(book)
  await row(client, '文三路').getByText('编辑').tap()
  await client.page.getByPlaceholder('请输入姓名').fill('小满')
  client.backend.on('postAd_edit').lose(1)
  await client.tap('确定')
  await client.see('网络状态不好')
  await client.page.locator('button:enabled', { hasText: '确定' }).last().tap()
  await client.arrive(book)
  expect(client.backend.sent('postAd_edit')).toHaveLength(2)
})

test('a new address is saved once when the response is lost, even if the address list had failed to load', async () => {
  const client = await openFromElsewhere(form, { prepare: backend => void backend.on('getAd_List').refuse({ code: 400, msg: '' }, 1) })
  await field(client, '粘贴地址').fill('李四 浙江省杭州市西湖区文三路188号3幢602室 13900139000')
  await client.tap('自动识别')
  await expect.poll(() => field(client, '手机号').inputValue()).toBe('13900139000')
  client.backend.on('postAd_add').lose(1)
  await client.tap('确定')
  await client.arrive('/pages/about/about')
  expect(client.backend.sent('postAd_add')).toHaveLength(1)
})

test('a location failure on the phone or the backend shows the reason and leaves the form unchanged', async () => {
  const client = await openClient({ at: form, signedIn: true, answers: { 'permissions.request': 0 } })
  await client.tap('定位')
  await client.see('定位权限未开启或者被拒绝，请前去配置查看吧~')
  await confirm(client)
  expect((await client.calls('permissions')).at(-1)?.method).toBe('openSettings')
  await client.tap('返回应用')

  const answers = (pick: unknown) => client.page.evaluate(
    place => Object.assign(window.phone.answers, { 'permissions.request': 1, 'location.pick': place }), pick)
  await answers(null)
  await client.tap('定位')
  await client.see('定位取消或者失败')
  await answers({ name: '', address: '', latitude: 31.23, longitude: 121.473 })
  const geocoder = client.backend.on('getAd_RegionByLocation')
  geocoder.refuse({ code: 400, msg: '' })
  await client.tap('定位')
  await client.see('接口请求失败')
  geocoder.refuse({ code: 200, data: { status: 0, info: 'NO_DATA' } })
  await client.tap('定位')
  await client.see('地址逆解析失败')
  await client.see('请选择或定位省市区/县、乡/镇/街道')
})

test('orders use the picked address, but never one that another user picked on the same phone', async () => {
  const client = await openClient({ at: checkout, signedIn: true, stored: ordering([1101, 1]) })
  const quotedFor = () => client.backend.sent('postSh_orderExpenses').at(-1)?.params.address_id
  await client.tap(/文三路/)
  await row(client, '平江路').getByText('林建国').tap()
  await client.see(/平江路/)
  await expect.poll(quotedFor).toBe(3)
  await client.page.reload()
  await client.see(/平江路/)

  const as = async (user: User) => {
    await client.page.evaluate(kept => {
      for (const [key, value] of Object.entries(kept)) localStorage.setItem(key, JSON.stringify(value))
    }, signIn(client.backend.books, user))
    await client.page.reload()
  }
  const { users, addresses } = client.backend.books
  addresses.push({ ...addresses[0]!, id: 9, user: users[2]!.no, name: '陈屿', address: '人民大道 1 号' })
  await as(users[2]!)
  await client.see(/人民大道/)
  await expect.poll(quotedFor).toBe(9)

  await as(users[1]!)
  await client.tap(/平江路/)
  await row(client, '平江路').getByText('删除').tap()
  await confirm(client)
  await client.gone('平江路')
  expect(await client.stored('checkAddress')).toBeNull()
  await client.back()
  await expect.poll(quotedFor).toBe(1)
})

test('a guest cannot open the address book', async () => {
  const client = await openClient({ at: book })
  expect(await client.toast()).toBe('你还未登录')
  await client.arrive('/pages/index/index')
  expect(client.backend.sent('getAd_List')).toEqual([])
})

describe('the invitation', () => {
  const invitation = '/pages/mine/share'

  test('is saved as an image whose QR code holds the user\'s own link', async () => {
    const client = await openClient({ at: invitation, signedIn: true, answers: { 'permissions.request': 1 } })
    await client.page.getByRole('button', { name: '海报2' }).first().tap({ position: { x: 10, y: 100 } })
    const saved = client.page.waitForEvent('download')
    await client.tap('保存海报')
    const file = await buffer(await (await saved).createReadStream())
    await client.see('保存成功，快去分享吧！')
    expect(file.subarray(0, 3).toString('hex')).toBe('ffd8ff')

    const { width, height, data } = await client.page.evaluate(async address => {
      const picture = await createImageBitmap(await (await fetch(address)).blob())
      const context = Object.assign(document.createElement('canvas'), { width: picture.width, height: picture.height }).getContext('2d')!
      context.drawImage(picture, 0, 0)
      const pixels = context.getImageData(250, 996, 250, 252)
      return { width: picture.width, height: picture.height, data: [...pixels.data] }
    }, `data:image/jpeg;base64,${file.toString('base64')}`)
    expect([width, height]).toEqual([750, 1334])
    const url = decodeQr({ width: 250, height: 252, data: Uint8Array.from(data) })
    expect(url).toMatch(new RegExp(`^${client.backend.url}/.*invite_code=VL8074$`))
  })

  test('reports failures to copy, save or load, and never gets stuck on the spinner', async () => {
    const client = await openFromElsewhere(invitation, {
      answers: { 'permissions.request': 0, 'weChat.share': true },
      prepare: ({ on, books }) => {
        const { invitation: known } = books.settings
        on('postUs_invite').refuse({ code: 200, data: { ...known, poster: [...known.poster.slice(0, 1), '/uploads/none'], code: '', url: 'https://a.b/c' } })
      },
    })
    await client.tap('复制')
    await client.see('无效的内容')
    await client.tap('生成海报')
    await client.tap('保存海报')
    await client.see('请打开保存相册权限')
    await client.tap('分享')
    await client.tap('微信好友')
    expect((await client.calls('weChat')).at(-1)?.args).toMatchObject([{ href: 'https://a.b/c', title: '送你10元新人礼金' }])
    await client.back()
    await client.gone('微信好友')
    await client.back()
    await client.gone('保存海报')
    await client.page.getByRole('button', { name: '海报2' }).first().tap({ position: { x: 10, y: 100 } })
    await client.see('图片加载失败')
    await client.gone('海报生成中')
  })
})
