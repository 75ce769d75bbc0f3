import { type DatabaseReader, getDb, inTransaction, type Transaction } from '@main/db/database'
import { type ErrorWording, toHumanReadableSqliteError } from '@main/db/readable-errors'
import { queueReadableBackupForRelationship } from '@main/readable-backup/queue-documents'
import { now } from '@shared/db/columns'
import {
  relationshipAttributesTable,
  relationshipsTable,
  relationshipTypesTable as types,
} from '@shared/db/schemas/relationship'
import { firstFree } from '@shared/utils/first-free'
import { isSameName } from '@shared/utils/same-name'
import { and, eq, inArray, isNull } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'

export type RelationshipType = typeof types.$inferSelect

type TypeFields = Pick<
  RelationshipType,
  'name' | 'description' | 'icon' | 'color' | 'source_label' | 'target_label'
>

const NAME_LABEL = 'Relationship type name'

const relationshipTypeSqliteErrorMetadata: ErrorWording = {
  fieldLabels: { relationship_types: { name: NAME_LABEL } },
  fallbackMessages: { unique: 'A relationship type with this name already exists.' },
}

export function getRelationshipTypesByProject(projectId: number): RelationshipType[] {
  return getDb()
    .select()
    .from(types)
    .where(and(eq(types.project_id, projectId), isNull(types.deleted_at)))
    .all()
}

export function readRelationshipType(database: DatabaseReader, id: number) {
  return database.select().from(types).where(eq(types.id, id)).get()
}

export function getLiveRelationshipType(database: DatabaseReader, projectId: number, id: number) {
  const type = readRelationshipType(database, id)
  if (type?.project_id !== projectId || type.deleted_at) {
    throw new Error('Relationship type not found in this project')
  }
  return type
}

export function createRelationshipType(
  projectId: number,
  { name, ...texts }: Pick<TypeFields, 'name'> & Partial<TypeFields>,
): RelationshipType {
  const row = {
    project_id: projectId,
    name,
    description: texts.description || null,
    icon: texts.icon || null,
    color: texts.color || null,
    source_label: texts.source_label || null,
    target_label: texts.target_label || null,
  }
  return writeType(transaction => {
    assertFreeName(projectId, name)
    return transaction.insert(types).values(row).returning().get()
  })
}

export function updateRelationshipType(
  id: number,
  patch: Partial<TypeFields>,
): RelationshipType | undefined {
  return writeType(transaction => {
    const type = readRelationshipType(transaction, id)
    if (patch.name !== undefined && type?.project_id && !isSameName(patch.name, type.name))
      assertFreeName(type.project_id, patch.name)
    const ofType = transaction.select().from(relationshipsTable).where(isLiveOfType(id))
    ofType.all().forEach(queueReadableBackupForRelationship)
    return transaction
      .update(types)
      .set({ ...patch, updated_at: now })
      .where(eq(types.id, id))
      .returning()
      .get()
  })
}

function assertFreeName(project_id: number, name: string): void {
  if (isNameTaken({ project_id, name })) throw new Error(`${NAME_LABEL} must be unique.`)
}

type NamedType = Pick<RelationshipType, 'name'> & {
  readonly id?: number
  readonly project_id: number
}

/** A type in the trash keeps its name. */
const isNameTaken = ({ id, project_id, name }: NamedType) =>
  getDb()
    .select()
    .from(types)
    .where(eq(types.project_id, project_id))
    .all()
    .some(other => other.id !== id && isSameName(other.name, name))

/** The name under which a type comes back that was deleted for good. */
export const freeRelationshipTypeName = (type: NamedType) =>
  firstFree(
    type.name,
    name => isNameTaken({ ...type, name }),
    number => `${type.name} (${number})`,
  )

const isLiveOfType = (id: number) =>
  and(eq(relationshipsTable.type_id, id), isNull(relationshipsTable.deleted_at))

/** Trashes a type with its relationships. The restore finds them by their equal time. */
export function deleteRelationshipType(id: number): RelationshipType | undefined {
  return writeType(transaction => {
    const type = readRelationshipType(transaction, id)
    if (!type || type.deleted_at) return type
    const time = new Date()
    const trashed = { deleted_at: time, updated_at: time }
    const isOfType = isLiveOfType(id)
    const ids = transaction
      .select({ id: relationshipsTable.id })
      .from(relationshipsTable)
      .where(isOfType)
    const { relationship_id, deleted_at } = relationshipAttributesTable
    transaction
      .update(relationshipAttributesTable)
      .set(trashed)
      .where(and(inArray(relationship_id, ids), isNull(deleted_at)))
      .run()
    const removed = transaction.update(relationshipsTable).set(trashed).where(isOfType).returning()
    removed.all().forEach(queueReadableBackupForRelationship)
    return transaction.update(types).set(trashed).where(eq(types.id, id)).returning().get()
  })
}

function writeType<Type extends RelationshipType | undefined>(
  write: (transaction: Transaction) => Type,
): Type {
  try {
    return inTransaction(transaction => {
      const type = write(transaction)
      if (type?.project_id) touchProjectInDatabase(type.project_id, transaction)
      return type
    })
  } catch (error) {
    throw toHumanReadableSqliteError(error, relationshipTypeSqliteErrorMetadata)
  }
}
