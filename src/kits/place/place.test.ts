// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { simulatedPhone } from '@/phone/simulated'
import { usePlace } from './place'
import { storedPosition } from './position'

const regeocode = { formatted_address: '', addressComponent: { city: '杭州市', district: '西湖区', township: '翠苑街道' } }

// A position left in storage would let `find()` return it without asking for the permission.
beforeEach(() => {
  localStorage.clear()
  // Each request gets a new `Response`, as a body can be read only once.
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ code: 200, data: { status: 1, info: 'OK', regeocode } })))
  simulatedPhone().answers = { 'permissions.request': 1, 'location.isOn': true, 'location.locate': { latitude: 30.27, longitude: 120.15 } }
})

it('reports a missing position, and uses the position once locating succeeds', async () => {
  const onChange = vi.fn()
  const place = usePlace({ onChange })
  simulatedPhone().answers['permissions.request'] = 0
  expect(await place.find()).toBeUndefined()
  expect(place.missing).toBe(true)
  simulatedPhone().answers['permissions.request'] = 1
  await place.locateAgain()
  expect(place).toMatchObject({ missing: false, position: { lat: 30.27, lng: 120.15 } })
  // The failed `find()` doesn't count: only `locateAgain()` and `choose()` report a change.
  expect(onChange).toHaveBeenCalledTimes(1)
  // `locate()` starts the name look-up without awaiting it, so the name may arrive after the
  // position.
  await expect.poll(() => place.name).toBe('杭州市西湖区翠苑街道')
})

it('keeps a place that was chosen while the phone was still locating', async () => {
  let found = (_: unknown) => {}
  const { answers } = simulatedPhone()
  answers['location.locate'] = () => new Promise(resolve => (found = resolve))
  answers['location.pick'] = { name: '花城广场', address: '', latitude: 23.1, longitude: 113.3 }
  const place = usePlace({ onChange() {} })
  const finding = place.find()
  // `found` resolves nothing until the phone is asked to locate, which comes after the permission
  // request.
  await expect.poll(() => simulatedPhone().calls.at(-1)?.method).toBe('locate')
  await place.choose()
  found({ latitude: 30.27, longitude: 120.15 })
  expect(await finding).toEqual({ lng: 113.3, lat: 23.1 })
  expect(place.name).toBe('花城广场')
  // The late position is dropped because `place.position` has changed since `find()` began. It
  // isn't stored either, since `usePlace` passes `keep: false`.
  expect(storedPosition()).toEqual({ lng: 113.3, lat: 23.1 })
})
