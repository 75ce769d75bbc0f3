import type { RequestRegistry } from '@desktop-shell'
import { handleStorageError } from '@main/db/database'

/** Gives reads what `inTransaction` gives writes: a readable error, and a fresh connection after it. */
export const withStorageErrorsHandled = (registry: RequestRegistry): RequestRegistry => ({
  handle: (channel, listener) =>
    registry.handle(channel, async (...request) => {
      try {
        return await listener(...request)
      } catch (error) {
        throw handleStorageError(error)
      }
    }),
})
