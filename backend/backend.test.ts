// @vitest-environment node
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { startBackend, type Backend } from '.'
import { openBooks } from './books'
import { testUser } from './seed/users'
import { smallClient } from './smallClient'
import { expressBooks } from './verticals/express/books'

let backend: Backend
beforeEach(async () => {
  backend = await startBackend()
})
afterEach(() => backend.close())

describe('access control', () => {
  it('refuses a wrong signature, an unknown session and a user who is not logged in', async () => {
    const phone = smallClient(backend)
    const { send } = phone
    expect((await send('getCo_DefaultConfig', undefined, { 'u-sign': 'ABC' })).msg).toBe('签名错误')
    expect((await send('getCo_DefaultConfig', undefined, { 'u-ver': '9' })).msg).toBe('签名错误')
    expect(backend.faults).toEqual(Array(2).fill('getCo_DefaultConfig: wrong signature'))

    expect((await send('postSh_goodsList', {})).data.errCode).toBe('CR100001')
    await phone.start()
    expect((await send('postSh_goodsList', {})).data.list).toHaveLength(20)
    expect((await send('postUs_UserCreditTwo')).code).toBe(401)
    expect(backend.faults).toHaveLength(2)
  })

  it('accepts the test user, but not another user id on the same session', async () => {
    const phone = smallClient(backend)
    await phone.login()
    expect((await phone.send('postUs_UserCreditTwo')).data).toMatchObject({ credit1: '2680', credit2: '1286.50', credit3: '326.80' })
    phone.own['u-uid'] = '100003'
    expect((await phone.send('postUs_UserCreditTwo')).code).toBe(401)
  })

  it('requires a new user to name an inviter first', async () => {
    const phone = smallClient(backend)
    await phone.start()
    const mobile = '13912345678'
    expect((await phone.send('postLo_Login', { type: 'sms', mobile, sms_code: '123456' })).msg).toBe('验证码错误')
    await phone.send('postSmsCode', { areaCode: '86', type: 'login', mobile })
    expect((await phone.send('postLo_Login', { type: 'sms', mobile, sms_code: '123456' })).data.errCode).toBe('CR100202')
    const { data } = await phone.send('postLo_Code', { invite_code: backend.books.users[1]!.code })
    phone.own['u-uid'] = data.userInfo.no
    expect((await phone.send('getUs_UserInfo', {})).data.userInfo.mobile).toBe(mobile)
    expect(backend.books.users.at(-1)!.inviter).toBe(testUser.no)
  })
})

describe('simulated endpoint failures', () => {
  const address = { name: '小满', mobile: '13800000002', province: '33', city: '3301', area: '330106', address: '文三路 1 号' }

  it('executes a request whose response is lost, but not a silenced or refused one', async () => {
    const phone = smallClient(backend)
    await phone.login()
    const count = () => backend.books.addresses.length
    const before = count()

    backend.on('postAd_add').lose(1)
    await expect(phone.send('postAd_add', address)).rejects.toThrow()
    expect(count()).toBe(before + 1)

    backend.on('postAd_add').refuse({ code: 500, msg: '系统繁忙' }, 1)
    expect((await phone.send('postAd_add', address)).msg).toBe('系统繁忙')
    backend.on('postAd_add').body('<html>', 1)
    await expect(phone.send('postAd_add', address)).rejects.toThrow()
    backend.on('postAd_add').silent()
    const waiting = await Promise.race([phone.send('postAd_add', address).catch(() => 'broken off'), new Promise(done => setTimeout(done, 60, 'waits'))])
    expect([waiting, count()]).toEqual(['waits', before + 1])

    backend.normalAll()
    expect((await phone.send('postAd_add', address)).code).toBe(200)
    expect(backend.sent('postAd_add')).toHaveLength(5)
  })

  it('delays responses', async () => {
    const phone = smallClient(backend)
    backend.on('getCo_Sid').slow(80)
    backend.slowAll(40)
    const start = Date.now()
    await phone.start()
    expect(Date.now() - start).toBeGreaterThanOrEqual(115)
  })
})

it('records malformed fields, unknown paths and malformed bodies as faults', async () => {
  const phone = smallClient(backend)
  await phone.login()
  await phone.send('postAd_del', { address_id: 'one' })
  await phone.send('postAd_del', {})
  await phone.send('postAd_del', [])
  await fetch(`${backend.url}/zq-shop/api/nothing`, { headers: phone.headers({}) })
  expect(backend.faults).toEqual([
    'postAd_del: address_id is malformed: "one"',
    'postAd_del: address_id is missing',
    'postAd_del: the body is no JSON record',
    'unknown path /zq-shop/api/nothing',
  ])
})

it('stores and serves an upload, and generates a picture for any other URL', async () => {
  const phone = smallClient(backend)
  await phone.start()
  const form = new FormData()
  form.append('file', new Blob(['picture'], { type: 'image/png' }), 'a.png')
  const reply = await fetch(`${backend.url}/user/site/file?op=upload&type=image`, { method: 'POST', body: form, headers: phone.headers({}) })
  const { data } = (await reply.json()) as { data: { url: string } }
  expect(data.url.startsWith(backend.url)).toBe(true)
  expect(await (await fetch(data.url)).text()).toBe('picture')
  expect(await (await fetch(`${backend.url}/uploads/image/20260101/any.png`)).text()).toContain('<svg')
})

it('starts with the same data every time', () => {
  vi.useFakeTimers({ toFake: ['Date'] }) // The seed data holds timestamps relative to now.
  const first = openBooks()
  first.users[1]!.credit2 = 0
  first.mall.goods[0]!.sku_list[0]!.stock = 0
  expect(openBooks()).not.toEqual(first)
  expect(openBooks()).toEqual(openBooks())
  vi.useRealTimers()
})

it('seeds lazily created data regardless of earlier deletions', () => {
  const books = openBooks()
  books.addresses.length = 0
  expect(books.sales.orders[0]!.address.name).toBeTruthy()
  expect(expressBooks(books).orders[0]!.sender.name).toBeTruthy()
})
