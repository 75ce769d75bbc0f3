/*
 * Names the ends a pull can come to and folds each into the status shown to the writer.
 * `PullResult` is a union told apart by `status`, and a pass adds the lists it gathered to make a
 * `PullOutcome`. `toPullStatus` builds the next `PullStatus` from the previous one and the
 * outcome, changing neither, so the caller holds the state and supplies the clock.
 */
import type {
  ChosenVersion,
  DivergenceSummary,
  PullProblem,
  PullStatus,
  SyncDevice,
  WaitingSnapshot,
  WorkspaceToJoin,
} from '@shared/sync/sync-status'
import type { SnapshotManifest } from '../format/manifest'
import type { FailedPreparation, PreparedSnapshot } from '../install/prepare-snapshot'
import type { ClosedSyncFolder } from '../state/sync-folder'
import type { InstallResult } from './install-snapshot'

export type PullResult =
  | ClosedSyncFolder
  | FailedPreparation
  | InstallResult
  | { readonly status: 'none' | 'media-missing' | 'adopted-reference' | 'disk-full' | 'failed' }
  | { readonly status: 'choose-workspace'; readonly workspaces: readonly WorkspaceToJoin[] }
  | { readonly status: 'needs-update'; readonly snapshot: SnapshotManifest }
  /** Verified, and waiting until the page can let it in. */
  | {
      readonly status: 'ready'
      readonly prepared: PreparedSnapshot
      /**
       * Left out, the pass looks for a chosen version itself; `null` says that there is none, as a
       * destructuring default replaces only `undefined`.
       */
      readonly chosen?: ChosenVersion | null
    }
  | {
      readonly status: 'diverged'
      readonly snapshot: SnapshotManifest
      readonly summary: DivergenceSummary
    }

/**
 * A missing list keeps the one shown before, while an empty one clears it.
 */
export type PullOutcome = PullResult & {
  readonly ignored?: readonly string[]
  readonly devices?: readonly SyncDevice[]
  readonly otherWorkspaces?: readonly WorkspaceToJoin[]
  /** The folder has lost this computer's snapshot, or a blob that its tip lists. */
  readonly isTipIncomplete?: boolean
}

export const INITIAL_PULL_STATUS: PullStatus = {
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
}

/** A version that waits to be loaded lies on this computer already, whatever became of the sync folder. */
export const keepsPreviousResult = ({ status }: PullOutcome) =>
  status === 'arriving' || status === 'no-folder' || status === 'folder-unavailable'

/**
 * A status without an entry clears the problem, so `arriving` after `failed` leaves `null`.
 */
const PROBLEMS: Partial<Record<PullOutcome['status'], PullProblem>> = {
  'no-folder': 'no-folder',
  'folder-unavailable': 'folder-unavailable',
  invalid: 'snapshot-invalid',
  'media-missing': 'media-missing',
  'disk-full': 'no-room-to-load',
  failed: 'pull-failed',
}

export function toPullStatus(previous: PullStatus, outcome: PullOutcome, now: number): PullStatus {
  const isKept = keepsPreviousResult(outcome)
  const hasFailed = outcome.status === 'failed' || outcome.status === 'disk-full'
  // `none` after `choose-workspace` empties the offer, but `disk-full` leaves it standing, though
  // it drops what was waiting.
  const offered = outcome.status === 'choose-workspace' ? outcome.workspaces : []
  return {
    ...previous,
    adopting: false,
    ignored: outcome.ignored ?? previous.ignored,
    devices: outcome.devices ?? previous.devices,
    otherWorkspaces: outcome.otherWorkspaces ?? previous.otherWorkspaces,
    workspaces: isKept || hasFailed ? previous.workspaces : offered,
    waiting: isKept ? previous.waiting : findWaiting(outcome),
    problem: PROBLEMS[outcome.status] ?? null,
    ...(outcome.status === 'installed' && {
      lastAdoptedAt: now,
      installedRestore: outcome.restore ?? findUnseenRestore(previous),
    }),
  }
}

/**
 * Runs when an install brings no restore of its own: a notice not yet seen survives, marked as
 * overtaken, and a seen one goes.
 */
const findUnseenRestore = ({ installedRestore }: PullStatus) =>
  installedRestore && !installedRestore.isSeen ? { ...installedRestore, hasNewer: true } : null

function findWaiting(outcome: PullOutcome): WaitingSnapshot | null {
  const { status: reason } = outcome
  // Narrows the union to the three results that carry a manifest; `ready` holds it inside
  // `prepared`, the others as `snapshot`.
  if (reason !== 'ready' && reason !== 'diverged' && reason !== 'needs-update') return null
  const {
    id: snapshotId,
    device,
    createdAt,
    restoredFrom,
  } = 'prepared' in outcome ? outcome.prepared.manifest : outcome.snapshot
  return {
    ...{ reason, snapshotId, device, createdAt, restoredFrom: restoredFrom ?? null },
    summary: 'summary' in outcome ? outcome.summary : null,
    chosen: ('chosen' in outcome && outcome.chosen) || null,
  }
}
