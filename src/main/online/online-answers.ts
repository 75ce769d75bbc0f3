/*
 * Checks what the service answers before the account uses it: the size first, then the JSON, then
 * the schema, with a throw on failure. Statuses without success become error codes.
 */
import { readLimited } from '@main/services/read-limited'
import type { OnlineErrorCode } from '@shared/online/online-status'
import { z } from 'zod'

/**
 * Sixteen times 1024, ample for these few short fields.
 */
const MAX_ANSWER_BYTES = 16_384

const hex64 = z.string().regex(/^[0-9a-f]{64}$/)

export const challengeSchema = z.object({ challengeId: hex64 })
export const connectionSchema = z.object({
  username: z.string().regex(/^[a-z0-9][a-z0-9-]{1,28}[a-z0-9]$/),
  expiresAt: z.iso.datetime({ offset: true }),
})
export const sessionSchema = connectionSchema.extend({ token: hex64 })

export async function parseOnlineJson<Answer>(
  response: Response,
  schema: z.ZodType<Answer>,
  signal: AbortSignal,
): Promise<Answer> {
  const body = await readLimited(response, MAX_ANSWER_BYTES, 'Response body is too large')
  // Reading can outlast a cancellation, whose late answer must not count.
  signal.throwIfAborted()
  return schema.parse(JSON.parse(body.toString('utf8')))
}

/** The code for a response that is no success. `meanings` has the statuses that this request knows. */
export function responseError(
  { status }: Response,
  meanings: Readonly<Record<number, OnlineErrorCode>>,
): OnlineErrorCode {
  // A request's own meanings go first, then 429.
  return meanings[status] ?? (status === 429 ? 'rate-limited' : 'unavailable')
}
