import type { OwnChange } from '@shared/bridge/page-events'
import { createSignal } from './signal'

/** What the main process changes by itself. The open page hears of it, and reads it again. */
export const ownChanges = createSignal<OwnChange>()
