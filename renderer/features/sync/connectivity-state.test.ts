/*
 * Checks which state a sync status leads to and which action that state offers. The rows patch an
 * otherwise quiet status, so what they name is what causes the result.
 */
import type { PullStatus, SyncStatus, WaitingSnapshot } from '@shared/sync/sync-status'
import { expect, it } from 'vitest'
import { connectivityAction, syncStateFromStatus } from './connectivity-state'

/**
 * The patch is spread last, so its fields replace the quiet defaults.
 */
const statusWith = (pull: Partial<PullStatus>): SyncStatus => ({
  enabled: true,
  device: 'Attic',
  hasSynced: true,
  workspaceCopy: null,
  publish: { publishing: false, changesWaiting: false, lastPublishedAt: null, problem: null },
  pull: {
    adopting: false,
    lastAdoptedAt: null,
    installedRestore: null,
    waiting: null,
    problem: null,
    ignored: [],
    workspaces: [],
    devices: [],
    otherWorkspaces: [],
    conflicts: [],
    ...pull,
  },
})

const waiting = (reason: WaitingSnapshot['reason']) => ({
  reason,
  snapshotId: 'one',
  device: 'Boat',
  createdAt: 0,
  restoredFrom: null,
  summary: null,
  chosen: null,
})

const shown = { isPublishing: false, hasUnseenRestore: false }

// The third row shows that adopting outranks a waiting version and withdraws its "load". Of the
// attention rows, the diverged one alone offers a choice.
it.each<[Partial<PullStatus>, string | null, string | null]>([
  [{}, null, null],
  [{ waiting: waiting('ready') }, 'sync-ready', 'load'],
  [{ waiting: waiting('ready'), adopting: true }, 'syncing', null],
  [{ waiting: waiting('diverged'), problem: 'media-missing' }, 'sync-attention', 'choose'],
  [{ waiting: waiting('needs-update') }, 'sync-attention', null],
  [{ problem: 'no-folder' }, 'sync-attention', null],
  [{ problem: 'folder-unavailable' }, 'sync-unavailable', null],
])('shows %j as %s and offers %s', (pull, state, action) => {
  const status = statusWith(pull)
  const found = syncStateFromStatus(status, shown)
  // A null state becomes "idle" because connectivityAction takes no null.
  expect([found, connectivityAction(found ?? 'idle', status)]).toEqual([state, action])
  expect(syncStateFromStatus({ ...status, enabled: false }, shown)).toBeNull()
})
