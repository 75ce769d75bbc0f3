import { needsAnswer, syncProblem } from '@pages/foundation/data/sync/sync-status'
import type { SyncStatus } from '@shared/sync/sync-status'

export type SyncState =
  'sync-attention' | 'sync-ready' | 'sync-restored' | 'syncing' | 'sync-unavailable'

export type ConnectivityState = SyncState | 'offline' | 'online' | 'idle'

type Shown = {
  /** A short publish is not worth showing. */
  readonly isPublishing: boolean
  readonly hasUnseenRestore: boolean
}

/** What the writer has to decide comes first, then what is under way. Null when there is nothing to say. */
export function syncStateFromStatus(
  status: SyncStatus | undefined,
  shown: Shown,
): SyncState | null {
  if (!status?.enabled) return null
  const { waiting, adopting } = status.pull
  if (adopting) return 'syncing'
  if (needsAnswer(status)) return 'sync-attention'
  if (waiting) return 'sync-ready'
  const problem = syncProblem(status)
  if (problem) return problem === 'no-folder' ? 'sync-attention' : 'sync-unavailable'
  if (shown.hasUnseenRestore) return 'sync-restored'
  return shown.isPublishing ? 'syncing' : null
}

export function connectivityAction(state: ConnectivityState, status: SyncStatus | undefined) {
  if (state === 'sync-ready') return 'load'
  return state === 'sync-attention' && status?.pull.waiting?.reason === 'diverged' ? 'choose' : null
}
