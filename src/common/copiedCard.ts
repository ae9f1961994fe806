import { md5 } from 'js-md5'
import { clipboard } from '@/phone/clipboard'
import { storage } from '@/phone/storage'

/* Copied texts are sent in to find out whether they name goods. What redeems a card must not leave the phone like that. */

const key = 'copiedCard'

/** Puts a card's number and secret on the clipboard; answers whether it has taken them. */
export function copyCard(text: string): Promise<boolean> {
  storage.set(key, md5(text))
  return clipboard.write(text)
}

/** The copied text, unless it is such a card. */
export async function readCopied(): Promise<string> {
  const text = await clipboard.read()
  return text && md5(text) === storage.get(key) ? '' : text
}
