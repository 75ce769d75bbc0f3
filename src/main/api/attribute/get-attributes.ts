/*
 * Reads attributes for display, for work on a group and for key suggestions. An owner's attributes
 * come back with their dates resolved, and the reason why a date failed to resolve is dropped. A
 * group comes back as stored rows through the database or transaction that the caller passes.
 * Suggestions merge the keys of concepts and segments into one sorted list.
 */
import { type DatabaseReader, getDb } from '@main/db/database'
import { ownerTables } from '@main/db/owner-row'
import { attributesTable } from '@shared/db/schemas/concept'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { and, eq, isNull } from 'drizzle-orm'
import { type AttributeRow, isOwnedBy, readAttributes } from './attribute-rows'
import { createDateResolver, relativeFields } from './resolve-dates'

/** An owner's attributes with their effective dates. A date that can't be resolved is empty. */
export function getAttributes(type: DocumentOwner['type'], id: number) {
  const known = readAttributes(getDb(), isOwnedBy({ type, id }))
  const resolve = createDateResolver(getDb(), known)
  return known.map(stored => {
    const { uuid, timeline_label_pinned, ...attribute } = stored.attribute
    const date = attribute.attribute_type === 'date' ? resolve(stored).date : undefined
    // The order of the spreads matters: the effective date must replace the row's own date
    // columns, which are empty for a linked or relative date. Other types spread undefined, which
    // adds nothing. The relative fields are present on each attribute, null where there is no
    // expression.
    return { ...attribute, ...date, ...relativeFields(stored.expression) }
  })
}

/** The attributes of one owner that share a key. */
export function readGroup(database: DatabaseReader, owner: DocumentOwner, key: string) {
  const isOfGroup = and(isOwnedBy(owner), eq(attributesTable.key, key))
  return readAttributes(database, isOfGroup).map(({ attribute }) => attribute)
}

type AttributeKey = Pick<AttributeRow, 'key' | 'attribute_type'>

/** The keys in use in a project, each with its type, for suggestions. */
export function getAttributeKeysByProject(
  projectId: number,
  kind?: DocumentOwner['type'],
): AttributeKey[] {
  const kinds = kind ? [kind] : (['concept', 'segment'] as const)
  // The query removes duplicates only within one kind and before trimming. "Born " on a concept
  // and "Born" on a segment, both dates, become one pair here; "Born" with another type stays a
  // second one.
  const pairs = kinds
    .flatMap(type => readKeys(projectId, type))
    .map(({ key, attribute_type }) => ({ key: key.trim(), attribute_type }))
    .filter(({ key }) => key)
    .map(pair => [`${pair.key}\0${pair.attribute_type}`, pair] as const)
  // Map keys are distinct, so the comparison needs no case for equal ones. It goes by character
  // code, with capitals before small letters, and by type where the keys are the same.
  return [...new Map(pairs)].sort(([a], [b]) => (a < b ? -1 : 1)).map(([, pair]) => pair)
}

/**
 * The join tests the kind as well as the id, because ids of concepts and segments can coincide.
 * Keys from trashed owners or trashed attributes are left out.
 */
function readKeys(projectId: number, type: DocumentOwner['type']): AttributeKey[] {
  const owner = ownerTables[type]
  const { key, attribute_type, entity_type, entity_id, deleted_at } = attributesTable
  return getDb()
    .selectDistinct({ key, attribute_type })
    .from(attributesTable)
    .innerJoin(owner, and(eq(entity_type, type), eq(entity_id, owner.id)))
    .where(and(eq(owner.project_id, projectId), isNull(owner.deleted_at), isNull(deleted_at)))
    .all()
}
