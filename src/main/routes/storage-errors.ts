import type { RequestRegistry } from '@desktop-shell'
import { handleStorageError } from '@main/db/database'
import { toReadableFileError } from '@main/storage/file-errors'
import { debugLogger } from '@main/utils/logger'

/**
 * Gives reads what `inTransaction` gives writes: a readable error, and a fresh connection after it. What
 * the system refuses to do with a file is put into words too; the log keeps the system's own.
 */
export const withStorageErrorsHandled = (registry: RequestRegistry): RequestRegistry => ({
  handle: (channel, listener) =>
    registry.handle(channel, async (...request) => {
      try {
        return await listener(...request)
      } catch (error) {
        const readable = toReadableFileError(error)
        if (readable !== error) debugLogger.file('error', `${channel} failed`, error)
        throw handleStorageError(readable)
      }
    }),
})
