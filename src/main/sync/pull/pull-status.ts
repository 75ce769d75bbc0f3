import { isDeepStrictEqual } from 'node:util'
import { debugLogger } from '@main/utils/logger'
import type { PullStatus, SyncConflict, SyncDevice } from '@shared/sync/sync-status'
import { INITIAL_PULL_STATUS, type PullOutcome, toPullStatus } from './pull-outcome'

export type PullStatusOptions = {
  readonly isEnabled: () => boolean
  readonly refreshDevices: () => Promise<readonly SyncDevice[] | null>
  /** None while the database is closed. */
  readonly readConflicts: () => readonly SyncConflict[] | undefined
  readonly onStatus: () => void
}

/** What the writer sees of pulling: what waits, the other computers, and conflicts to merge. */
export function createPullStatus(options: PullStatusOptions) {
  let status = INITIAL_PULL_STATUS

  function update(change: Partial<PullStatus>): void {
    status = { ...status, ...change }
    options.onStatus()
  }

  return {
    get: () => status,
    update,
    settle: (outcome: PullOutcome) => update(toPullStatus(status, outcome, Date.now())),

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
