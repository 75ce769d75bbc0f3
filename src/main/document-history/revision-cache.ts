import { type BlockPositions, blockPositions, type SplitDocument } from './split-document'

type Entry = {
  readonly contentHash: string
  readonly document: SplitDocument
  positions?: BlockPositions
}

const CAPACITY = 8

/**
 * The documents last read or written, least recently used first. Every use names the hash that the
 * database holds, so that a replaced database or an undone save never meets an old entry.
 */
const entries = new Map<number, Entry>()

export function cachedRevision(revisionId: number, contentHash: string): SplitDocument | null {
  const entry = entryFor(revisionId, contentHash)
  if (!entry) return null
  entries.delete(revisionId)
  entries.set(revisionId, entry)
  return entry.document
}

export function cachedPositions(revisionId: number, contentHash: string): BlockPositions | null {
  const entry = entryFor(revisionId, contentHash)
  if (!entry) return null
  entry.positions ??= blockPositions(entry.document)
  return entry.positions
}

export function cacheRevision(
  revisionId: number,
  contentHash: string,
  document: SplitDocument,
): void {
  entries.delete(revisionId)
  entries.set(revisionId, { contentHash, document })
  for (const oldest of entries.keys()) {
    if (entries.size <= CAPACITY) return
    entries.delete(oldest)
  }
}

function entryFor(revisionId: number, contentHash: string): Entry | null {
  const entry = entries.get(revisionId)
  return entry?.contentHash === contentHash ? entry : null
}
