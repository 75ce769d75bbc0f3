/*
 * Holds the rules that creating and updating an entry share: which fields go with which type,
 * which segments may be used, and that a manuscript has at most one header and one footer. The
 * assert functions throw on a breach and write nothing, so they have to run before the row is
 * stored.
 */
import type { DatabaseReader } from '@main/db/database'
import { manuscriptEntriesTable as entries } from '@shared/db/schemas/manuscript'
import { segmentsTable } from '@shared/db/schemas/segment'
import type { ManuscriptEntryRow } from '@shared/manuscript/records'
import {
  DEFAULT_EMPTY_SPACE_VARIANT,
  type ManuscriptEntryType,
} from '@shared/manuscript/vocabulary'
import { and, eq, isNull } from 'drizzle-orm'
import type { ManuscriptEntryUpdate } from './inputs'

/**
 * A segment id and the type 'segment' need each other. Null, undefined and 0 count as no id.
 */
export function assertEntryShape(
  type: ManuscriptEntryType,
  segmentId: number | null | undefined,
): void {
  if (type === 'segment' && !segmentId) throw new Error('Segment entry must have a segment_id')
  if (type !== 'segment' && segmentId) throw new Error('Only segment entries can set segment_id')
}

export const readLiveSegment = (database: DatabaseReader, projectId: number, id: number) =>
  database
    .select()
    .from(segmentsTable)
    .where(
      and(
        eq(segmentsTable.id, id),
        eq(segmentsTable.project_id, projectId),
        isNull(segmentsTable.deleted_at),
      ),
    )
    .get()

export function assertManuscriptSegmentSameProject(
  database: DatabaseReader,
  projectId: number,
  segmentId: number,
) {
  const segment = readLiveSegment(database, projectId, segmentId)
  // The same error covers a segment that is missing, in another project or in the trash, since
  // readLiveSegment finds none of these.
  if (!segment) throw new Error('Segment and manuscript must belong to the same project')
  return segment
}

/**
 * Looks through the whole manuscript, not one section, and would also find the entry being
 * changed, so updates call it only when the type changes.
 */
export function assertSingleRunningEntry(
  database: DatabaseReader,
  manuscriptId: number,
  type: ManuscriptEntryType,
): void {
  if (type !== 'header' && type !== 'footer') return
  const existing = database
    .select({ id: entries.id })
    .from(entries)
    .where(and(eq(entries.manuscript_id, manuscriptId), eq(entries.entry_type, type)))
    .get()
  if (existing) throw new Error(`Manuscript already has a ${type} entry`)
}

/** The columns that depend on an entry's type, as they are after the update. */
export function resolveTypedFields(stored: ManuscriptEntryRow, update: ManuscriptEntryUpdate) {
  // Only undefined falls back to the stored value; null is a value of its own. Turning a segment
  // entry into a title therefore needs segment_id null in the same update, or the stored id
  // remains and assertEntryShape throws.
  const {
    entry_type = stored.entry_type,
    segment_id = stored.segment_id,
    publication_role = stored.publication_role,
  } = update
  const isSegment = entry_type === 'segment'
  const isSeparator = entry_type === 'empty_page_separator'
  assertEntryShape(entry_type, segment_id)
  // Only values in the update are refused. A stored role or variant that no longer fits the new
  // type is set to null below.
  if (update.publication_role && !isSegment)
    throw new Error('Only segment entries can set publication_role')
  if (update.empty_space_variant && !isSeparator) {
    throw new Error('Only empty_page_separator entries can set empty_space_variant')
  }
  const variant =
    update.empty_space_variant ?? stored.empty_space_variant ?? DEFAULT_EMPTY_SPACE_VARIANT
  return {
    entry_type,
    segment_id,
    publication_role: isSegment ? publication_role : null,
    empty_space_variant: isSeparator ? variant : null,
  }
}
