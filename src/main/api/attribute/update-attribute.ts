/*
 * Changes one attribute in a single transaction. The patch is laid over the stored date and
 * validated as a whole, then key, value and color are written. After that a date takes one of
 * three paths: it becomes relative, stops being relative, or gets new fields, which go to its
 * shared row if it has one. An error on any path undoes the earlier writes too.
 */
import { inTransaction, type Transaction } from '@main/db/database'
import {
  DATE_FIELDS,
  dateFields,
  NO_DATE,
  namesAnyOf,
  RELATIVE_FIELDS,
} from '@shared/concepts/attribute-dates'
import { linkedDatesTable } from '@shared/db/schemas/concept'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { openGroupTo } from './attribute-groups'
import { ownerOf, requireAttribute, type StoredAttribute, storedDateOf } from './attribute-rows'
import { freezeDates } from './dependents'
import {
  type AttributeData,
  validateAttributeCalendar,
  validateAttributeValue,
  validateRelativeDate,
} from './validate-attribute'
import { deleteUnusedSharedDates, saveExpression, updateRows } from './write-rows'

export type AttributePatch = AttributeData & { readonly key?: string; readonly value?: string }

/** Dates that count from this one are not written: they follow it when they are next read. */
export function updateAttribute(id: number, patch: AttributePatch): void {
  inTransaction(transaction => {
    const stored = requireAttribute(transaction, id)
    const { attribute, projectId } = stored
    const type = attribute.attribute_type
    if (type !== (patch.attribute_type ?? type)) {
      throw new Error('replace the attribute group type instead')
    }
    // An empty key counts as no change, here and in the write below.
    if (patch.key) openGroupTo(transaction, ownerOf(attribute), patch.key, type)
    // For a linked attribute the base is the shared date, so a patch of the day alone is checked
    // against the real month and year.
    const merged = { ...storedDateOf(stored), ...withoutAbsent(patch) }
    validateAttributeValue(type, patch.value ?? attribute.value, merged)

    const { value, color } = patch
    updateRows(transaction, [id], { key: patch.key || undefined, value, color })
    if (type === 'date') changeDate(transaction, stored, patch, merged)
    touchProjectInDatabase(projectId, transaction)
  })
}

function changeDate(
  transaction: Transaction,
  stored: StoredAttribute,
  patch: AttributePatch,
  merged: AttributeData,
): void {
  // Only one path runs, and a source id goes first. A patch with a null source on a relative date
  // takes the second path, which keeps the day it resolves to now.
  if (patch.relative_source_attribute_id) {
    makeRelative(transaction, stored, patch)
  } else if (stored.expression && namesAnyOf(patch, RELATIVE_FIELDS)) {
    freezeDates(transaction, [stored])
  } else if (namesAnyOf(patch, DATE_FIELDS)) {
    validateAttributeCalendar(transaction, stored.projectId, merged)
    const date = dateFields(merged)
    if (!stored.shared) updateRows(transaction, [stored.attribute.id], date)
    else {
      // The new date then holds for each attribute linked to this row.
      const isShared = eq(linkedDatesTable.id, stored.shared.id)
      transaction.update(linkedDatesTable).set(date).where(isShared).run()
    }
  }
}

/** A relative date can't be unlinked later, so it leaves its shared date now. */
function makeRelative(transaction: Transaction, stored: StoredAttribute, patch: AttributePatch) {
  const { attribute, projectId } = stored
  // Validated before anything is saved, with the attribute's own id passed along.
  const expression = validateRelativeDate(transaction, projectId, attribute.id, patch)
  saveExpression(transaction, attribute.id, expression)
  updateRows(transaction, [attribute.id], { ...NO_DATE, linked_date_id: null })
  // The attribute was read before the link was cleared, so it still names the shared date to clean
  // up.
  deleteUnusedSharedDates(transaction, [attribute])
}

/** A field that is sent as undefined is not a change. */
export function withoutAbsent<Patch extends object>(patch: Patch): Patch {
  // Null is kept, as it clears a field: { start_year: undefined, start_day: null } becomes {
  // start_day: null }. Without this filter, an undefined field would overwrite the stored one when
  // the patch is spread over it.
  return Object.fromEntries(
    Object.entries(patch).filter(([, value]) => value !== undefined),
  ) as Patch
}
