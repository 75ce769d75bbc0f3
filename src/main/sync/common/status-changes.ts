const listeners = new Set<() => void>()

/** Signals that some part of the sync status changed; listeners read what they need. */
export const syncStatusChanges = {
  subscribe(listener: () => void): () => void {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  },
  notify(): void {
    for (const listener of listeners) listener()
  },
}
