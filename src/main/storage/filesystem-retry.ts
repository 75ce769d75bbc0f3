/*
 * Repeats a file operation while it fails with a code that tends to pass, pausing longer each
 * time. The operation may run up to seven times, so it must bear being started afresh.
 */
import { setTimeout as sleep } from 'node:timers/promises'

/** Cloud clients and virus scanners hold files for a moment; then the same call goes through. */
const TRANSIENT_FILESYSTEM_ERROR_CODES = new Set(['EACCES', 'EBUSY', 'ENOTEMPTY', 'EPERM'])

export const RETRY_DELAYS_MS = [100, 200, 400, 800, 1600, 2000] as const

export function isTransientFilesystemError(error: unknown): boolean {
  return (
    typeof error === 'object' &&
    error !== null &&
    'code' in error &&
    typeof error.code === 'string' &&
    TRANSIENT_FILESYSTEM_ERROR_CODES.has(error.code)
  )
}

export async function retryFilesystemOperation<T>(operation: () => T | Promise<T>): Promise<T> {
  for (const delay of RETRY_DELAYS_MS) {
    try {
      // Without the await, a rejected promise would leave the loop uncaught and never be retried.
      return await operation()
    } catch (error) {
      if (!isTransientFilesystemError(error)) throw error
      await sleep(delay)
    }
  }
  // The seventh try, after pauses of 5.1 seconds in all; its error reaches the caller whatever the
  // code.
  return operation()
}
