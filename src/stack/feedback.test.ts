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

test('a toast that says less than the current one doesn\'t replace it, nor does a lost request that of a payment before', () => {
  toast('支付成功', { outcome: true })
  toast('网络状态不好~')
  expect(shownToast.value?.text).toBe('支付成功')
  toast('网络状态不好~暂时无法确认结果')
  toast('网络状态不好~')
  expect(shownToast.value?.text).toBe('网络状态不好~暂时无法确认结果')
  toast('余额不足')
  expect(shownToast.value?.text).toBe('余额不足')
})
