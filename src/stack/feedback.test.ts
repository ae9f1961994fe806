import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { backFromDialog, dialog, dialogs, hideLoading, notice, showLoading, toast } from './feedback'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('toast and loading sign take each other\'s place without ending each other', () => {
  toast('旧')
  vi.advanceTimersByTime(1500)
  toast('新')
  vi.advanceTimersByTime(1500)
  expect(notice.value?.text).toBe('新')

  showLoading()
  vi.advanceTimersByTime(5000)
  expect(notice.value).toMatchObject({ kind: 'loading', text: '加载中', mask: true })

  toast('失败')
  hideLoading()
  expect(notice.value?.text).toBe('失败')
  vi.advanceTimersByTime(2000)
  expect(notice.value).toBeNull()
})

test('dialogs wait for each other, and the back key answers only those that can be cancelled', async () => {
  const first = dialog({ text: '删除?' })
  const second = dialog({ text: '请更新', cancel: false })
  expect(backFromDialog()).toBe(true)
  await expect(first).resolves.toBe(false)

  expect(backFromDialog()).toBe(true)
  expect(dialogs.value).toHaveLength(1)
  dialogs.value[0]?.close(true)
  await expect(second).resolves.toBe(true)
  expect(backFromDialog()).toBe(false)
})
