import { storageKeys, type Lifetime, type StorageKey } from './storageKeys'

/*
 * In-memory values. On a phone these are all values, persisted in Preferences because the system may clear the web view's storage. In a
 * browser, only those that localStorage rejected (full or blocked).
 */
const held = new Map<string, string>()

type Preferences = typeof import('@capacitor/preferences').Preferences
let written = Promise.resolve()

/** Queues the writes, so that the last value of a key is the one that is persisted. */
function writeThrough(write: (store: Preferences) => Promise<void>) {
  written = written
    .then(async () => write((await import('@capacitor/preferences')).Preferences))
    .catch(error => console.error('The phone did not keep a value', error))
}

/** Loads the persisted values. `storage` can be used once this has resolved. */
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
  /** Returns a fresh copy of the value; null if it is missing or not valid JSON. */
  get<T>(key: StorageKey): T | null {
    try {
      return JSON.parse(held.get(key) ?? (__PHONE__ ? null : localStorage.getItem(key)) ?? 'null') as T | null
    } catch {
      return null
    }
  },

  set(key: StorageKey, value: unknown): void {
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

  remove(key: StorageKey): void {
    held.delete(key)
    if (__PHONE__) return writeThrough(store => store.remove({ key }))
    try {
      localStorage.removeItem(key)
    } catch {
      // localStorage is blocked, so there is nothing to remove.
    }
  },
}

/** Removes the values that last no longer. */
export const removeStored = (lifetime: Exclude<Lifetime, 'phone'>): void => storageKeys[lifetime].forEach(storage.remove)
