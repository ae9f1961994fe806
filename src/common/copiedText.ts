import { md5 } from 'js-md5'
import { clipboard } from '@/phone/clipboard'
import { storage } from '@/phone/storage'

/*
 * Copied texts are sent in to find out whether they name goods: each once, and none that the client has copied itself,
 * such as a card's secret or a link that the user is about to pass on. Of the last one, a mark is kept.
 */

const key = 'copiedText'

/** The copied text needs no further look. */
export const setAside = (text: string) => storage.set(key, md5(text))

/** Whether the clipboard has taken a text of the client's own. */
export function copyOwn(text: string): Promise<boolean> {
  setAside(text)
  return clipboard.write(text)
}

/** The copied text, unless it was set aside. */
export async function readCopied(): Promise<string> {
  const text = await clipboard.read()
  return text && md5(text) === storage.get(key) ? '' : text
}

/** Copied once more, the same text counts as a new one. */
export async function emptyClipboard(): Promise<void> {
  if (await clipboard.write('')) storage.remove(key)
}
