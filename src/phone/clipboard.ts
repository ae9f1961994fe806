import { whenFocused } from './app'
import { simulated } from './simulated'

export interface Clipboard {
  /** "" when there is no text or the phone doesn't show it. */
  read(): Promise<string>
  /** Whether the clipboard has taken the text. */
  write(text: string): Promise<boolean>
}

export const clipboard: Clipboard = __PHONE__
  ? {
      async read() {
        await whenFocused() // Android 10 and later shows the clipboard only to the window that has the focus.
        const { Clipboard } = await import('@capacitor/clipboard')
        const { type, value } = await Clipboard.read().catch(() => ({ type: '', value: '' }))
        return type.startsWith('text/') ? value : ''
      },
      async write(text) {
        const { Clipboard } = await import('@capacitor/clipboard')
        return Clipboard.write({ string: text }).then(() => true, () => false)
      },
    }
  : simulated<Clipboard>('clipboard', () => import('./simulator/clipboard'))
