import { SYNC_IDLE_PUBLISH_MS, SYNC_MAX_WAIT_PUBLISH_MS } from '../common/constants'

/** A pass that fails may have captured the whole database first, so retries slow down to this. */
const LONGEST_RETRY_MS = 160_000

const owedFrom = (moment: number) => ({ since: moment, changedAt: moment })

/** Changes not published yet, and when they are due. Waits go by the monotonic clock. */
export function createPublishDebt() {
  // What changed before this launch is unknown, so one publish is owed from the start.
  let owed: { since: number; changedAt: number } | null = owedFrom(performance.now())
  let failures = 0
  let retryAt = 0

  return {
    isOwed: () => owed !== null,
    /** Once changes have rested, or have waited long enough. */
    isDue(): boolean {
      const now = performance.now()
      if (!owed || now < retryAt) return false
      return (
        now - owed.changedAt >= SYNC_IDLE_PUBLISH_MS || now - owed.since >= SYNC_MAX_WAIT_PUBLISH_MS
      )
    },
    addChange(): void {
      const now = performance.now()
      owed = { since: owed?.since ?? now, changedAt: now }
    },
    clear(): void {
      owed = null
    },
    /** After a pass that published nothing of what was owed. */
    renew(): void {
      owed = owedFrom(performance.now())
    },
    makeDue(): void {
      owed = owedFrom(Number.NEGATIVE_INFINITY)
      retryAt = 0
    },
    forgetFailures(): void {
      failures = 0
      retryAt = 0
    },
    delayRetry(): void {
      retryAt = performance.now() + Math.min(SYNC_IDLE_PUBLISH_MS * 2 ** failures, LONGEST_RETRY_MS)
      failures += 1
    },
  }
}
