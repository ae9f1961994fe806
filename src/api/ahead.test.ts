// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { storage } from '@/phone/storage'
import { askAhead, takeAhead } from './ahead'

const fields = { device_type: 4 }
const take = () => takeAhead('getMpTabBar', fields)

beforeEach(() => {
  vi.useFakeTimers()
  storage.set('uSid', 's1')
  vi.stubGlobal('fetch', async () => new Response('{"code":200,"data":1}'))
  take()
  return () => vi.useRealTimers()
})

it('returns a prefetched response only to the first caller with the same fields', async () => {
  void askAhead('getMpTabBar', fields)
  await vi.advanceTimersByTimeAsync(100)
  expect(takeAhead('getMpTabBar', { device_type: 5 })).toBeUndefined()
  expect(await take()).toMatchObject({ data: 1 })
  expect(take()).toBeUndefined()
})

it.each<[string, () => unknown]>([
  ['too old', () => vi.advanceTimersByTimeAsync(11_000)],
  ['of another session', () => storage.set('uSid', 's2')],
  ['lost', async () => {
    vi.stubGlobal('fetch', () => Promise.reject(new Error('no network')))
    void askAhead('getMpTabBar', fields)
    await vi.advanceTimersByTimeAsync(100)
  }],
])('discards a prefetched response that is %s', async (_, spoil) => {
  void askAhead('getMpTabBar', fields)
  await spoil()
  expect(take()).toBeUndefined()
})
