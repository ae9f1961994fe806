import { shallowRef } from 'vue'

interface Notice {
  text: string
  /** A mask blocks taps on the page below. */
  mask: boolean
  /** It says what came of a payment. */
  outcome?: boolean
}

export const shownToast = shallowRef<Notice>()
export const loading = shallowRef<Notice>()

let timer: ReturnType<typeof setTimeout> | undefined

/**
 * Shows a toast and hides the loading indicator. With an empty text, the previous toast stays; so does its text if it says the same in more
 * detail. When the network fails, several requests report it at once, and one of them may have been an order. Those that are sent after a
 * payment don't replace its `outcome`.
 */
export function toast(text: string, { duration = 2000, mask = false, outcome = false } = {}) {
  loading.value = undefined
  if (!text || shownToast.value?.outcome && text === '网络状态不好~') return
  clearTimeout(timer)
  const before = shownToast.value?.text
  shownToast.value = { text: before?.startsWith(text) ? before : text, mask, outcome }
  timer = setTimeout(hideToast, duration)
}

export function hideToast() {
  clearTimeout(timer)
  shownToast.value = undefined
}

/** Blocks taps immediately. The indicator only appears after a delay, and not before the current toast has gone. */
export const showLoading = (text = '加载中', mask = true) => void (loading.value = { text, mask })

export const hideLoading = () => void (loading.value = undefined)
