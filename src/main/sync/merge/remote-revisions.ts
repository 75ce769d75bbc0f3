/*
 * Rebuilds the text of document revisions stored in another database, either as full checkpoints
 * or as deltas against a parent. The reader remembers the last revision it rebuilt, so reading a
 * chain in order applies one delta per step instead of going back to the checkpoint. Failures
 * while rebuilding surface as one error type that callers can tell apart.
 */
import type { SqliteConnection } from '@main/db/open-database'
import type { RevisionOrigin } from '@main/document-history/append-revision'
import {
  applyDeltaToSplit,
  decodeCheckpoint,
  type EncodedRevision,
  verifiedContent,
} from '@main/document-history/revision-encoding'
import {
  joinDocument,
  type SplitDocument,
  splitDocument,
} from '@main/document-history/split-document'
import { messageOf } from '@shared/utils/message-of'

export type RemoteRevision = EncodedRevision & {
  readonly id: number
  readonly uuid: string
  readonly parent_id: number | null
  readonly merge_parent_uuid: string | null
  /** In seconds. */
  readonly created_at: number
  readonly title: string
  readonly word_count: number
  readonly milestone: number
  readonly origin: RevisionOrigin
  readonly content_hash: string
}

/** Trying again would fail again; the writer has to choose a whole version. */
export class UnreadableRevisionError extends Error {
  constructor(cause: unknown) {
    super(`A revision could not be read: ${messageOf(cause)}`, { cause })
  }
}

/**
 * Catches only what is thrown synchronously; a promise returned by the callback would reject
 * outside this try.
 */
export function readOrGiveUpMerge<Result>(read: () => Result): Result {
  try {
    return read()
  } catch (error) {
    throw new UnreadableRevisionError(error)
  }
}

/**
 * Bounds the walk through parent ids, which would otherwise never end if they formed a loop.
 */
const MAX_RECONSTRUCTION_DEPTH = 10_000

/** Reads one document's revisions from another database, apart from the live revision cache. */
export function createRemoteRevisionReader(remote: SqliteConnection) {
  // The left join keeps revisions without a merge parent, giving them a null uuid.
  const select = remote.prepare<[number], RemoteRevision>(`
    SELECT revision.*, other.uuid AS merge_parent_uuid FROM document_revisions AS revision
    LEFT JOIN document_revisions AS other ON other.id = revision.merge_parent_id
    WHERE revision.id = ?`)
  /** Revisions are read oldest first, so the last one is the next one's parent. */
  let last: { readonly id: number; readonly split: SplitDocument | null } | undefined

  const find = (id: number | null) => (id === null ? undefined : select.get(id))

  // Walks back to a checkpoint or the remembered revision, then applies the deltas oldest first.
  // With checkpoint 1 and deltas 2 and 3, reading 3 collects [3, 2] and applies 2, then 3; if 2
  // was read last, only 3 is applied.
  function splitOf(wanted: RemoteRevision): SplitDocument {
    const deltas: RemoteRevision[] = []
    let revision = wanted
    while (revision.encoding === 'delta' && revision.id !== last?.id) {
      if (deltas.push(revision) >= MAX_RECONSTRUCTION_DEPTH) {
        throw new Error('Remote document revision chain is too long')
      }
      const parent = find(revision.parent_id)
      if (!parent) throw new Error(`Remote document revision not found (ID ${revision.parent_id})`)
      revision = parent
    }
    const base = revision.id === last?.id ? last.split : splitDocument(decodeCheckpoint(revision))
    if (!base) throw new Error('Remote document revision delta has no blocks')
    return deltas.reduceRight((parent, delta) => applyDeltaToSplit(parent, delta), base)
  }

  // Both branches replace the remembered revision, which the next read may build on. If the chain
  // cannot be resolved, the earlier one stays.
  function reconstruct(revision: RemoteRevision): string {
    if (revision.encoding !== 'delta') {
      const text = decodeCheckpoint(revision)
      last = { id: revision.id, split: splitDocument(text) }
      return text
    }
    const split = splitOf(revision)
    last = { id: revision.id, split }
    return verifiedContent(joinDocument(split), revision.content_hash)
  }

  // Database errors from a direct find reach the caller unwrapped, unlike those raised inside
  // readText.
  return {
    find,
    readText: (revision: RemoteRevision) => readOrGiveUpMerge(() => reconstruct(revision)),
  }
}
