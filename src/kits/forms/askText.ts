import { h } from 'vue'
import { ask } from '@/common/feedback'
import type { Page } from '@/stack/page'

interface Field {
  placeholder: string
  /** Above the field. */
  label?: string
  text?: string
  maxlength?: number
  /** Takes nothing but digits. */
  digits?: boolean
}

interface Settings extends Omit<Field, 'placeholder'> {
  title?: string
  /** Whether the text can be taken. If not, it says why, and the question stays. */
  takes?: (text: string) => boolean
  /** Whose question it is, where another page may be on its way already. */
  page?: Page
}

/** Asks for short texts, which may come back empty; nothing comes back from who thought better of it. */
export async function askTexts(fields: readonly Field[], title?: string, takes?: (texts: string[]) => boolean, page?: Page) {
  const texts = fields.map(({ text = '' }) => text)
  const trimmed = () => texts.map(text => text.trim())

  const body = () => fields.map(({ placeholder, label, maxlength, digits }, index) => {
    function onInput({ target }: Event) {
      const field = target as HTMLInputElement
      if (digits) field.value = field.value.replace(/\D/g, '')
      texts[index] = field.value
    }
    const input = h('input', {
      placeholder, maxlength, onInput, 'inputmode': digits && 'numeric', 'aria-label': placeholder, 'value': texts[index], 'autofocus': index ? undefined : '',
    })
    return label ? h('label', [label, input]) : input
  })
  return await ask('', { page, title, body, takes: () => takes?.(trimmed()) ?? true }) ? trimmed() : undefined
}

/** Asks for a single one. */
export async function askText(placeholder: string, { title, takes, page, ...field }: Settings = {}): Promise<string | undefined> {
  return (await askTexts([{ placeholder, ...field }], title, takes && (([text]) => takes(text!)), page))?.[0]
}
