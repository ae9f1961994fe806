/** A typed event emitter, for modules that shouldn't import each other. */
export function createEmitter<Events extends Record<string, unknown>>() {
  type Listener<K extends keyof Events> = (event: Events[K]) => void
  const listeners = new Map<keyof Events, Set<Listener<never>>>()

  return {
    /** Returns a function that removes the listener. */
    on<K extends keyof Events>(name: K, listener: Listener<K>): () => void {
      const known = listeners.get(name) ?? new Set()
      listeners.set(name, known.add(listener as Listener<never>))
      return () => known.delete(listener as Listener<never>)
    },
    emit<K extends keyof Events>(name: K, ...[event]: Events[K] extends void ? [] : [Events[K]]) {
      for (const listener of [...(listeners.get(name) ?? [])]) (listener as Listener<K>)(event as Events[K])
    },
  }
}
