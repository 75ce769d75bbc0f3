/*
 * Adds attributes to a concept or segment: a single one, copies of another owner's, or empty
 * entries modelled on another owner. All three end in one insert that settles the type, validates
 * the value and makes room in the group. Each runs in a transaction, so an error at a late step
 * also takes back rows that were already trashed or inserted.
 */
import { type DatabaseReader, inTransaction, type Transaction } from '@main/db/database'
import { dateFields } from '@shared/concepts/attribute-dates'
import { hasEnteredValues, PREFILLED_VALUE } from '@shared/concepts/attribute-types'
import { attributesTable } from '@shared/db/schemas/concept'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { and, isNull, max } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { attributeChanges } from './attribute-changes'
import { openGroupTo } from './attribute-groups'
import {
  type AttributeRow,
  getActiveEntityProject,
  isOwnedBy,
  readAttributes,
} from './attribute-rows'
import { getAttributes, readGroup } from './get-attributes'
import {
  type AttributeData,
  validateAttributeCalendar,
  validateAttributeValue,
  validateRelativeDate,
} from './validate-attribute'
import { saveExpression, trashRows } from './write-rows'

export function addAttribute(
  owner: DocumentOwner,
  key: string,
  value: string,
  data: AttributeData = {},
): AttributeRow {
  return inTransaction(transaction => {
    const projectId = getActiveEntityProject(transaction, owner)
    // The expression is checked before there is a row, but can be saved only afterwards, since it
    // needs the id of the new row.
    const expression = data.relative_source_attribute_id
      ? validateRelativeDate(transaction, projectId, null, data)
      : null
    const row = appendToGroup(transaction, { owner, projectId }, key, value, data)
    if (expression) saveExpression(transaction, row.id, expression)
    attributeChanges.notify(owner)
    touchProjectInDatabase(projectId, transaction)
    return row
  })
}

/**
 * Copies all attributes of the source, or none. Shared and relative dates become absolute ones. A name without a value
 * brings nothing to one that has values.
 */
export function importAttributesFromEntity(
  owner: DocumentOwner,
  source: DocumentOwner,
): AttributeRow[] {
  return inTransaction(transaction => {
    const projectId = getActiveEntityProject(transaction, owner)
    const attributes = getAttributes(source.type, source.id)
    // This has to come before the filter below: a group emptied here counts as missing there, so
    // even a name without a value is copied.
    for (const key of new Set(attributes.map(attribute => attribute.key))) {
      // A new concept has the keys of its type without a value: those would stay beside the copies.
      const group = readGroup(transaction, owner, key)
      if (!hasEnteredValues(group)) trashRows(transaction, group)
    }
    const isNeeded = (attribute: (typeof attributes)[number]) =>
      hasEnteredValues([attribute]) || readGroup(transaction, owner, attribute.key).length === 0
    // The filter is done before the first insert. Two source entries of one name without values
    // are therefore judged alike, and the first copy doesn't keep out the second.
    const copies = attributes.filter(isNeeded).map(attribute => {
      const { key, value, attribute_type, color } = attribute
      // Only the date fields are taken along, not the link or the source of a relative date. This
      // is what makes the copy absolute.
      const data = { attribute_type, color, ...dateFields(attribute) }
      return appendToGroup(transaction, { owner, projectId }, key, value, data)
    })
    attributeChanges.notify(owner)
    if (copies.length > 0) touchProjectInDatabase(projectId, transaction)
    return copies
  })
}

/** Gives a new owner the keys of another one, each as a text that is still to be written. */
export function prefillAttributes(
  transaction: Transaction,
  owner: DocumentOwner,
  model: DocumentOwner,
): void {
  const projectId = getActiveEntityProject(transaction, owner)
  // A key that the model has twice is added twice. The model's types are not taken over.
  for (const { attribute } of readAttributes(transaction, isOwnedBy(model))) {
    appendToGroup(transaction, { owner, projectId }, attribute.key, PREFILLED_VALUE, {})
  }
}

function appendToGroup(
  transaction: Transaction,
  { owner, projectId }: { readonly owner: DocumentOwner; readonly projectId: number },
  key: string,
  value: string,
  data: AttributeData,
): AttributeRow {
  // A value without a stated type follows its group: `-3.5` added to a group of numbers is checked
  // as a number. Only a new key falls back to text.
  const type =
    data.attribute_type ?? readGroup(transaction, owner, key)[0]?.attribute_type ?? 'text'
  validateAttributeValue(type, value, data)
  if (type === 'date') validateAttributeCalendar(transaction, projectId, data)
  // Has to run before the position is read, as it may trash the old rows. A row that made room
  // hands on its position; otherwise the value goes to the end.
  const replaced = openGroupTo(transaction, owner, key, type)
  return transaction
    .insert(attributesTable)
    .values({
      entity_type: owner.type,
      entity_id: owner.id,
      key,
      value,
      attribute_type: type,
      ...dateFields(data),
      color: data.color,
      position: replaced?.position ?? getNextPosition(transaction, owner),
    })
    .returning()
    .get()
}

/** Behind all attributes of the owner, not of the key alone: a new key comes last, too. */
function getNextPosition(database: DatabaseReader, owner: DocumentOwner): number {
  const last = database
    .select({ position: max(attributesTable.position) })
    .from(attributesTable)
    .where(and(isOwnedBy(owner), isNull(attributesTable.deleted_at)))
    .get()
  // Without live attributes the maximum is null, and the first position becomes 0.
  return (last?.position ?? -1) + 1
}
