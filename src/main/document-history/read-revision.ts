/*
 * Turns a revision's id back into its text or its parsed document. A revision is stored whole, as
 * a checkpoint, or as a delta against its parent; a delta is read by walking up the parents to a
 * cached document or a checkpoint and applying the deltas from there. Rows are first read without
 * their payloads, which are fetched when one has to be decoded. Rebuilt documents go into the
 * shared revision cache after their hash has matched.
 */
import type { DatabaseReader } from '@main/db/database'
import { deserializeDocument } from '@shared/content/repair-document'
import { isLooseNode, type RichContentNode } from '@shared/content/rich-content'
import { normalizeTitleDocument } from '@shared/content/title'
import { documentRevisionsTable } from '@shared/db/schemas/document-history'
import { eq } from 'drizzle-orm'
import { cachedRevision, cacheRevision } from './revision-cache'
import { applyDeltaToSplit, decodeCheckpoint, verifiedContent } from './revision-encoding'
import { joinDocument, type SplitDocument, splitDocument } from './split-document'

/**
 * Follows the columns that `findRevision` selects, so a column added there appears here too.
 */
type Revision = NonNullable<ReturnType<typeof findRevision>>

/** No chain that this program writes comes near; one that loops does. */
const LONGEST_CHAIN = 10_000

/** A revision's text, rebuilt through the deltas below it and checked against its hash. */
export function readRevision(
  database: DatabaseReader,
  revisionId: number,
): { title: string; content: string } {
  const revision = findRevision(database, revisionId)
  if (!revision) throw new Error(`Document revision not found (ID ${revisionId})`)
  if (revision.schema_version !== 1) throw new Error('Unsupported document revision schema')
  return { title: revision.title, content: readText(database, revision) }
}

/** A text that can't be read fails: shown as an empty document, it would be restored as one. */
export function readRevisionDocument(
  database: DatabaseReader,
  revisionId: number,
): RichContentNode {
  const { title, content } = readRevision(database, revisionId)
  const document = deserializeDocument(content)
  // Null passes this check, because a missing description is recorded as the text `null`; it ends
  // up as a title heading and an empty paragraph. Other values that aren't a document are refused.
  if (document !== null && !isDocument(document)) {
    throw new Error(`Revision ${revisionId} content could not be read`)
  }
  // A text with its own heading keeps it; any other gets one from the title recorded with this
  // revision.
  if (document?.content?.[0]?.type === 'entityHeading') return document
  return normalizeTitleDocument(document, title)
}

function readText(database: DatabaseReader, revision: Revision): string {
  // An entry is found only under the same content hash, so a hit needs no second check.
  const cached = cachedRevision(revision.id, revision.content_hash)
  if (cached) return joinDocument(cached)
  if (revision.encoding === 'checkpoint') return readCheckpoint(database, revision).text

  const { base, deltas } = findBase(database, revision)
  // `deltas` runs from the wanted revision back to the oldest, so it is applied from the right.
  // With checkpoint 3 and deltas [5, 4], 4 is applied to 3 and then 5 to the result.
  const document = deltas.reduceRight(
    (parent, delta) => applyDeltaToSplit(parent, withPayload(database, delta)),
    base,
  )
  // The steps between aren't verified, so an error in one of them shows only here. Caching comes
  // afterwards, because later reads trust the entry.
  const text = verifiedContent(joinDocument(document), revision.content_hash)
  cacheRevision(revision.id, revision.content_hash, document)
  return text
}

/** The nearest ancestor that is known in full, and the deltas from the wanted revision down to it. */
function findBase(
  database: DatabaseReader,
  wanted: Revision,
): { base: SplitDocument; deltas: Revision[] } {
  const deltas = [wanted]
  let parentId = wanted.parent_id
  while (deltas.length < LONGEST_CHAIN) {
    // A delta means nothing without its parent, so a null parent id and a missing row both end the
    // read.
    const parent = parentId === null ? undefined : findRevision(database, parentId)
    if (!parent) throw new Error('Document revision delta has no parent')
    const cached = cachedRevision(parent.id, parent.content_hash)
    if (cached) return { base: cached, deltas }
    if (parent.encoding === 'checkpoint') {
      const { document } = readCheckpoint(database, parent)
      // A checkpoint whose text can't be cut into blocks, such as `null`, can be read by itself
      // but can't carry a delta.
      if (!document) throw new Error('Document revision delta has no parent blocks')
      return { base: document, deltas }
    }
    deltas.push(parent)
    parentId = parent.parent_id
  }
  // Reached when 10,000 deltas have been gathered without a base, which is how parents that form a
  // loop come to an end.
  throw new Error('Document revision chain is too long')
}

function readCheckpoint(database: DatabaseReader, revision: Revision) {
  const text = decodeCheckpoint(withPayload(database, revision))
  const document = splitDocument(text)
  // The hash was checked in `decodeCheckpoint`. A text that doesn't split isn't cached and is
  // decoded again at each read.
  if (document) cacheRevision(revision.id, revision.content_hash, document)
  return { text, document }
}

/** Without the payload, which is read only where no cached document saves it. */
function findRevision(database: DatabaseReader, id: number) {
  return database
    .select({
      id: documentRevisionsTable.id,
      parent_id: documentRevisionsTable.parent_id,
      title: documentRevisionsTable.title,
      schema_version: documentRevisionsTable.schema_version,
      encoding: documentRevisionsTable.encoding,
      encoding_version: documentRevisionsTable.encoding_version,
      content_hash: documentRevisionsTable.content_hash,
    })
    .from(documentRevisionsTable)
    .where(eq(documentRevisionsTable.id, id))
    .get()
}

function withPayload(database: DatabaseReader, revision: Revision) {
  const row = database
    .select({ payload: documentRevisionsTable.payload })
    .from(documentRevisionsTable)
    .where(eq(documentRevisionsTable.id, revision.id))
    .get()
  if (!row) throw new Error(`Document revision not found (ID ${revision.id})`)
  return { ...revision, payload: row.payload }
}

function isDocument(value: unknown): value is RichContentNode {
  // `content` may be absent, but if present it has to be an array, as `readRevisionDocument` looks
  // at its first node. The nodes themselves aren't examined.
  if (!isLooseNode(value) || value.type !== 'doc') return false
  return value.content === undefined || Array.isArray(value.content)
}
