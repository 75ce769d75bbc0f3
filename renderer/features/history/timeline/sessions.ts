import type { Revision } from '@pages/foundation/data/history/document-history'

/** A longer pause between two saves starts a new writing session. */
export const HISTORY_SESSION_GAP_MS = 30 * 60_000

export type HistorySession = { readonly startIndex: number }

export function findSessions(revisions: readonly Pick<Revision, 'createdAt'>[]): HistorySession[] {
  const sessions: HistorySession[] = []
  let previous = Number.NEGATIVE_INFINITY
  for (const [startIndex, { createdAt }] of revisions.entries()) {
    if (createdAt - previous > HISTORY_SESSION_GAP_MS) sessions.push({ startIndex })
    previous = createdAt
  }
  return sessions
}

/** The nearest start of a session in that direction; after the last one, the newest save. */
export function sessionJump(
  sessions: readonly HistorySession[],
  index: number,
  count: number,
  direction: -1 | 1,
): number {
  return direction < 0
    ? (sessions.findLast(({ startIndex }) => startIndex < index)?.startIndex ?? 0)
    : (sessions.find(({ startIndex }) => startIndex > index)?.startIndex ?? count - 1)
}
