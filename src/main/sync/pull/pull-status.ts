import { isDeepStrictEqual } from 'node:util'
import { debugLogger } from '@main/utils/logger'
import type {
  InstalledRestore,
  PullStatus,
  SyncConflict,
  SyncDevice,
} from '@shared/sync/sync-status'
import { warnOnFailure } from '../common/warn-on-failure'
import { INITIAL_PULL_STATUS, type PullOutcome, toPullStatus } from './pull-outcome'

export type PullStatusOptions = {
  readonly isEnabled: () => boolean
  readonly refreshDevices: () => Promise<readonly SyncDevice[] | null>
  /** None while the database is closed. */
  readonly readConflicts: () => readonly SyncConflict[] | undefined
  /** Kept on disk: most restores are loaded at a start or while the writer is away. */
  readonly unseenRestore: {
    readonly get: () => InstalledRestore | undefined
    readonly set: (restore: InstalledRestore | null) => void
  }
  readonly onStatus: () => void
}

/** What the writer sees of pulling: what waits, the other computers, and conflicts to merge. */
export function createPullStatus(options: PullStatusOptions) {
  let status = INITIAL_PULL_STATUS

  function update(change: Partial<PullStatus>): void {
    const { installedRestore } = status
    status = { ...status, ...change }
    if (status.installedRestore !== installedRestore) keepUnseenRestore()
    options.onStatus()
  }

  function keepUnseenRestore(): void {
    const { installedRestore } = status
    const unseen = installedRestore?.isSeen ? null : installedRestore
    void warnOnFailure('Could not keep the notice of a loaded restore', () =>
      options.unseenRestore.set(unseen),
    )
  }

  return {
    get: () => status,
    update,
    settle: (outcome: PullOutcome) => update(toPullStatus(status, outcome, Date.now())),
    /** After a start: the program may have ended before the writer read of it. */
    recallUnseenRestore(): void {
      const installedRestore = options.unseenRestore.get()
      if (installedRestore) update({ installedRestore })
    },
    async refreshDevices(): Promise<void> {
      const devices = options.isEnabled() && (await options.refreshDevices())
      if (devices) update({ devices })
    },
    refreshConflicts(): void {
      try {
        const conflicts = options.readConflicts()
        if (conflicts && !isDeepStrictEqual(conflicts, status.conflicts)) update({ conflicts })
      } catch (error) {
        debugLogger.backup('warn', 'Could not read the sync conflicts', error)
      }
    },
  }
}
