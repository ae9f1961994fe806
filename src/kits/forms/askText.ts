import { h } from 'vue'
import { ask } from '@/common/feedback'

/** Asks for a short text, which may come back empty; nothing comes back from who thought better of it. */
export async function askText(placeholder: string, { text = '', maxlength }: { text?: string; maxlength?: number } = {}) {
  const body = () => h('input', {
    placeholder, maxlength, 'aria-label': placeholder, 'value': text, 'autofocus': '',
    'onInput': (event: Event) => void (text = (event.target as HTMLInputElement).value),
  })
  return await ask('', { body }) ? text.trim() : undefined
}
