import { shallowRef } from 'vue'

interface Notice {
  text: string
  /** A mask keeps taps from the page below. */
  mask: boolean
}

export const shownToast = shallowRef<Notice>()
export const loading = shallowRef<Notice>()

let timer: ReturnType<typeof setTimeout> | undefined

/** A toast says how something went: whatever was loading has ended. One that says nothing leaves what was said before. */
export function toast(text: string, { duration = 2000, mask = false } = {}) {
  loading.value = undefined
  if (!text) return
  clearTimeout(timer)
  shownToast.value = { text, mask }
  timer = setTimeout(hideToast, duration)
}

export function hideToast() {
  clearTimeout(timer)
  shownToast.value = undefined
}

/** Blocks taps at once; its sign shows only where it takes longer, and not before the last message has gone. */
export const showLoading = (text = '加载中', mask = true) => void (loading.value = { text, mask })

export const hideLoading = () => void (loading.value = undefined)
