import { expect, it, vi } from 'vitest'

const kept = new Map([['uSid', '"s1"'], ['lng', '{']])
const Preferences = {
  keys: async () => ({ keys: [...kept.keys()] }),
  get: async ({ key }: { key: string }) => ({ value: kept.get(key) ?? null }),
  // The first write is the slowest, which can happen on a phone.
  set: vi.fn(async ({ key, value }: { key: string; value: string }) => {
    await new Promise(resolve => setTimeout(resolve, value === '"first"' ? 20 : 0))
    if (value === '"refused"') throw new Error('no room')
    kept.set(key, value)
  }),
  remove: async ({ key }: { key: string }) => void kept.delete(key),
}

it('reads synchronously on a phone, and persists writes in order even if one is slow or fails', async () => {
  vi.stubGlobal('__PHONE__', true)
  vi.doMock('@capacitor/preferences', () => ({ Preferences }))
  const failed = vi.spyOn(console, 'error').mockReturnValue()
  const { openStorage, storage } = await import('./storage')
  await openStorage()
  expect(storage.get('uSid')).toBe('s1')
  expect(storage.get('lng')).toBeNull()

  storage.set('uSid', 'first')
  storage.set('lat', 'refused')
  storage.set('uSid', 'last')
  storage.remove('lng')
  expect(storage.get('uSid')).toBe('last')
  await expect.poll(() => kept.has('lng')).toBe(false)
  expect(Preferences.set).toHaveBeenCalledTimes(3)
  expect([...kept]).toEqual([['uSid', '"last"']])
  expect(failed).toHaveBeenCalledOnce()
})
