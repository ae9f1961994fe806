import { shallowRef } from 'vue'

interface Notice {
  kind: 'toast' | 'loading'
  text: string
  /** A mask keeps taps from the page below. */
  mask: boolean
}

export interface DialogOptions {
  title?: string
  text?: string
  cancel?: boolean
  confirmText?: string
  cancelText?: string
  /** What the phone's back key answers where a dialog can be cancelled: no, unless this says yes. */
  back?: boolean
}

interface OpenDialog extends Required<DialogOptions> {
  id: number
  close: (confirmed: boolean) => void
}

/** Toast and loading sign share one place, as on phones: the newer one takes it. */
export const notice = shallowRef<Notice | null>(null)
/** Dialogs wait for each other; the first one shows. */
export const dialogs = shallowRef<OpenDialog[]>([])

let timer: ReturnType<typeof setTimeout> | undefined
let lastDialog = 0

function show(next: Notice | null) {
  clearTimeout(timer)
  notice.value = next
}

function hide(kind: Notice['kind']) {
  if (notice.value?.kind === kind) show(null)
}

export function toast(text: string, { duration = 2000, mask = false } = {}) {
  show({ kind: 'toast', text, mask })
  timer = setTimeout(hideToast, duration)
}

export const hideToast = () => hide('toast')

export const showLoading = (title = '加载中', mask = true) => show({ kind: 'loading', text: title, mask })

/** Leaves a toast that has replaced the loading sign alone. */
export const hideLoading = () => hide('loading')

/** Resolves with true when confirmed, with false when cancelled. */
export function dialog({
  title = '提示',
  text = '',
  cancel = true,
  confirmText = '确定',
  cancelText = '取消',
  back = false,
}: DialogOptions): Promise<boolean> {
  return new Promise(resolve => {
    const id = ++lastDialog
    const close = (confirmed: boolean) => {
      dialogs.value = dialogs.value.filter(open => open.id !== id)
      resolve(confirmed)
    }
    dialogs.value = [...dialogs.value, { id, title, text, cancel, confirmText, cancelText, back, close }]
  })
}

/**
 * The back key first meets an open dialog: it answers it, or does nothing where only confirming is offered.
 * Tells whether there was one.
 */
export function backFromDialog(): boolean {
  const open = dialogs.value[0]
  if (open?.cancel) open.close(open.back)
  return Boolean(open)
}
