/* On a phone every value, since the web view's own store is cleaned up now and then;
   in a browser only what localStorage wouldn't take (full, or forbidden). */
const held = new Map<string, string>()

type Preferences = typeof import('@capacitor/preferences').Preferences
let written = Promise.resolve()

/** One write after the other, so that the last value of a key is the one that stays. */
function writeThrough(write: (store: Preferences) => Promise<void>) {
  written = written
    .then(async () => write((await import('@capacitor/preferences')).Preferences))
    .catch(error => console.error('The phone did not keep a value', error))
}

/** Reads what the phone has kept. The store can be used once this has ended. */
export async function openStorage(): Promise<void> {
  if (!__PHONE__) return
  const { Preferences } = await import('@capacitor/preferences')
  const { keys } = await Preferences.keys()
  await Promise.all(keys.map(async key => {
    const { value } = await Preferences.get({ key })
    if (value !== null) held.set(key, value)
  }))
}

export const storage = {
  /** A value of its own for each reader; null when there is none or its text can't be read. */
  get<T>(key: string): T | null {
    try {
      return JSON.parse(held.get(key) ?? (__PHONE__ ? null : localStorage.getItem(key)) ?? 'null') as T | null
    } catch {
      return null
    }
  },

  set(key: string, value: unknown): void {
    const text = JSON.stringify(value) as string | undefined
    if (text === undefined) return storage.remove(key)
    if (__PHONE__) {
      held.set(key, text)
      writeThrough(store => store.set({ key, value: text }))
      return
    }
    try {
      localStorage.setItem(key, text)
      held.delete(key)
    } catch {
      held.set(key, text)
    }
  },

  /** Resolves when the phone has stored everything that was set so far. */
  written: () => written,

  remove(key: string): void {
    held.delete(key)
    if (__PHONE__) return writeThrough(store => store.remove({ key }))
    try {
      localStorage.removeItem(key)
    } catch {
      // A forbidden store holds nothing.
    }
  },
}
