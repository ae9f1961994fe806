// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { storage } from '@/phone/storage'
import { getDefaultConfig, platformDefaultConfig } from './settings'

afterEach(() => vi.useRealTimers())

it('requests the operator\'s settings less and less often while they are refused', async () => {
  vi.useFakeTimers()
  storage.set('dispose', { osName: 'android', ua: 'test' })
  storage.set('uSid', 's1')
  const start = Date.now()
  const sent: number[] = []
  let reply: object = { code: 500, msg: '系统繁忙' }
  vi.stubGlobal('fetch', async () => {
    sent.push(Math.round((Date.now() - start) / 1000))
    return new Response(JSON.stringify(reply))
  })
  void getDefaultConfig({ warning: false })
  void getDefaultConfig({ warning: false }) // Shares the request, and doesn't lengthen the pause.
  await vi.advanceTimersByTimeAsync(220_000)
  expect(sent).toEqual([0, 3, 9, 21, 45, 93, 153, 213])

  reply = { code: 200, data: { platform_tel: '4000' } }
  await vi.advanceTimersByTimeAsync(60_000)
  expect([sent.length, platformDefaultConfig()]).toEqual([9, { platform_tel: '4000' }])
})
