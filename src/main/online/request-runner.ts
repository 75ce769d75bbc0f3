import { onlineActivity } from '@main/services/online-activity'
import type { OnlineErrorCode } from '@shared/online/online-status'

/** An error code, or undefined for success. */
export type Outcome = OnlineErrorCode | undefined

/** Runs one account request at a time: a newer one aborts the older, which then returns "cancelled". */
export function createRequestRunner() {
  let current: AbortController | null = null

  return {
    abort: () => current?.abort(),

    async run(
      request: (signal: AbortSignal) => Promise<Outcome>,
      failure: OnlineErrorCode = 'unavailable',
    ): Promise<Outcome> {
      current?.abort()
      const controller = new AbortController()
      current = controller
      try {
        return await onlineActivity.track('account', () => request(controller.signal))
      } catch {
        // Not logged: the error may quote an answer that holds the token.
        return controller.signal.aborted ? 'cancelled' : failure
      } finally {
        if (current === controller) current = null
      }
    },
  }
}
