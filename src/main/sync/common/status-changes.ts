import { createSignal } from '@main/utils/signal'

/** Signals that some part of the sync status changed; listeners read what they need. */
export const syncStatusChanges = createSignal()
