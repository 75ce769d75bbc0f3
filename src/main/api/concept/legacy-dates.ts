/*
 * Reads and writes dated events that are linked to concepts and segments. An event can name a
 * concept in its own concept_id column as well as in the link table, and the upsert keeps the two
 * in step by putting the first listed concept in the column. Writes run in a transaction that also
 * touches the project, so an event is never stored with only part of its links. Deleting only sets
 * deleted_at, and both read functions leave such events out.
 */
import { type DatabaseReader, getDb, inTransaction, type Transaction } from '@main/db/database'
import { readOwner } from '@main/db/owner-row'
import { now } from '@shared/db/columns'
import {
  timelineDateConceptsTable as conceptLinks,
  conceptDatesTable as dates,
  timelineDateSegmentsTable as segmentLinks,
} from '@shared/db/schemas/timeline'
import { and, eq, inArray, isNull, max, or } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'

/** An event of the older timeline. New dates are attributes; workspaces may still hold these. */
type LegacyDate = typeof dates.$inferSelect

type DateFields = Partial<
  Pick<
    LegacyDate,
    | 'start_year'
    | 'start_month'
    | 'start_day'
    | 'duration_days'
    | 'era_id'
    | 'description'
    | 'color'
  >
>

/**
 * With an id the call updates that event, or inserts one under that id if none is stored. If
 * conceptIds is given, conceptId does not affect the links.
 */
export type LegacyDateInput = DateFields & {
  readonly id?: number
  readonly projectId?: number | null
  readonly conceptId?: number | null
  readonly conceptIds?: readonly number[]
  readonly segmentIds?: readonly number[]
  readonly label?: string | null
  readonly position?: number | null
}

export function getConceptDates(conceptId: number): LegacyDate[] {
  // This is not run by itself but becomes a subquery of the select below.
  const linked = getDb()
    .select({ id: conceptLinks.date_id })
    .from(conceptLinks)
    .where(eq(conceptLinks.concept_id, conceptId))
  // Either form of ownership is enough, and an event that has both is still returned once.
  const isOfConcept = or(eq(dates.concept_id, conceptId), inArray(dates.id, linked))
  return getDb()
    .select()
    .from(dates)
    .where(and(isOfConcept, isNull(dates.deleted_at)))
    .orderBy(dates.position)
    .all()
}

export function getSegmentDates(segmentId: number): LegacyDate[] {
  const linked = getDb()
    .select({ id: segmentLinks.date_id })
    .from(segmentLinks)
    .where(eq(segmentLinks.segment_id, segmentId))
  // Segments have no column on the event, so the links alone decide. The order is by date here,
  // not by position as for concepts.
  return getDb()
    .select()
    .from(dates)
    .where(and(inArray(dates.id, linked), isNull(dates.deleted_at)))
    .orderBy(dates.start_year, dates.start_month, dates.start_day)
    .all()
}

/** Fields that are absent keep their values; null clears one. */
export function upsertConceptDate(input: LegacyDateInput): LegacyDate {
  const { id, projectId, conceptId, conceptIds: listed, segmentIds, ...fields } = input
  // Undefined leaves the links alone, while an empty list removes them. So a missing conceptId
  // gives undefined, null gives [] and 5 gives [5].
  const conceptIds = listed ?? (conceptId === undefined ? undefined : conceptId ? [conceptId] : [])
  return inTransaction(transaction => {
    const stored = id ? transaction.select().from(dates).where(eq(dates.id, id)).get() : undefined
    // A null label keeps the stored one, but an empty string replaces it and then fails the check
    // below.
    const label = fields.label ?? stored?.label
    if (!label) throw new Error('Concept date label is required')
    // Drizzle skips undefined values in an update, which is how absent fields survive, while null
    // is written. An empty list of concepts sets concept_id to null.
    const columns = {
      ...fields,
      label,
      project_id: projectId,
      concept_id: conceptIds && (conceptIds[0] ?? null),
      position: fields.position ?? (id ? undefined : nextPosition(transaction, input)),
    }
    const date = stored
      ? transaction.update(dates).set(columns).where(eq(dates.id, stored.id)).returning().get()
      : transaction
          .insert(dates)
          .values({ ...columns, id })
          .returning()
          .get()
    // The links need the id of the event, so they come after it is written. An error here undoes
    // the event as well.
    if (conceptIds) replaceConceptLinks(transaction, date.id, conceptIds)
    if (segmentIds) replaceSegmentLinks(transaction, date.id, segmentIds)
    touchProjectOf(transaction, date)
    return date
  })
}

/**
 * The links are kept. An unknown id changes nothing and raises no error.
 */
export function deleteConceptDate(id: number): void {
  inTransaction(transaction => {
    const trashed = { deleted_at: new Date(), updated_at: now }
    const date = transaction.update(dates).set(trashed).where(eq(dates.id, id)).returning().get()
    if (date) touchProjectOf(transaction, date)
  })
}

/**
 * The first event gets 0, and after a highest position of 4 the next gets 5. Events in the trash
 * count too. Without a conceptId the numbering runs over the project, even when conceptIds is
 * given.
 */
function nextPosition(database: DatabaseReader, { conceptId, projectId }: LegacyDateInput): number {
  const last = database
    .select({ position: max(dates.position) })
    .from(dates)
    .where(conceptId ? eq(dates.concept_id, conceptId) : eq(dates.project_id, projectId ?? 0))
    .get()
  return (last?.position ?? -1) + 1
}

/**
 * Replaces the whole list. The set drops repeats and keeps the first of each, so [4, 4, 9] stores
 * 4 at position 0 and 9 at position 1.
 */
function replaceConceptLinks(transaction: Transaction, date_id: number, ids: readonly number[]) {
  transaction.delete(conceptLinks).where(eq(conceptLinks.date_id, date_id)).run()
  for (const [position, concept_id] of [...new Set(ids)].entries()) {
    transaction.insert(conceptLinks).values({ date_id, concept_id, position }).run()
  }
}

function replaceSegmentLinks(transaction: Transaction, date_id: number, ids: readonly number[]) {
  transaction.delete(segmentLinks).where(eq(segmentLinks.date_id, date_id)).run()
  for (const [position, segment_id] of [...new Set(ids)].entries()) {
    transaction.insert(segmentLinks).values({ date_id, segment_id, position }).run()
  }
}

/**
 * An event may lack a project of its own, in which case its concept tells which one to touch. If
 * neither gives a project, nothing is touched.
 */
function touchProjectOf(transaction: Transaction, { project_id, concept_id }: LegacyDate): void {
  const projectId =
    project_id ?? readOwner(transaction, { type: 'concept', id: concept_id ?? 0 })?.project_id
  if (projectId) touchProjectInDatabase(projectId, transaction)
}
