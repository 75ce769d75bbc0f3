import { getSetupStore } from '@main/storage/setup-record'
import type { OnlineConnection } from '@shared/online/online-status'
import type { ProtectedStorage } from './protected-storage'

const STORE_KEY = 'onlineConnection'

/** Keeps the connection and its token: encrypted on disk, or in memory when there is no keyring. */
export function createCredentialVault(storage: ProtectedStorage) {
  let inMemory: { connection: OnlineConnection; token: string } | null = null
  const stored = () => getSetupStore().get(STORE_KEY)

  function clear(): void {
    inMemory = null
    if (stored()) getSetupStore().delete(STORE_KEY)
  }

  return {
    clear,
    isSessionOnly: () => inMemory !== null,

    connection(): OnlineConnection | null {
      if (inMemory) return inMemory.connection
      const saved = stored()
      if (!saved) return null
      return { username: saved.username, expiresAt: saved.expiresAt, verifiedAt: saved.verifiedAt }
    },

    /** The token as it is at the call. Null when there is none, or it cannot be decrypted now. */
    async token(): Promise<string | null> {
      if (inMemory) return inMemory.token
      const saved = stored()
      return saved ? storage.decrypt(saved.encryptedToken) : null
    },

    /** Stores nothing when `signal` aborts while the keyring is being asked. */
    async save(connection: OnlineConnection, token: string, signal: AbortSignal): Promise<void> {
      const encryptedToken = await storage.encrypt(token)
      signal.throwIfAborted()
      clear()
      if (encryptedToken) getSetupStore().set(STORE_KEY, { ...connection, encryptedToken })
      else inMemory = { connection, token }
    },

    refresh(connection: OnlineConnection): void {
      const saved = stored()
      if (inMemory) inMemory = { ...inMemory, connection }
      else if (saved) getSetupStore().set(STORE_KEY, { ...saved, ...connection })
    },
  }
}
