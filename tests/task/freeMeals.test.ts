/*
 * Follows a free meal from sign-up to ordering and cancelling, on the detail page and in the list
 * of sign-ups. The detail page gets its offer from the client's store, so `open` puts one there.
 * `own` and `placesLeft` read the books of the backend that belongs to the test's client, which
 * shows whether an action took effect once: a sign-up adds one entry and takes one place, and
 * cancelling reverses both.
 */
import { describe, expect, it } from 'vitest'
import { startBackend } from '../../backend'
import { freeMealBooks } from '../../backend/verticals/wikeyun'
import { openClient, type Client, type ClientOptions } from '../client'
import { holdBack } from '../late'
import { openTab, shownTab } from '../mall'

/**
 * Runs once, when the module is loaded. This backend serves only as a source of offers and is
 * closed again; the tests get backends of their own. `placesLeft` reads index 4 of `meituan` too,
 * so the two indexes must change together.
 */
const offers = await startBackend().then(async backend => {
  const { meituan, eleme } = freeMealBooks(backend.books)
  await backend.close()
  return { meituan: { ...meituan[4]!, platform: 0 }, eleme: { ...eleme[1]!, platform: 1 } }
})

/**
 * `stored` is taken out and merged, so that a test can add values without losing the offer. The
 * remaining options replace the defaults as a whole, `answers` included.
 */
const open = (offer: keyof typeof offers, { stored, ...options }: ClientOptions = {}) => openClient({
  at: '/task/wikeyun/detail', signedIn: true, stored: { bwcInfo: offers[offer], bwcFlag: 1, lat: 30.27, lng: 120.15, ...stored },
  answers: { 'weChat.services': [{ id: 'weixin' }], 'weChat.launchMiniProgram': true }, ...options,
})

/**
 * These two values together mark a sign-up that is still open. Cancelling takes it out of this
 * selection.
 */
const own = ({ backend, user }: Client) =>
  freeMealBooks(backend.books).signUps.filter(each => each.user === user.no && each.status === -1 && each.task_status === 1)
const placesLeft = ({ backend }: Client) => freeMealBooks(backend.books).meituan[4]!.planActivityInfoList[0]!.inventory

describe('a free meal', () => {
  it('is signed up for once when the response is lost, ordered on its platform, and cancelled', async () => {
    // The sign-up is recorded although its response is lost. The page must find that out and offer
    // the order, not a second sign-up.
    const client = await open('meituan', { prepare: ({ on }) => on('postDi_mtApply').lose(1) })
    const [before, left] = [own(client).length, placesLeft(client)]
    await client.tap('立即报名')
    const mobile = client.page.getByLabel('报名手机号')
    // Emptied explicitly, so that the check for a missing number is reached whatever the field
    // held before. No request may go out at this point.
    await mobile.fill('')
    await client.tap('确认报名')
    expect(await client.toast()).toBe('请输入报名手机号')
    expect(client.backend.sent('postDi_mtApply')).toEqual([])

    await mobile.fill('13800000002')
    await client.tap('确认报名')
    await client.tap('进店下单')
    expect((await client.calls('weChat')).at(-1)).toMatchObject({ args: [{ id: 'gh_0000000000m1', path: 'pages/shop/index?id=4' }] })
    expect([own(client).length, placesLeft(client)]).toEqual([before + 1, left - 1])

    await client.tap('取消报名')
    await client.tap('确定')
    await client.see('立即报名')
    expect([own(client).length, placesLeft(client)]).toEqual([before, left])
  })

  it('offers no second sign-up if its state can\'t be read after the first', async () => {
    const client = await open('meituan')
    const before = own(client).length
    await client.tap('立即报名')
    // Set after the page has loaded, so only the state requests from the sign-up onwards are lost.
    // Without a count this lasts until `normal()` is called.
    const state = client.backend.on('getDi_isApply').lose()
    await client.tap('确认报名')
    await client.see('进店下单')
    // With the state unreadable, the page has to rely on the successful sign-up itself. Falling
    // back to the initial button would invite a duplicate.
    expect(await client.find('立即报名').count()).toBe(0)
    state.normal()
    await client.tap('取消报名')
    await client.tap('确定')
    await client.see('立即报名')
    expect(own(client)).toHaveLength(before)
  })

  it('shows a refusal, and keeps the form for another try', async () => {
    const client = await open('meituan')
    await client.tap('立即报名')
    await client.page.getByLabel('报名手机号').fill('123')
    await client.tap('确认报名')
    await client.see('手机号格式错误')
    await client.tap('知道了')
    expect(await client.page.getByLabel('报名手机号').inputValue()).toBe('123')
  })

  it('ignores a late response about another activity', async () => {
    const client = await open('eleme')
    await client.tap('活动2')
    await client.tap('立即报名')
    await client.tap('确认报名')
    await client.see('报名信息')
    // This platform's sign-up sends no mobile number, which is why the form could be confirmed
    // without filling one in.
    expect(client.backend.sent('postDi_eleApply')[0]!.params).not.toHaveProperty('mobile')

    await client.page.reload()
    await client.see('店铺活动')
    // Activity 2 is signed up for by now, so its state would bring up 取消报名. That response is held
    // until the page has returned to activity 1 and asked for the state of id 20. Arriving only
    // then, it must not change what is shown.
    const late = holdBack(client, 'getDi_isApply')
    await client.tap('活动2')
    await late.asked
    await client.tap('活动1')
    await expect.poll(() => client.backend.sent('getDi_isApply').at(-1)!.params).toEqual({ activity_id: 20 })
    await late.arrive()
    await client.see('店铺活动')
    expect(await client.page.getByText('取消报名').count()).toBe(0)
  })
})

it('free meals that were signed up for are ordered, reviewed or cancelled from their list', async () => {
  const client = await openClient({
    at: '/task/wikeyun/order', signedIn: true, answers: { 'weChat.services': [{ id: 'weixin' }], 'weChat.launchMiniProgram': true },
  })
  // The recorded calls also include other methods, so only the launches are kept, in the order of
  // the taps.
  const opened = async () => (await client.calls('weChat')).filter(({ method }) => method === 'launchMiniProgram').map(({ args }) => args[0])
  await client.tap('去下单')
  await client.page.getByRole('button', { name: '去评价' }).first().tap()
  await expect.poll(opened).toMatchObject([{ path: expect.stringMatching(/^pages\/shop/) }, { path: '' }])

  // Read before cancelling, because afterwards the books no longer yield the number that has to
  // vanish from the list.
  const [signUp] = own(client)
  await openTab(client, '已报名')
  await shownTab(client).getByText('取消报名').tap()
  expect(client.backend.sent('postDi_diOrderList').at(-1)!.params).toEqual({ page: 1, page_size: 10, task_status: 1 })
  await client.tap('确认')
  await client.gone(signUp!.number)
  expect(own(client)).toEqual([])
})
