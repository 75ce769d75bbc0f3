/*
 * Surrounds an operation with log entries that carry the same action name and details. A failure
 * is logged and then thrown on, so the caller still has to handle it.
 */
import { debugLogger } from '@main/utils/logger'
import { messageOf } from '@shared/utils/message-of'

type Details = Readonly<Record<string, unknown>>

/** Runs an operation on a project and leaves its start, its end or its failure in the log. */
export async function logProjectAction<Result>(
  action: string,
  details: Details,
  work: () => Result | Promise<Result>,
): Promise<Result> {
  debugLogger.database('debug', `Project action started: ${action}`, details)
  try {
    // Awaiting inside the try lets a rejected promise reach the catch as well; returning it
    // directly would skip both entries.
    const result = await work()
    debugLogger.database('debug', `Project action completed: ${action}`, details)
    return result
  } catch (error) {
    logProjectActionFailure(action, details, error)
    throw error
  }
}

export function logProjectActionFailure(action: string, details: Details, error: unknown): void {
  const message = messageOf(error)
  // The mismatch flag is judged from the message's wording alone.
  debugLogger.database('error', `Project action failed: ${action}`, {
    ...details,
    error,
    probableSchemaMismatch: /no such (column|table)|SQLITE_ERROR/i.test(message),
  })
}
