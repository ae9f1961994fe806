import type { GuestCall } from './server/call'

const asker = ({ session }: GuestCall) => session.user ?? session.sid

export const recentWords = (call: GuestCall) => call.books.searches.get(asker(call)) ?? []

export const forgetWords = (call: GuestCall) => void call.books.searches.delete(asker(call))

/** What a list is searched for; who asks finds it among their recent searches. */
export function searchWord(call: GuestCall, field: string): string {
  const word = call.params.text(field, { or: '' })
  if (word) call.books.searches.set(asker(call), [word, ...recentWords(call).filter(each => each !== word)].slice(0, 12))
  return word
}

/** Whether a text holds every part of what somebody looks for. */
export const matches = (text: string, word: string) =>
  word.toLowerCase().split(/\s+/).every(part => text.toLowerCase().includes(part))
