import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { hideLoading, loading, showLoading, shownToast, toast } from './feedback'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a toast hides the loading indicator, and stays when a new one starts', () => {
  toast('旧')
  vi.advanceTimersByTime(1500)
  toast('新')
  vi.advanceTimersByTime(1500)
  expect(shownToast.value?.text).toBe('新')

  showLoading()
  expect([shownToast.value?.text, loading.value]).toEqual(['新', { text: '加载中', mask: true }])
  vi.advanceTimersByTime(5000)
  expect([shownToast.value, loading.value?.text]).toEqual([undefined, '加载中'])

  toast('失败')
  expect(loading.value).toBeUndefined()
  hideLoading()
  expect(shownToast.value?.text).toBe('失败')
})
