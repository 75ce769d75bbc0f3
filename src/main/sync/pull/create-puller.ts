import { isDiskFull } from '@main/storage/disk-full'
import { debugLogger } from '@main/utils/logger'
import type { SyncVersionChoice } from '@shared/sync/sync-status'
import type { PreparedSnapshot } from '../install/prepare-snapshot'
import type { ChoiceStatus, SeenDivergence } from './choose-version'
import { createInstallQueue } from './install-queue'
import type { InstallResult } from './install-snapshot'
import { keepsPreviousResult, type PullOutcome } from './pull-outcome'
import type { PullRequest } from './pull-pass'
import { createPullStatus, type PullStatusOptions } from './pull-status'
import { createPullTriggers, type PullTriggerOptions } from './pull-triggers'

export type PullerOptions = PullStatusOptions &
  Pick<PullTriggerOptions, 'watch'> & {
    readonly pull: (request: PullRequest) => Promise<PullOutcome>
    readonly adopt: (prepared: PreparedSnapshot) => Promise<InstallResult>
    readonly chooseVersion: (
      choice: SyncVersionChoice,
      seen: SeenDivergence,
    ) => Promise<ChoiceStatus>
    readonly readChangeCount: () => number | undefined
    readonly onInstalled: () => void
    /** The workspace may differ from the tip now, or the folder lacks something of it. */
    readonly publishSoon: () => void
  }

const logFailure = (message: string) => (error: unknown) => {
  debugLogger.backup('error', message, error)
  return { status: isDiskFull(error) ? 'disk-full' : 'failed' } as const
}

const PULLED_AGAIN_AFTER: ReadonlySet<PullOutcome['status']> = new Set([
  ...(['changed-here', 'replaced', 'installed', 'adopted-reference'] as const),
])

/** Decides when to pull, and what becomes of the copy that it finds. */
export function createSyncPuller(options: PullerOptions) {
  const status = createPullStatus(options)
  const queue = createInstallQueue()
  let held: { prepared: PreparedSnapshot; changeCount: number | undefined } | null = null
  let divergence: SeenDivergence | null = null
  let queuedPull: Promise<void> | null = null
  let isStopped = false
  // Once a page is open it may hold text, so it alone decides when the database is replaced.
  let isLaunching = false

  const triggers = createPullTriggers({
    ...options,
    onFolderChange: requestPull,
    onPresenceChange: status.refreshDevices,
    // What waits changes only with a new snapshot, which the watch and window focus report.
    onPoll: () => status.get().waiting || requestPull(),
    onTick: () => {
      dropOutdatedCopy()
      // The writer may have merged or deleted a conflict's branch.
      if (status.get().conflicts.length > 0) status.refreshConflicts()
    },
  })

  /** Requests share a pull that has not started; a running one may have read the folder too early. */
  async function requestPull(): Promise<void> {
    if (isStopped || !options.isEnabled()) return
    queuedPull ??= queue.enqueue(runPull)
    await queuedPull
  }

  async function runPull(): Promise<void> {
    queuedPull = null
    if (isStopped) return
    const canInstall = () => {
      if (isLaunching && !isStopped) queue.beginInstall()
      return queue.isInstalling()
    }
    const outcome = await options
      .pull({ canInstall, prepared: held?.prepared ?? null })
      .catch(logFailure('Sync pull failed'))
    if (options.isEnabled()) settle(outcome)
  }

  function settle(outcome: PullOutcome): void {
    if (!keepsPreviousResult(outcome)) {
      const changeCount = options.readChangeCount()
      held = outcome.status === 'ready' ? { prepared: outcome.prepared, changeCount } : null
      divergence = outcome.status === 'diverged' ? outcome : null
    }
    status.settle(outcome)
    if (outcome.status === 'installed' || outcome.isTipIncomplete) options.publishSoon()
    if (outcome.status === 'installed') {
      // It may have joined another workspace, whose folder is another one.
      triggers.watchAnew()
      status.refreshConflicts()
      options.onInstalled()
    }
    // After an install, a third computer may still have news.
    if (PULLED_AGAIN_AFTER.has(outcome.status)) requestPull()
  }

  function dropHeldCopy(): void {
    if (!held) return
    held = null
    status.update({ waiting: null })
  }

  /**
   * A merge compares the databases anew before it writes, so it stays ready while the writer types on.
   * Preparing it again after every save would read the whole workspace each time.
   */
  function dropOutdatedCopy(): void {
    const changeCount = options.readChangeCount()
    if (!held || held.prepared.mergeBase || queue.isInstalling()) return
    if (changeCount === undefined || changeCount === held.changeCount) return
    dropHeldCopy()
    requestPull()
  }

  async function adoptHeldCopy() {
    if (!held || isStopped) return 'nothing-ready'
    queue.beginInstall()
    const { prepared } = held
    status.update({ adopting: true })
    const result = await options
      .adopt(prepared)
      .catch(logFailure('Adopting a sync snapshot failed'))
    settle(result)
    return result.status
  }

  async function settleDivergence(choice: SyncVersionChoice, seenSnapshotId?: string) {
    if (!divergence || isStopped) return 'nothing-diverged'
    // A pull may have reported a newer snapshot while the dialog showed the old one.
    if (seenSnapshotId && seenSnapshotId !== divergence.snapshot.id) return 'replaced'
    if (choice === 'other-computer') queue.beginInstall()
    const seen = divergence
    status.update({ adopting: queue.isInstalling() })
    const result = await options
      .chooseVersion(choice, seen)
      .catch(error => logFailure('Choosing a sync version failed')(error).status)
    return settleChoice(result)
  }

  function settleChoice(result: ChoiceStatus | 'disk-full' | 'failed') {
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
        status.update({ adopting: false })
        if (result === 'replaced' || result === 'changed-here') requestPull()
        return result
      default:
        settle({ status: result })
        return 'failed'
    }
  }

  /** Waits for the queued work for a limited time, but always for an install that has begun. */
  async function waitForWork(boundMs: number): Promise<void> {
    await queue.waitForWork(boundMs)
    isLaunching = false
    await queue.waitForInstall()
  }

  return {
    getStatus: status.get,
    pullSoon: requestPull,
    refreshDevices: status.refreshDevices,
    refreshConflicts: status.refreshConflicts,
    markRestoreSeen(): void {
      const { installedRestore } = status.get()
      if (installedRestore)
        status.update({ installedRestore: { ...installedRestore, isSeen: true } })
    },
    adoptPrepared: () => queue.enqueue(adoptHeldCopy),
    chooseVersion: (choice: SyncVersionChoice, seenSnapshotId?: string) =>
      queue.enqueue(() => settleDivergence(choice, seenSnapshotId)),
    settleBeforeQuit: waitForWork,

    /** What is verified within the bound installs before the workspace shows. */
    pullOnLaunch(boundMs: number): Promise<void> {
      isLaunching = true
      // what is loaded now is newer than that restore
      status.recallUnseenRestore()
      requestPull()
      return waitForWork(boundMs)
    },
    start(): void {
      isStopped = false
      triggers.start()
      status.recallUnseenRestore()
      status.refreshConflicts()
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
      status.update({
        adopting: false,
        installedRestore: null,
        waiting: null,
        problem: null,
        workspaces: [],
      })
    },
  }
}
