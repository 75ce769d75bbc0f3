import { createHash } from 'node:crypto'

/** SHA-256 as lower-case hex, of the UTF-8 bytes when given text. */
export function hashString(content: string | Uint8Array): string {
  return createHash('sha256').update(content).digest('hex')
}
