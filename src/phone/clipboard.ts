import { whenFocused } from './app'
import { simulated } from './simulated'
import simulator from './simulator/clipboard'

export interface Clipboard {
  /** "" if there is no text or the phone denies access. */
  read(): Promise<string>
  /** Resolves with whether the write succeeded. */
  write(text: string): Promise<boolean>
}

export const clipboard: Clipboard = __PHONE__
  ? {
      async read() {
        await whenFocused() // From Android 10 on, only the focused window can read the clipboard.
        const { Clipboard } = await import('@capacitor/clipboard')
        const { type, value } = await Clipboard.read().catch(() => ({ type: '', value: '' }))
        return type.startsWith('text/') ? value : ''
      },
      async write(text) {
        const { Clipboard } = await import('@capacitor/clipboard')
        return Clipboard.write({ string: text }).then(() => true, () => false)
      },
    }
  : simulated<Clipboard>('clipboard', simulator)
