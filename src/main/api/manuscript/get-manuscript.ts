/*
 * Gathers what is shown of manuscripts: a short list for a project, or one manuscript in full. The
 * full form starts from the row and adds format, cover, entries and sections from their own
 * readers, and its statistics are computed from the entries already read, so trashed segments do
 * not count.
 */
import { getDb } from '@main/db/database'
import { manuscriptsTable } from '@shared/db/schemas/manuscript'
import type {
  ManuscriptDetail,
  ManuscriptEntry,
  ManuscriptListItem,
} from '@shared/manuscript/records'
import { eq, sql } from 'drizzle-orm'
import { getManuscriptCover } from './cover'
import { getOrDefaultFormat } from './format'
import { getManuscriptEntries } from './get-entries'
import { readManuscript } from './manuscript-row'
import { getManuscriptSections } from './sections'

export function getManuscripts(projectId: number): ManuscriptListItem[] {
  const { id, name, position, project_id } = manuscriptsTable
  // Finds the segment of an entry with the role 'toc', or null without one. The outer table is
  // named in full, as a bare id inside the subquery would mean the entry's own.
  const contentsSegmentId = sql<number | null>`(SELECT segment_id FROM manuscript_entries AS entries
    WHERE entries.manuscript_id = manuscripts.id AND publication_role = 'toc' LIMIT 1)`
  return getDb()
    .select({ id, name, contentsSegmentId })
    .from(manuscriptsTable)
    .where(eq(project_id, projectId))
    .orderBy(position, id)
    .all()
}

export function getManuscriptById(id: number): ManuscriptDetail | null {
  const row = readManuscript(getDb(), id)
  // An unknown id gives null here, not an error as in requireManuscript.
  if (!row) return null
  const entries = getManuscriptEntries(id)
  const cover = getManuscriptCover(id)
  return {
    ...row,
    format: getOrDefaultFormat(getDb(), id),
    ...(cover && { cover }),
    entries,
    sections: getManuscriptSections(id),
    stats: statsOf(entries),
  }
}

/** By convention, front matter stays out of a book's word count. */
function statsOf(entries: readonly ManuscriptEntry[]) {
  const segments = entries.filter(({ type }) => type === 'segment')
  const totalWords = segments
    .filter(({ sectionKind }) => sectionKind !== 'front_matter')
    .reduce((sum, { wordCount }) => sum + (wordCount ?? 0), 0)
  return { totalWords, segments: segments.length }
}
