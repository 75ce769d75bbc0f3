/*
 * Lets several date attributes share one stored date. While an attribute is linked, its own date
 * columns are empty and the shared row holds the value; creating, linking and unlinking move the
 * value between the two in one transaction. A shared row goes once no attribute uses it, so that
 * cleanup has to follow the change to the members. Relative dates can't take part, because their
 * day comes from an expression.
 */
import { type DatabaseReader, getDb, inTransaction } from '@main/db/database'
import {
  dateFields,
  NO_DATE,
  sameDate,
  type WorldDateRange,
} from '@shared/concepts/attribute-dates'
import { attributesTable, linkedDatesTable } from '@shared/db/schemas/concept'
import { and, eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import {
  readAttributes,
  requireAttribute,
  type StoredAttribute,
  storedDateOf,
} from './attribute-rows'
import { findDependents, freezeDates } from './dependents'
import { withoutAbsent } from './update-attribute'
import { validateAttributeCalendar, validateAttributeValue } from './validate-attribute'
import { deleteUnusedSharedDates, updateRows } from './write-rows'

export function createSharedDateFromAttributes(attributeIds: readonly number[]) {
  // Repeats are dropped before counting, so [4, 4] is refused as a single attribute.
  const ids = [...new Set(attributeIds)]
  if (ids.length < 2) throw new Error('at least two attributes are required')
  return inTransaction(transaction => {
    const members = ids.map(id => requireAttribute(transaction, id))
    // The first member sets the project and the date that the others must match.
    const { projectId, attribute } = members[0]!
    for (const member of members) {
      // This has to come before the comparison of dates: a linked attribute's own columns are
      // empty and don't show its date.
      if (member.shared) throw new Error('attribute is already linked to a date')
      if (member.projectId !== projectId) throw new Error('attributes must belong to one project')
      assertLinkable(member, attribute)
    }
    const shared = transaction
      .insert(linkedDatesTable)
      .values({ project_id: projectId, ...dateFields(attribute) })
      .returning()
      .get()
    // The shared row has its copy by now, so the members' own columns can be emptied.
    updateRows(transaction, ids, { ...NO_DATE, linked_date_id: shared.id })
    touchProjectInDatabase(projectId, transaction)
    return shared
  })
}

/** Links all of the attributes, or none. */
export function linkAttributesToSharedDate(attributeIds: readonly number[], sharedId: number) {
  inTransaction(transaction => {
    for (const id of attributeIds) {
      const member = requireAttribute(transaction, id)
      // Looked up with the project of each member, so a shared date of another project counts as
      // not found.
      const shared = requireSharedDate(transaction, member.projectId, sharedId)
      // Linking again to the same date is no error. This must precede the next check, which would
      // refuse it.
      if (member.shared?.id === sharedId) continue
      if (member.shared) throw new Error('attribute is already linked to another date')
      assertLinkable(member, shared)
      updateRows(transaction, [id], { ...NO_DATE, linked_date_id: sharedId })
      touchProjectInDatabase(member.projectId, transaction)
    }
  })
}

/** The attribute keeps the date as its own. */
export function unlinkAttributeFromSharedDate(attributeId: number): void {
  const notLinked = 'attribute is not linked to a date'
  inTransaction(transaction => {
    const member = requireAttribute(transaction, attributeId, notLinked)
    if (!member.shared) throw new Error(notLinked)
    if (member.expression) throw new Error('relative dates cannot be unlinked from shared dates')
    // The date is copied back before the shared row may go.
    updateRows(transaction, [attributeId], { ...storedDateOf(member), linked_date_id: null })
    // The member was read before the update, so it still names the shared date that it has just
    // left.
    deleteUnusedSharedDates(transaction, [member.attribute])
    touchProjectInDatabase(member.projectId, transaction)
  })
}

export function updateLinkedDate(projectId: number, id: number, patch: Partial<WorldDateRange>) {
  inTransaction(transaction => {
    const shared = requireSharedDate(transaction, projectId, id)
    // The patch is laid over the stored date and the whole is validated, since fields can be valid
    // alone but not together. With 1200, month 3 stored, a patch of the year 1300 gives 1300,
    // month 3. The members' own rows need no write.
    const date = dateFields({ ...shared, ...withoutAbsent(patch) })
    validateAttributeValue('date', '', date)
    validateAttributeCalendar(transaction, projectId, date)
    transaction.update(linkedDatesTable).set(date).where(eq(linkedDatesTable.id, id)).run()
    touchProjectInDatabase(projectId, transaction)
  })
}

/** Its members are left without a date; dates that count from them keep their day. */
export function deleteSharedDate(projectId: number, id: number): void {
  inTransaction(transaction => {
    requireSharedDate(transaction, projectId, id)
    const memberIds = readMemberIds(transaction, id)
    // Has to run while the members still have their date; afterwards there would be nothing to
    // count from.
    freezeDates(transaction, findDependents(transaction, memberIds))
    updateRows(transaction, memberIds, { ...NO_DATE, linked_date_id: null })
    // The row isn't deleted directly: it goes because its last member has just been unlinked.
    deleteUnusedSharedDates(transaction, [{ linked_date_id: id }])
    touchProjectInDatabase(projectId, transaction)
  })
}

export function getLinkedDateUsage(projectId: number, id: number) {
  const linkedDate = requireSharedDate(getDb(), projectId, id)
  const attributeIds = readMemberIds(getDb(), id)
  return { linkedDate, referenceCount: attributeIds.length, attributeIds }
}

/**
 * Compares the attribute's own columns, so callers must first rule out one that is already linked.
 * Relative dates are refused before the comparison, because their empty columns would match an
 * empty date.
 */
function assertLinkable(member: StoredAttribute, date: WorldDateRange): void {
  if (member.expression) throw new Error('relative dates cannot be linked')
  if (member.attribute.attribute_type !== 'date') throw new Error('attribute is not a date')
  if (!sameDate(member.attribute, date)) throw new Error('attributes must have matching dates')
}

/**
 * A date of another project gives the same error as one that doesn't exist.
 */
function requireSharedDate(database: DatabaseReader, projectId: number, id: number) {
  const shared = database
    .select()
    .from(linkedDatesTable)
    .where(and(eq(linkedDatesTable.id, id), eq(linkedDatesTable.project_id, projectId)))
    .get()
  if (!shared) throw new Error('linked date not found')
  return shared
}

/**
 * Read through the link on the attributes, as the shared row holds no list of its members.
 */
function readMemberIds(database: DatabaseReader, sharedId: number): number[] {
  const members = readAttributes(database, eq(attributesTable.linked_date_id, sharedId))
  return members.map(({ attribute }) => attribute.id)
}
