/*
 * Adds entries to a manuscript, at the end of a section or next to a given entry. The input is
 * checked for shape first, then against the database, and only then is a position claimed, which
 * may move later entries of the section up by one. All this shares one transaction with the
 * insert, so a refused entry leaves no moved neighbours behind.
 */
import { inTransaction, type Transaction } from '@main/db/database'
import { manuscriptEntriesTable as entries } from '@shared/db/schemas/manuscript'
import type { ManuscriptEntryRow } from '@shared/manuscript/records'
import { DEFAULT_EMPTY_SPACE_VARIANT } from '@shared/manuscript/vocabulary'
import { and, eq, sql } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { recordEntryActivity } from './description-activity'
import {
  assertEntryShape,
  assertManuscriptSegmentSameProject,
  assertSingleRunningEntry,
} from './entry-rules'
import type { NewManuscriptEntry } from './inputs'
import { requireManuscript } from './manuscript-row'
import { getManuscriptSections } from './sections'

/** Without a section the entry goes to the body; without a placement, to the end of its section. */
export function createManuscriptEntry({
  placement,
  ...input
}: NewManuscriptEntry): ManuscriptEntryRow {
  const { manuscript_id, entry_type, segment_id } = input
  assertEntryShape(entry_type, segment_id)
  if (input.publication_role && entry_type !== 'segment') {
    throw new Error('Only segment entries can set a valid publication_role')
  }
  return inTransaction(transaction => {
    const { project_id } = requireManuscript(transaction, manuscript_id, 'Manuscript not found')
    const segment = segment_id
      ? assertManuscriptSegmentSameProject(transaction, project_id, segment_id)
      : undefined
    assertSingleRunningEntry(transaction, manuscript_id, entry_type)
    const section_id = resolveSectionId(transaction, manuscript_id, input.section_id)
    const variant = input.empty_space_variant ?? DEFAULT_EMPTY_SPACE_VARIANT
    // The values are built before the insert runs, so claimPosition shifts the neighbours while
    // the new row does not exist yet and cannot be shifted itself. A role that is missing or null
    // is taken from the segment, and empty texts are stored as null.
    const entry = transaction
      .insert(entries)
      .values({
        ...input,
        section_id,
        publication_role: input.publication_role ?? segment?.publication_role,
        position: claimPosition(transaction, section_id, placement),
        display_title: input.display_title || null,
        description: input.description || null,
        empty_space_variant: entry_type === 'empty_page_separator' ? variant : null,
      })
      .returning()
      .get()
    recordEntryActivity(transaction, project_id, entry, null)
    touchProjectInDatabase(project_id, transaction)
    return entry
  })
}

/** Puts a segment behind another one wherever that stands in a manuscript. */
export function addEntriesBehind(
  transaction: Transaction,
  sourceId: number,
  { id: segment_id, name: title }: { readonly id: number; readonly name: string },
  showsTitle: boolean,
): void {
  // The list is complete before the first insert, so the new entries are not visited. A segment
  // that stands twice gets a follower at both places, and placing by entry id stays right when
  // positions shift in between.
  const found = transaction.select().from(entries).where(eq(entries.segment_id, sourceId)).all()
  for (const { id: entryId, manuscript_id, section_id } of found)
    createManuscriptEntry({
      manuscript_id,
      section_id,
      entry_type: 'segment',
      segment_id,
      title,
      show_title: showsTitle ? 1 : 0,
      placement: { entryId, side: 'after' },
    })
}

function resolveSectionId(
  transaction: Transaction,
  manuscriptId: number,
  wantedId?: number,
): number {
  // A given id is searched among the sections of this manuscript only, so a section of another one
  // is refused.
  const section = getManuscriptSections(manuscriptId, transaction).find(({ id, kind }) =>
    wantedId ? id === wantedId : kind === 'body',
  )
  if (!section) throw new Error('Section does not belong to manuscript')
  return section.id
}

/** Two entries can have one position, once a removal was undone after others had moved: what is shown counts. */
function claimPosition(
  transaction: Transaction,
  sectionId: number,
  placement: NewManuscriptEntry['placement'],
): number {
  const inSection = eq(entries.section_id, sectionId)
  const shown = transaction
    .select({ id: entries.id, position: entries.position })
    .from(entries)
    .where(inSection)
    .orderBy(entries.position, entries.id)
    .all()
  const at = shown.findIndex(({ id }) => id === placement?.entryId)
  if (placement && at < 0) throw new Error('Neighbour entry is not in this section')
  const next = placement && shown[placement.side === 'after' ? at + 1 : at]
  // No neighbour follows, so the entry goes last: one above the last position, or 1 in an empty
  // section.
  if (!next) return (shown.at(-1)?.position ?? 0) + 1
  // Compares position and id together, as the list above is sorted. If entries 5 and 8 both have
  // position 2 and the new one goes after 5, then 8 is next: (2, 5) is smaller than (2, 8) and
  // stays, 8 moves to 3, and the new entry takes 2. Its higher id sorts it behind 5.
  const isBehind = sql`(${entries.position}, ${entries.id}) >= (${next.position}, ${next.id})`
  transaction
    .update(entries)
    .set({ position: sql`${entries.position} + 1` })
    .where(and(inSection, isBehind))
    .run()
  return next.position
}
