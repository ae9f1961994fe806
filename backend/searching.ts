import type { GuestCall } from './server/call'

const asker = ({ session }: GuestCall) => session.user ?? session.sid

/** Recent searches by user or session. The mall's are the default; a service may pass its own. */
type Searches = Map<string, string[]>

export const recentWords = (call: GuestCall, searches: Searches = call.books.searches) => searches.get(asker(call)) ?? []

export const forgetWords = (call: GuestCall, searches: Searches = call.books.searches) => void searches.delete(asker(call))

/** Reads the request's search term and adds it to the caller's recent searches. */
export function searchWord(call: GuestCall, field: string, searches: Searches = call.books.searches): string {
  const word = call.params.text(field, { or: '' })
  if (word) searches.set(asker(call), [word, ...recentWords(call, searches).filter(each => each !== word)].slice(0, 12))
  return word
}

/** Whether the text contains every word of the search term, ignoring case. */
export const matches = (text: string, word: string) =>
  word.toLowerCase().split(/\s+/).every(part => text.toLowerCase().includes(part))
