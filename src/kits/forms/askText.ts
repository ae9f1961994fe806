import { h } from 'vue'
import { ask } from '@/common/feedback'
import type { Page } from '@/stack/page'
import { readAmount, takeAmount } from './amount'

interface Field {
  placeholder: string
  /** Shown above the field. */
  label?: string
  text?: string
  maxlength?: number
  /** Accepts a whole number. */
  count?: boolean
}

interface Settings extends Omit<Field, 'placeholder'> {
  title?: string
  /** Validates the text. If it returns false, it must show the reason itself, and the dialog stays open. */
  takes?: (text: string) => boolean
  /** The page that owns the dialog, in case another page is already opening. */
  page?: Page
}

/** Prompts for short texts, which may be empty. Resolves to undefined if the user cancels. */
export async function askTexts(fields: readonly Field[], title?: string, takes?: (texts: string[]) => boolean, page?: Page) {
  const texts = fields.map(({ text = '' }) => text)
  const written = () => texts.map((text, index) => (fields[index]!.count ? readAmount(text, 0) : undefined) ?? text.trim())

  const body = () => fields.map(({ placeholder, label, maxlength, count }, index) => {
    function onInput(event: Event) {
      if (count) takeAmount(event, texts[index]!, 0)
      texts[index] = (event.target as HTMLInputElement).value
    }
    const input = h('input', {
      placeholder, maxlength, onInput, 'inputmode': count && 'numeric', 'aria-label': placeholder, 'value': texts[index], 'autofocus': index ? undefined : '',
    })
    return label ? h('label', [label, input]) : input
  })
  return await ask('', { page, title, body, takes: () => takes?.(written()) ?? true }) ? written() : undefined
}

/** Prompts for a single text. */
export async function askText(placeholder: string, { title, takes, page, ...field }: Settings = {}): Promise<string | undefined> {
  return (await askTexts([{ placeholder, ...field }], title, takes && (([text]) => takes(text!)), page))?.[0]
}
