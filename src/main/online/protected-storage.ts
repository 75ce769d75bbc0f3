import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto'
import { readKeyringSecret, writeKeyringSecret } from './keyring'

const CIPHER = 'aes-256-gcm'
const NONCE_BYTES = 12
const TAG_BYTES = 16

/** Both return null on any failure. */
export type ProtectedStorage = {
  encrypt(text: string): Promise<string | null>
  decrypt(encrypted: string): Promise<string | null>
}

/** Encrypts under a random key in the system's keyring. The stored form is Base64 of nonce, tag and data. */
export const protectedStorage: ProtectedStorage = {
  async encrypt(text) {
    const key = (await readKey()) ?? (await createKey())
    if (!key) return null
    const nonce = randomBytes(NONCE_BYTES)
    const cipher = createCipheriv(CIPHER, key, nonce)
    const data = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()])
    return Buffer.concat([nonce, cipher.getAuthTag(), data]).toString('base64')
  },

  // Never creates a key: a locked keyring looks like an empty one.
  async decrypt(encrypted) {
    const key = await readKey()
    if (!key) return null
    const bytes = Buffer.from(encrypted, 'base64')
    try {
      const nonce = bytes.subarray(0, NONCE_BYTES)
      const decipher = createDecipheriv(CIPHER, key, nonce, { authTagLength: TAG_BYTES })
      decipher.setAuthTag(bytes.subarray(NONCE_BYTES, NONCE_BYTES + TAG_BYTES))
      const data = bytes.subarray(NONCE_BYTES + TAG_BYTES)
      return Buffer.concat([decipher.update(data), decipher.final()]).toString('utf8')
    } catch {
      return null
    }
  },
}

async function readKey(): Promise<Buffer | null> {
  const secret = await readKeyringSecret()
  return secret && /^[0-9a-f]{64}$/.test(secret) ? Buffer.from(secret, 'hex') : null
}

/** Only a key that can be read back counts. */
async function createKey(): Promise<Buffer | null> {
  await writeKeyringSecret(randomBytes(32).toString('hex'))
  return readKey()
}
