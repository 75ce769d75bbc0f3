import { isDeepStrictEqual } from 'node:util'
import { debugLogger } from '@main/utils/logger'
import type {
  PullStatus,
  SyncConflict,
  SyncDevice,
  SyncVersionChoice,
} from '@shared/sync/sync-status'
import { settleWithin } from '../common/settle-within'
import type { SnapshotManifest } from '../format/manifest'
import type { PreparedSnapshot } from '../install/prepare-snapshot'
import type { ChoiceStatus } from './choose-version'
import type { InstallResult } from './install-snapshot'
import {
  INITIAL_PULL_STATUS,
  leavesAnswerStanding,
  type PullOutcome,
  toPullStatus,
} from './pull-outcome'
import type { PullRequest } from './pull-pass'
import { createPullTriggers, type PullTriggerOptions } from './pull-triggers'

export type PullerOptions = Pick<PullTriggerOptions, 'isEnabled' | 'watch'> & {
  readonly pull: (request: PullRequest) => Promise<PullOutcome>
  readonly adopt: (prepared: PreparedSnapshot) => Promise<InstallResult>
  readonly chooseVersion: (
    choice: SyncVersionChoice,
    snapshot: SnapshotManifest,
  ) => Promise<ChoiceStatus>
  readonly refreshDevices: () => Promise<readonly SyncDevice[] | null>
  /** None while the database is closed. */
  readonly readConflicts: () => readonly SyncConflict[] | undefined
  readonly readChangeCount: () => number | undefined
  readonly onStatus: () => void
  readonly onInstalled: () => void
  /** The workspace may differ from the tip now, or the folder lacks something of it. */
  readonly publishSoon: () => void
}

const FAILED = { status: 'failed' } as const

const logFailure = (message: string) => (error: unknown) => {
  debugLogger.backup('error', message, error)
  return FAILED
}

/** Decides when to pull, and keeps what the writer sees of it. Its work runs one item at a time. */
export function createSyncPuller(options: PullerOptions) {
  let status = INITIAL_PULL_STATUS
  let held: { prepared: PreparedSnapshot; changeCount: number | undefined } | null = null
  let divergence: SnapshotManifest | null = null
  let chain: Promise<unknown> = Promise.resolve()
  let queuedPull: Promise<void> | null = null
  let isStopped = false
  let installing: Promise<void> | null = null
  let endInstall = () => {}
  // Once a page is open it may hold text, so it alone decides when the database is replaced.
  let isLaunching = false

  const triggers = createPullTriggers({
    ...options,
    onFolderChange: requestPull,
    onPresenceChange: refreshDevices,
    // What waits changes only with a new snapshot, which the watch and window focus report.
    onPoll: () => status.waiting || requestPull(),
    onTick: () => {
      dropOutdatedCopy()
      // The writer may have merged or deleted a conflict's branch.
      if (status.conflicts.length > 0) refreshConflicts()
    },
  })

  function update(change: Partial<PullStatus>): void {
    status = { ...status, ...change }
    options.onStatus()
  }

  /** Lasts until the running work ends. */
  function beginInstall(): void {
    installing = new Promise(resolve => {
      endInstall = resolve
    })
  }

  function enqueue<Result>(work: () => Promise<Result>): Promise<Result> {
    const done = chain.then(work).finally(() => {
      endInstall()
      installing = null
    })
    chain = done.catch(() => {})
    return done
  }

  /** Requests share a pull that has not started; a running one may have read the folder too early. */
  async function requestPull(): Promise<void> {
    if (isStopped || !options.isEnabled()) return
    queuedPull ??= enqueue(runPull)
    await queuedPull
  }

  async function runPull(): Promise<void> {
    queuedPull = null
    if (isStopped) return
    const canInstall = () => {
      if (isLaunching && !isStopped) beginInstall()
      return installing !== null
    }
    const outcome = await options
      .pull({ canInstall, prepared: held?.prepared ?? null })
      .catch(logFailure('Sync pull failed'))
    if (options.isEnabled()) settle(outcome)
  }

  function settle(outcome: PullOutcome): void {
    if (!leavesAnswerStanding(outcome)) {
      const changeCount = options.readChangeCount()
      held = outcome.status === 'ready' ? { prepared: outcome.prepared, changeCount } : null
      divergence = outcome.status === 'diverged' ? outcome.snapshot : null
    }
    update(toPullStatus(status, outcome, Date.now()))
    if (outcome.status === 'installed' || outcome.republishMedia) options.publishSoon()
    if (outcome.status === 'installed') {
      // It may have joined another workspace, whose folder is another one.
      triggers.watchAnew()
      refreshConflicts()
      options.onInstalled()
    }
    // After an install, a third computer may still have news.
    if (['changed-here', 'replaced', 'installed'].includes(outcome.status)) requestPull()
  }

  function dropHeldCopy(): void {
    if (!held) return
    held = null
    update({ waiting: null })
  }

  /**
   * A merge compares the databases anew before it writes, so it stays ready while the writer types on.
   * Preparing it again after every save would read the whole workspace each time.
   */
  function dropOutdatedCopy(): void {
    const changeCount = options.readChangeCount()
    if (!held || held.prepared.mergeBase || installing) return
    if (changeCount === undefined || changeCount === held.changeCount) return
    dropHeldCopy()
    requestPull()
  }

  async function refreshDevices(): Promise<void> {
    const devices = options.isEnabled() && (await options.refreshDevices())
    if (devices) update({ devices })
  }

  function refreshConflicts(): void {
    try {
      const conflicts = options.readConflicts()
      if (conflicts && !isDeepStrictEqual(conflicts, status.conflicts)) update({ conflicts })
    } catch (error) {
      debugLogger.backup('warn', 'Could not read the sync conflicts', error)
    }
  }

  async function adoptHeldCopy() {
    if (!held || isStopped) return 'nothing-ready'
    beginInstall()
    const { prepared } = held
    update({ adopting: true })
    const result = await options
      .adopt(prepared)
      .catch(logFailure('Adopting a sync snapshot failed'))
    settle(result)
    return result.status
  }

  async function settleDivergence(choice: SyncVersionChoice, seenSnapshotId?: string) {
    if (!divergence || isStopped) return 'nothing-diverged'
    // A pull may have reported a newer snapshot while the dialog showed the old one.
    if (seenSnapshotId && seenSnapshotId !== divergence.id) return 'replaced'
    if (choice === 'other-computer') beginInstall()
    const snapshot = divergence
    update({ adopting: installing !== null })
    const result = await options
      .chooseVersion(choice, snapshot)
      .catch(error => logFailure('Choosing a sync version failed')(error).status)
    switch (result) {
      case 'kept':
        settle({ status: 'none' })
        options.publishSoon()
        requestPull()
        return result
      case 'installed':
        settle({ status: result })
        return result
      case 'replaced':
      case 'changed-here':
      case 'arriving':
      case 'needs-update':
        update({ adopting: false })
        if (result === 'replaced' || result === 'changed-here') requestPull()
        return result
      default:
        settle({ status: result })
        return 'failed'
    }
  }

  /** Waits for the work on the chain for a limited time, but always for an install that has begun. */
  async function waitForWork(boundMs: number): Promise<void> {
    await settleWithin(chain, boundMs, null)
    isLaunching = false
    await installing
  }

  return {
    getStatus: () => status,
    pullSoon: requestPull,
    refreshDevices,
    refreshConflicts,
    adoptPrepared: () => enqueue(adoptHeldCopy),
    chooseVersion: (choice: SyncVersionChoice, seenSnapshotId?: string) =>
      enqueue(() => settleDivergence(choice, seenSnapshotId)),
    settleBeforeQuit: waitForWork,

    /** What is verified within the bound installs before the workspace shows. */
    pullOnLaunch(boundMs: number): Promise<void> {
      isLaunching = true
      requestPull()
      return waitForWork(boundMs)
    },
    start(): void {
      isStopped = false
      triggers.start()
      refreshConflicts()
    },
    /** Nothing new starts, and a running pull installs nothing. */
    stop(): void {
      isStopped = true
      triggers.stop()
    },
    restart(): Promise<void> {
      dropHeldCopy()
      triggers.watchAnew()
      return requestPull()
    },
    /** After sync was turned off. */
    reset(): void {
      held = null
      divergence = null
      triggers.watchAnew()
      update({
        adopting: false,
        installedRestore: null,
        waiting: null,
        problem: null,
        workspaces: [],
      })
    },
  }
}
