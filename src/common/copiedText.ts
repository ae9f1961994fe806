import { md5 } from 'js-md5'
import { clipboard } from '@/phone/clipboard'
import { storage } from '@/phone/storage'

/*
 * Clipboard texts are sent to the backend to look for products. Each is sent once, and never one that the client has copied itself, such as
 * a card's secret or a link to share. A hash of the last such text is stored for that purpose.
 */

const key = 'copiedText'

/** Marks a text as handled, so that `readCopied` skips it. */
export const setAside = (text: string) => storage.set(key, md5(text))

/** Copies one of the client's own texts and marks it as handled. Resolves with whether the copy succeeded. */
export function copyOwn(text: string): Promise<boolean> {
  setAside(text)
  return clipboard.write(text)
}

/** The clipboard text, or '' if it is marked as handled. */
export async function readCopied(): Promise<string> {
  const text = await clipboard.read()
  return text && md5(text) !== storage.get(key) ? text : ''
}

/** Also clears the mark, so that the same text counts as new if it is copied again. */
export async function emptyClipboard(): Promise<void> {
  if (await clipboard.write('')) storage.remove(key)
}
