// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { simulatedPhone } from '@/phone/simulated'
import { storage } from '@/phone/storage'
import { shownToast, toast } from '@/stack/feedback'
import { choosePlace, describePosition, findPosition, shortTexts } from './position'

const here = { latitude: 30.27, longitude: 120.15 }
/**
 * A permission answer of 1 lets the search go on to `location.locate`; the tests override single
 * answers to make it fail.
 */
const granted = { 'permissions.request': 1, 'location.isOn': true, 'location.locate': here }

beforeEach(() => {
  localStorage.clear()
  toast('')
})

it('locates once, then uses the stored position', async () => {
  const phone = simulatedPhone()
  phone.answers = granted
  expect(await findPosition({ keep: false })).toEqual({ lng: 120.15, lat: 30.27 })
  expect(storage.get('lat')).toBeNull()
  // With `keep` left at its default of true, this call stores the position for the steps below.
  await findPosition()
  // Locating would now fail, so the next result can only come from storage. `fresh` skips storage
  // and gets undefined, but a failed search leaves the stored position as it was.
  phone.answers = { ...granted, 'location.locate': null }
  expect(await findPosition()).toEqual({ lng: 120.15, lat: 30.27 })
  expect(await findPosition({ fresh: true })).toBeUndefined()
  expect(storage.get('lat')).toBe(30.27)
})

// Both calls reach `locate()` before the first search ends and await the same `running` promise.
// `keep` is applied afterwards, for each caller by itself.
it('asks for the permission once if several callers need the position at the same time', async () => {
  const phone = simulatedPhone()
  phone.answers = granted
  phone.calls.length = 0
  expect(await Promise.all([findPosition(), findPosition({ keep: false })])).toEqual(Array(2).fill({ lng: 120.15, lat: 30.27 }))
  expect(phone.calls.filter(({ method }) => method === 'request')).toHaveLength(1)
})

// Each row overrides one granted answer and lists the standard text, then the short one. Any
// permission answer other than 1 and 0, here -1, counts as permanently denied.
it.each([
  ['refused', { 'permissions.request': 0 }, '定位权限已被拒绝', '请打开定位权限'],
  ['refused permanently', { 'permissions.request': -1 }, '定位权限已被永久拒绝', '定位权限权限已被拒绝'],
  ['not found', { 'location.locate': null }, '地理定位获取失败,请开启定位', '取消选择或定位失败'],
])('shows why there is no position: %s', async (_, answers, standard, short) => {
  simulatedPhone().answers = { ...granted, ...answers }
  expect(await findPosition()).toBeUndefined()
  expect(shownToast.value?.text).toBe(standard)
  // The failure above stored nothing and its search is over, so this call searches again.
  await findPosition({ texts: shortTexts('取消选择或定位失败') })
  expect(shownToast.value?.text).toBe(short)
})

it('keeps the place that the user chooses, and the old one when they cancel', async () => {
  const phone = simulatedPhone()
  phone.answers = { 'location.pick': { name: '花城广场', address: '', latitude: 23.1, longitude: 113.3 } }
  expect(await choosePlace()).toMatchObject({ name: '花城广场' })
  // Null means the user cancelled. Only 'unavailable' would open the client's own picker.
  phone.answers = { 'location.pick': null }
  expect(await choosePlace('定位失败')).toBeUndefined()
  expect(shownToast.value?.text).toBe('定位失败')
  expect(storage.get('lng')).toBe(113.3)
})

it('reverse-geocodes a position, or shows why that failed', async () => {
  const answer = (body: unknown) => vi.stubGlobal('fetch', async () => new Response(JSON.stringify(body)))
  // `String([])` is '', which is how the empty `city` array becomes an empty string below.
  const regeocode = { formatted_address: '北京市东城区', addressComponent: { province: '北京市', city: [], district: '东城区' } }
  const refused = vi.fn()
  const lookUp = () => describePosition({ lng: 1, lat: 2 }, { onRefused: refused })

  answer({ code: 200, data: { status: 1, info: 'OK', regeocode } })
  expect((await lookUp())?.addressComponent).toEqual({ province: '北京市', city: '', district: '东城区' })
  // The request itself succeeds here and only the geocoder's status is bad, so the toast differs
  // and `onRefused` isn't called.
  answer({ code: 200, data: { status: 0, info: 'NO_DATA' } })
  expect(await lookUp()).toBeUndefined()
  expect(shownToast.value?.text).toBe('地址逆解析失败')
  expect(refused).not.toBeCalled()
  // A reply with a code other than 200 counts as refused: `onRefused` runs and the default
  // `refused` text is shown.
  answer({ code: 500, msg: 'down' })
  expect(await lookUp()).toBeUndefined()
  expect(shownToast.value?.text).toBe('地址解析失败')
  expect(refused).toBeCalled()
})
