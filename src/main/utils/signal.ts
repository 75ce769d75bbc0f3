/** Tells all listeners at once. They are called in the notifier's own transaction, if it is in one. */
export function createSignal<Value = void>() {
  const listeners = new Set<(value: Value) => void>()
  return {
    subscribe(listener: (value: Value) => void): () => void {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    notify(value: Value): void {
      for (const listener of listeners) listener(value)
    },
  }
}
