import type { GuestCall } from './server/call'

const asker = ({ session }: GuestCall) => session.user ?? session.sid

/** Recent searches by who has made them. Those of the mall, unless a service keeps its own. */
type Searches = Map<string, string[]>

export const recentWords = (call: GuestCall, searches: Searches = call.books.searches) => searches.get(asker(call)) ?? []

export const forgetWords = (call: GuestCall, searches: Searches = call.books.searches) => void searches.delete(asker(call))

/** What a list is searched for; who asks finds it among their recent searches. */
export function searchWord(call: GuestCall, field: string, searches: Searches = call.books.searches): string {
  const word = call.params.text(field, { or: '' })
  if (word) searches.set(asker(call), [word, ...recentWords(call, searches).filter(each => each !== word)].slice(0, 12))
  return word
}

/** Whether a text holds every part of what somebody looks for. */
export const matches = (text: string, word: string) =>
  word.toLowerCase().split(/\s+/).every(part => text.toLowerCase().includes(part))
