import { createSignal } from '@main/utils/signal'
import type { DocumentOwner } from '@shared/documents/document-owner'

/** Signals whose attributes changed, inside the transaction that changes them. */
export const attributeChanges = createSignal<DocumentOwner>()
