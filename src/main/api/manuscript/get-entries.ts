/*
 * Reads the entries of a manuscript together with the segments they place. getManuscriptEntries
 * gives the full list for display: readEntryRows joins section, segment and folder, and
 * normalizeManuscriptEntries turns the rows into records with known values only.
 * getManuscriptContent is the narrower read, with just the segment entries and what is needed to
 * find and compare their text.
 */
import { getDb } from '@main/db/database'
import { debugLogger } from '@main/utils/logger'
import {
  manuscriptEntriesTable as entries,
  manuscriptSectionsTable as sections,
} from '@shared/db/schemas/manuscript'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import type { ManuscriptContentRow, ManuscriptEntry } from '@shared/manuscript/records'
import {
  DEFAULT_EMPTY_SPACE_VARIANT,
  EMPTY_SPACE_VARIANTS,
  MANUSCRIPT_ENTRY_TYPES,
  PUBLICATION_ROLES,
} from '@shared/manuscript/vocabulary'
import { groupPairs } from '@shared/utils/group-pairs'
import { oneOf } from '@shared/utils/one-of'
import { and, eq, isNull } from 'drizzle-orm'
import { SECTION_ORDER, toSectionKind } from './sections'

/** In reading order. Entries whose segment is in the trash stay stored, and are left out here. */
export function getManuscriptEntries(manuscriptId: number): ManuscriptEntry[] {
  try {
    return normalizeManuscriptEntries(readEntryRows(manuscriptId))
  } catch (error) {
    // Logged with a guess at the cause, then thrown on, so callers still see the failure. A
    // message such as "no such column: empty_space_variant" marks a database whose tables do not
    // match the queries.
    debugLogger.database('error', 'Failed to fetch manuscript entries', {
      manuscriptId,
      error,
      probableSchemaMismatch: /no such column|no such table|SQLITE_ERROR/i.test(String(error)),
      expectedColumns: ['empty_space_variant'],
    })
    throw error
  }
}

/**
 * The inner join drops entries without a segment. A segment placed twice gives two rows, told
 * apart by entryId.
 */
export function getManuscriptContent(manuscriptId: number): ManuscriptContentRow[] {
  return getDb()
    .select({
      entryId: entries.id,
      segmentId: segmentsTable.id,
      name: segmentsTable.name,
      description: segmentsTable.description,
      contentHash: segmentsTable.content_hash,
      wordCount: segmentsTable.word_count,
    })
    .from(entries)
    .innerJoin(segmentsTable, eq(segmentsTable.id, entries.segment_id))
    .where(
      and(
        eq(entries.manuscript_id, manuscriptId),
        eq(entries.entry_type, 'segment'),
        isNull(segmentsTable.deleted_at),
      ),
    )
    .orderBy(entries.position, entries.id)
    .all()
}

/**
 * The left joins keep titles, separators and other entries without a segment. Their deleted_at is
 * null from the join, so they pass the same test that removes entries with a trashed segment.
 * Equal positions are sorted by id, the order that claimPosition in create-entry.ts also relies
 * on.
 */
const readEntryRows = (manuscriptId: number) =>
  getDb()
    .select({
      entry: entries,
      sectionKind: sections.kind,
      segmentName: segmentsTable.name,
      wordCount: segmentsTable.word_count,
      folderColor: foldersTable.color,
    })
    .from(entries)
    .innerJoin(sections, eq(sections.id, entries.section_id))
    .leftJoin(segmentsTable, eq(segmentsTable.id, entries.segment_id))
    .leftJoin(foldersTable, eq(foldersTable.id, segmentsTable.folder_id))
    .where(and(eq(entries.manuscript_id, manuscriptId), isNull(segmentsTable.deleted_at)))
    .orderBy(SECTION_ORDER, entries.position, entries.id)
    .all()

function normalizeManuscriptEntries(rows: ReturnType<typeof readEntryRows>): ManuscriptEntry[] {
  // Built from the rows that are shown, so a segment's occurrences cover this manuscript only.
  const entryIdsBySegment = groupPairs(rows.map(({ entry }) => [entry.segment_id, entry.id]))
  return rows.map(({ entry, sectionKind, ...segment }) => {
    // A stored type outside the known list is shown as a title instead of failing the whole read.
    const type = oneOf(MANUSCRIPT_ENTRY_TYPES, entry.entry_type) ?? 'title'
    const variant =
      oneOf(EMPTY_SPACE_VARIANTS, entry.empty_space_variant) ?? DEFAULT_EMPTY_SPACE_VARIANT
    // If segment 7 is placed by entries 4 and 9, both get the count 2, with index 1 for the first
    // and 2 for the second. Entries without a segment get null for both.
    const occurrences = entry.segment_id === null ? null : entryIdsBySegment.get(entry.segment_id)
    return {
      ...segment,
      id: entry.id,
      manuscriptId: entry.manuscript_id,
      sectionId: entry.section_id,
      sectionKind: toSectionKind(sectionKind),
      type,
      segmentId: entry.segment_id,
      title: entry.title,
      displayTitle: entry.display_title,
      description: entry.description,
      position: entry.position,
      showTitle: entry.show_title,
      emptySpaceVariant: type === 'empty_page_separator' ? variant : null,
      publicationRole: oneOf(PUBLICATION_ROLES, entry.publication_role) ?? null,
      createdAt: entry.created_at,
      updatedAt: entry.updated_at,
      occurrenceCount: occurrences?.length ?? null,
      occurrenceIndex: occurrences ? occurrences.indexOf(entry.id) + 1 : null,
      children: [],
    }
  })
}
