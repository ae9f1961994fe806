import { whenFocused } from './app'
import { simulated } from './simulated'
import simulator from './simulator/clipboard'

export interface Clipboard {
  /** "" if there is no text; undefined if it can't be read. */
  read(): Promise<string | undefined>
  /** Resolves with whether the write succeeded. */
  write(text: string): Promise<boolean>
}

export const clipboard: Clipboard = __PHONE__
  ? {
      async read() {
        await whenFocused() // From Android 10 on, only the focused window can read the clipboard.
        const { Clipboard } = await import('@capacitor/clipboard')
        try {
          const { type, value } = await Clipboard.read()
          return type.startsWith('text/') ? value : ''
        } catch (error) {
          return /no data/.test(String(error)) ? '' : undefined // The plugin also rejects if the clipboard is empty.
        }
      },
      async write(text) {
        const { Clipboard } = await import('@capacitor/clipboard')
        return Clipboard.write({ string: text }).then(() => true, () => false)
      },
    }
  : simulated<Clipboard>('clipboard', simulator)
