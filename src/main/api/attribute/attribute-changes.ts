import type { DocumentOwner } from '@shared/documents/document-owner'

type Listener = (owner: DocumentOwner) => void

const listeners = new Set<Listener>()

/** Signals whose attributes changed, inside the transaction that changes them. */
export const attributeChanges = {
  subscribe: (listener: Listener) => void listeners.add(listener),
  notify(owner: DocumentOwner): void {
    for (const listener of listeners) listener(owner)
  },
}
