/*
 * Inserts segments together with the first entry of their history. One way makes an empty segment
 * and also enters it in search and touches the project; the other takes finished content and works
 * inside the caller's transaction. Both end in the same insert, so no segment made here lacks a
 * history.
 */
import { upsertSegmentSearchEntry } from '@main/api/derived-data/search-entry'
import { assertValidDestinationFolder, fileTree } from '@main/api/tree/file-tree'
import { getNextPosition } from '@main/api/tree/sibling-tree'
import { inTransaction, type Transaction } from '@main/db/database'
import { seedPrimaryHistory } from '@main/document-history/primary-history'
import { hashString } from '@main/utils/hash'
import { normalizeEntityMentions } from '@shared/content/entity-mentions'
import type { RichContentNode } from '@shared/content/rich-content'
import { titleDocument } from '@shared/content/title'
import { segmentsTable } from '@shared/db/schemas/segment'
import type { PublicationRole } from '@shared/manuscript/vocabulary'
import { editorAppearanceSchema } from '@shared/preferences/editor-appearance'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import type { SegmentRow } from './segment-patch'

const NEW_SEGMENT_NAME = 'New Segment'

export type NewSegment = {
  readonly projectId: number
  readonly folderId: number | null
  readonly name: string
  readonly description: RichContentNode
  readonly wordCount: number
  /**
   * Stored as given, null included; no free position is looked up for it.
   */
  readonly position: number | null
  readonly publicationRole?: PublicationRole
  /** Where the look of the page comes from, and whether its words count. */
  readonly sourceSegment?: SegmentRow
}

/** An empty segment, last in its folder. */
export function createSegment(projectId: number, folderId: number | null = null): SegmentRow {
  return inTransaction(transaction => {
    // This comes first, so that an unsuitable folder throws before a position is computed or a row
    // inserted.
    assertValidDestinationFolder(transaction, projectId, folderId, 'segment')
    const segment = insertWithHistory(transaction, {
      project_id: projectId,
      folder_id: folderId,
      position: getNextPosition(transaction, fileTree, projectId, folderId),
      name: NEW_SEGMENT_NAME,
      description: JSON.stringify(titleDocument(NEW_SEGMENT_NAME)),
      planning_excerpt: '',
      editor_background_image_mode: 'studio',
    })
    // The shared insert writes only row and history, so the search entry has to be made here.
    upsertSegmentSearchEntry(transaction, {
      projectId,
      segmentId: segment.id,
      name: segment.name,
    })
    touchProjectInDatabase(projectId, transaction)
    return segment
  })
}

/** The row and the history of a segment that another operation fills; the rest is the caller's. */
export function createSegmentRow(transaction: Transaction, values: NewSegment): SegmentRow {
  const { serialized, contentHash } = makePersistedDescription(values.description)
  const { sourceSegment } = values
  // Without a source segment this is undefined, and spreading undefined below adds no fields.
  const appearance = sourceSegment && editorAppearanceSchema.parse(sourceSegment)
  // The appearance is spread first, so the fields named after it win. Background mode falls back
  // to 'studio' and the exclusion flag to 0 when no source gives them.
  return insertWithHistory(transaction, {
    ...appearance,
    project_id: values.projectId,
    folder_id: values.folderId,
    position: values.position,
    publication_role: values.publicationRole,
    name: values.name,
    description: serialized,
    content_hash: contentHash,
    word_count: values.wordCount,
    exclude_from_word_count: sourceSegment?.exclude_from_word_count ?? 0,
    editor_background_image_mode: appearance?.editor_background_image_mode ?? 'studio',
  })
}

/** A document whose title is in order already, as it is stored. */
export function makePersistedDescription(document: RichContentNode) {
  // Mentions are normalized before the text is serialized, so that the hash is taken from the very
  // string that gets stored. Hashing the incoming document instead could give another value for
  // the same stored text.
  const normalized = normalizeEntityMentions(document)
  const serialized = JSON.stringify(normalized)
  return { normalized, serialized, contentHash: hashString(serialized) }
}

function insertWithHistory(
  transaction: Transaction,
  values: typeof segmentsTable.$inferInsert,
): SegmentRow {
  // The returned row carries the id that the database assigned, which the history needs as its
  // owner; hence the insert must come first.
  const segment = transaction.insert(segmentsTable).values(values).returning().get()
  seedPrimaryHistory(transaction, { type: 'segment', id: segment.id }, segment, 'create')
  return segment
}
