import { h } from 'vue'
import { ask } from '@/common/feedback'

interface Settings {
  text?: string
  title?: string
  maxlength?: number
  /** Takes nothing but digits. */
  digits?: boolean
  /** Whether the text can be taken. If not, it says why, and the question stays. */
  takes?: (text: string) => boolean
}

/** Asks for a short text, which may come back empty; nothing comes back from who thought better of it. */
export async function askText(placeholder: string, { text = '', title, maxlength, digits, takes }: Settings = {}) {
  function onInput({ target }: Event) {
    const field = target as HTMLInputElement
    if (digits) field.value = field.value.replace(/\D/g, '')
    text = field.value
  }
  const body = () => h('input', {
    placeholder, maxlength, onInput, 'inputmode': digits && 'numeric', 'aria-label': placeholder, 'value': text, 'autofocus': '',
  })
  return await ask('', { title, body, takes: () => takes?.(text.trim()) ?? true }) ? text.trim() : undefined
}
