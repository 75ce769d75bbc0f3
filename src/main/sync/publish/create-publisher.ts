import { isDiskFull } from '@main/storage/disk-full'
import { debugLogger } from '@main/utils/logger'
import type { PublishProblem, PublishStatus } from '@shared/sync/sync-status'
import { SYNC_POLL_MS } from '../common/constants'
import { settleWithin } from '../common/settle-within'
import { createPublishDebt } from './publish-debt'
import type { PublishResult } from './publish-pass'

export type PublisherOptions = {
  readonly publish: () => Promise<PublishResult>
  /** None while the database is closed. */
  readonly readChangeCount: () => number | undefined
  readonly isEnabled: () => boolean
  /** Whether a backup was restored that the other computers have yet to hear of. */
  readonly hasUnpublishedRestore: () => boolean
  /** Returns a function that stops the watch, or null when none could start. */
  readonly watchMedia: (onChange: () => void, onLost: () => void) => (() => void) | null
  readonly onStatus: () => void
  readonly onPublished: () => Promise<void>
}

const PROBLEM_BY_CODE: readonly (readonly [RegExp, PublishProblem])[] = [
  [/^(?:EACCES|EPERM|EROFS)$/, 'permission-denied'],
  [/^(?:ENOENT|ENOTDIR|ENODEV|ENXIO|EIO|ETIMEDOUT)$/, 'folder-unavailable'],
]

function toSyncProblem(error: unknown): PublishProblem {
  if (isDiskFull(error)) return 'disk-full'
  const code = error instanceof Error && 'code' in error ? String(error.code) : ''
  return PROBLEM_BY_CODE.find(([codes]) => codes.test(code))?.[1] ?? 'publish-failed'
}

/** Decides when to publish. It polls SQLite's change count, so no request has to report its writes. */
export function createSyncPublisher(options: PublisherOptions) {
  let status: PublishStatus = {
    publishing: false,
    changesWaiting: false,
    lastPublishedAt: null,
    problem: null,
  }
  const debt = createPublishDebt()
  let changeCount: number | undefined
  let pass: Promise<void> | null = null
  let timer: NodeJS.Timeout | undefined
  let stopWatch: (() => void) | null = null
  let hasStarted = false

  function update(change: Partial<PublishStatus>): void {
    status = { ...status, ...change }
    options.onStatus()
  }

  function noteChange(): void {
    debt.addChange()
    if (!status.changesWaiting) update({ changesWaiting: true })
  }

  function observeChangeCount(): void {
    const previous = changeCount
    changeCount = options.readChangeCount() ?? previous
    if (previous !== undefined && changeCount !== previous) noteChange()
  }

  function poll(): void {
    if (!options.isEnabled()) return
    stopWatch ??= options.watchMedia(noteChange, () => {
      stopWatch = null
    })
    observeChangeCount()
    if (debt.isDue()) publishNow()
  }

  function publishNow(): Promise<void> {
    pass ??= runPass().finally(() => {
      pass = null
    })
    return pass
  }

  /** Changes wait until they are published, and until it is known which computers lack them. */
  async function runPass(): Promise<void> {
    debt.clear()
    update({ publishing: true })
    const outcome = await attemptPublish()
    const isPublished = outcome === 'published'
    if (isPublished) await options.onPublished()
    else if (outcome) debt.renew()
    update({
      publishing: false,
      changesWaiting: status.changesWaiting && debt.isOwed(),
      lastPublishedAt: isPublished ? Date.now() : status.lastPublishedAt,
      problem: isPublished ? null : outcome,
    })
  }

  /** Null when there was nothing to publish. */
  async function attemptPublish(): Promise<'published' | PublishProblem | null> {
    try {
      const { status: result } = await options.publish()
      debt.forgetFailures()
      const isNews =
        result === 'published' || result === 'no-folder' || result === 'folder-unavailable'
      return isNews ? result : null
    } catch (error) {
      debugLogger.backup('error', 'Sync publish failed', error)
      debt.delayRetry()
      return toSyncProblem(error)
    }
  }

  /** Publishes what is owed without waiting for a rest. */
  async function publishPending(): Promise<void> {
    if (!hasStarted || !options.isEnabled()) return
    await pass
    observeChangeCount()
    if (debt.isOwed()) await publishNow()
  }

  return {
    start(): void {
      hasStarted = true
      if (options.hasUnpublishedRestore()) noteChange()
      timer ??= setInterval(poll, SYNC_POLL_MS).unref()
      poll()
    },
    /** `publishPending` still works afterwards, for the last publish of a quit. */
    stop(): void {
      clearInterval(timer)
      timer = undefined
      stopWatch?.()
      stopWatch = null
    },
    getStatus: () => status,
    publishPending,
    /** Has the next poll publish. */
    publishSoon: debt.makeDue,
    /** A pass that runs out of time leaves only hidden files, which the next publish removes. */
    publishBeforeQuit: (limitMs: number) => settleWithin(publishPending(), limitMs, undefined),
  }
}
