import { type DatabaseReader, inTransaction, type Transaction } from '@main/db/database'
import {
  type AttributeType,
  canKeepValues,
  hasEnteredValues,
  TYPE_REPLACEMENT_NEEDS_CONFIRMATION,
} from '@shared/concepts/attribute-types'
import { attributesTable } from '@shared/db/schemas/concept'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { firstFree } from '@shared/utils/first-free'
import { putFirst } from '@shared/utils/put-first'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { type AttributeRow, getActiveEntityProject, ownerOf, readAttribute } from './attribute-rows'
import { findDependents, freezeDates } from './dependents'
import { getAttributes, readGroup } from './get-attributes'
import { GROUP_TYPE_MISMATCH } from './validate-attribute'
import { trashRows, updateRows } from './write-rows'

/** Numbers all attributes of an owner from 0, across their groups. */
export function reorderAttributes(owner: DocumentOwner, orderedIds: readonly number[]) {
  return inTransaction(transaction => {
    const projectId = getActiveEntityProject(transaction, owner)
    const ordered = putFirst(getAttributes(owner.type, owner.id), orderedIds, ({ id }) => id)
    for (const [position, { id }] of ordered.entries()) updateRows(transaction, [id], { position })
    if (ordered.length > 0) touchProjectInDatabase(projectId, transaction)
    return getAttributes(owner.type, owner.id)
  })
}

/** Renames all values of a group at once. It joins a group of that name, if their types agree. */
export function renameAttributeGroup(owner: DocumentOwner, key: string, newKey: string): void {
  inTransaction(transaction => {
    const projectId = getActiveEntityProject(transaction, owner)
    const group = requireGroup(transaction, owner, key)
    openGroupTo(transaction, owner, newKey, group[0].attribute_type)
    updateRows(transaction, idsOf(group), { key: newKey })
    touchProjectInDatabase(projectId, transaction)
  })
}

/** Values that don't fit the new type are replaced by one empty value, once the writer has agreed. */
export function replaceAttributeGroupType(
  owner: DocumentOwner,
  key: string,
  type: AttributeType,
  replace = false,
): AttributeRow[] {
  return inTransaction(transaction => {
    const projectId = getActiveEntityProject(transaction, owner)
    const group = requireGroup(transaction, owner, key)
    if (group.some(({ attribute_type }) => attribute_type !== group[0].attribute_type)) {
      throw new Error('attribute group has inconsistent types')
    }
    if (group[0].attribute_type === type) return group
    const value = hasEnteredValues(group) ? undefined : ''
    if (canKeepValues(group, type))
      updateRows(transaction, idsOf(group), { attribute_type: type, value })
    else if (replace) replaceByEmptyValue(transaction, group, type)
    else throw new Error(TYPE_REPLACEMENT_NEEDS_CONFIRMATION)
    touchProjectInDatabase(projectId, transaction)
    return readGroup(transaction, owner, key)
  })
}

/**
 * Lets a group take values of a type. One of another type makes room if it was never filled, such as those that
 * a new concept begins with: then its first row is returned.
 */
export function openGroupTo(
  transaction: Transaction,
  owner: DocumentOwner,
  key: string,
  type: AttributeType,
): AttributeRow | undefined {
  const group = readGroup(transaction, owner, key)
  if (group.every(({ attribute_type }) => attribute_type === type)) return undefined
  if (hasEnteredValues(group)) throw new Error(`${GROUP_TYPE_MISMATCH}: ${key}`)
  trashRows(transaction, group)
  return group[0]
}

/** For a value that has come back: where its name is that of values of another type by now, it gets a number. */
export function keepGroupsApart(transaction: Transaction, id: number): void {
  const attribute = readAttribute(transaction, id)?.attribute
  if (!attribute) return
  const isOfOtherType = (key: string) =>
    readGroup(transaction, ownerOf(attribute), key).some(
      ({ attribute_type }) => attribute_type !== attribute.attribute_type,
    )
  const key = firstFree(attribute.key, isOfOtherType, number => `${attribute.key} (${number})`)
  if (key !== attribute.key) updateRows(transaction, [id], { key })
}

type Group = [AttributeRow, ...AttributeRow[]]

function requireGroup(database: DatabaseReader, owner: DocumentOwner, key: string): Group {
  const [first, ...others] = readGroup(database, owner, key)
  if (!first) throw new Error('attribute group not found')
  return [first, ...others]
}

function replaceByEmptyValue(transaction: Transaction, group: Group, type: AttributeType): void {
  freezeDates(transaction, findDependents(transaction, idsOf(group)))
  trashRows(transaction, group)
  const { entity_type, entity_id, key, position } = group[0]
  const fresh = { entity_type, entity_id, key, position, value: '', attribute_type: type }
  transaction.insert(attributesTable).values(fresh).run()
}

const idsOf = (rows: readonly AttributeRow[]) => rows.map(({ id }) => id)
