import { expect, test } from 'vitest'
import { openClient, type ClientOptions } from './client'

const form = '/task/unionTask/release?id=12'
const geocoder = 'getAd_RegionByLocation'
const town = { lat: 30.276, lng: 120.13 }

async function openPicker(options: ClientOptions = {}) {
  const client = await openClient({ at: '/pages/mine/mine', signedIn: true, ...options })
  await client.go(form)
  await client.tap('请选择发布位置')
  const picker = client.page.getByRole('dialog', { name: '选择位置' })
  const confirm = picker.getByRole('button', { name: '确定' })
  return {
    ...client, picker, confirm,
    tapMap: () => picker.locator('.ground').tap({ position: { x: 60, y: 100 } }),
    /** Confirms, and returns the position that was stored. */
    async take() {
      await confirm.tap()
      await picker.waitFor({ state: 'detached' })
      return { lat: await client.stored('lat'), lng: await client.stored('lng') }
    },
  }
}

test('opens at the user’s position, or at the stand-in’s town if the browser provides none', async () => {
  const client = await openPicker()
  await client.tap('允许')
  await client.see('浙江省杭州市西湖区翠苑街道文三路 188 号')
  expect(await client.take()).toEqual(town)
  await client.find('文三路 188 号').waitFor()
})

test.each([
  ['the permission', { 'permissions.request': -1 }, '定位权限未开启'],
  ['a position', { 'permissions.request': 1, 'location.locate': null }, '未获取到你的位置'],
])('picks a place in any city without %s', async (_, answers, notice) => {
  const client = await openPicker({ answers })
  await client.see(notice)
  await client.tap('切换城市')
  await client.tap('上海')
  await client.see('上海市黄浦区')
  expect(await client.take()).toEqual({ lat: 31.2304, lng: 121.4737 })
})

test('never confirms the previous address for a pin that has moved, and retries a failed request', async () => {
  const client = await openPicker({ stored: town })
  await client.see('文三路 188 号')
  client.backend.on(geocoder).refuse({ code: 500, msg: '' })
  await client.tapMap()
  await client.see('地址获取失败')
  expect(await client.confirm.isDisabled()).toBe(true)

  client.backend.on(geocoder).normal()
  await client.tap('重试')
  const { lat, lng } = await client.take()
  expect(lat).toBeGreaterThan(town.lat)
  expect(lng).toBeLessThan(town.lng)
  expect(client.backend.sent(geocoder).at(-1)!.params.location).toBe(`${lng},${lat}`)
  expect(await client.calls('permissions')).toEqual([])
})

test('a late position does not move a map that the user has already moved', async () => {
  const client = await openPicker({ answers: { 'permissions.request': 0 } })
  await client.see('定位权限未开启')
  const located = await client.page.evaluateHandle(() => {
    const answer = { give: (_: object) => {} }
    Object.assign(window.phone.answers, { 'permissions.request': 1, 'location.locate': new Promise(resolve => (answer.give = resolve)) })
    return answer
  })
  await client.page.getByLabel('回到我的位置').tap()
  await client.see('正在定位…')
  expect(await client.confirm.isDisabled()).toBe(true)
  await client.tapMap()
  await client.see('北京市东城区')
  await located.evaluate(answer => answer.give({ latitude: 30.276, longitude: 120.13 }))
  await client.page.locator('.map-own').waitFor({ state: 'attached' })
  expect((await client.take()).lat).toBeCloseTo(40, 0)
})

test('the back key closes the list of cities, then cancels the picker, and the form stays', async () => {
  const client = await openPicker({ stored: town })
  await client.tap('切换城市')
  await client.see('哈尔滨')
  await client.back()
  await client.gone('哈尔滨')
  await client.arrive(form)
  await client.tapMap()
  await client.back()
  expect(await client.toast()).toBe('取消选择或定位失败')
  await client.picker.waitFor({ state: 'detached' })
  await client.arrive(form)
  expect(await client.stored('lat')).toBe(town.lat)
})
