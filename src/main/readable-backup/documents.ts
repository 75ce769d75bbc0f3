import { currentNoteLabel } from '@main/api/entity-links/current-note-labels'
import { getDb } from '@main/db/database'
import { ownerTables } from '@main/db/owner-row'
import { readStoredText, storedTexts } from '@main/db/stored-texts'
import { entityTypesTable } from '@shared/db/schemas/concept'
import { foldersTable } from '@shared/db/schemas/segment'
import { LINK_SOURCE_TYPES, type LinkSource } from '@shared/documents/link-source'
import { and, eq, isNotNull, isNull } from 'drizzle-orm'
import type { QueueItem } from './queue'

export type LiveDocument = {
  readonly uuid: string
  readonly title: string
  /** Names from the project's folder down. */
  readonly folders: readonly string[]
  readonly text: string | null
  /** Whether the text begins with its title. A note is all text. */
  readonly isTitled: boolean
  readonly contentHash: string | null
  /** Of a note, which has no history. */
  readonly editedAt?: number
}

/** Undefined for a document that is missing or in the trash. */
export function readLiveDocument({
  projectId,
  entityType,
  entityId,
}: QueueItem): LiveDocument | undefined {
  const { table } = storedTexts[entityType]
  const row = getDb()
    .select()
    .from(table)
    .where(and(eq(table.id, entityId), eq(table.project_id, projectId), isNull(table.deleted_at)))
    .get() as (typeof table)['$inferSelect'] | undefined
  if (!row?.uuid) return undefined
  const { uuid } = row
  if ('content' in row) {
    return {
      uuid,
      title: currentNoteLabel(projectId, row),
      folders: ['Notes'],
      text: row.content,
      isTitled: false,
      contentHash: null,
      editedAt: row.updated_at.getTime(),
    }
  }
  const folders =
    'type_id' in row
      ? ['Concepts', ...namesDownTo(row.type_id, readType)]
      : ['Segments', ...namesDownTo(row.folder_id, readFolder)]
  return {
    uuid,
    title: row.name,
    folders,
    text: row.description,
    isTitled: true,
    contentHash: row.content_hash,
  }
}

/** Segments, then concepts, then notes. */
export const listLiveItems = (projectId: number, priority: QueueItem['priority']) =>
  listItems(projectId, priority, isNull)

export const listItemsInTrash = (projectId: number) => listItems(projectId, 'dirty', isNotNull)

function listItems(
  projectId: number,
  priority: QueueItem['priority'],
  isWanted: typeof isNull,
): QueueItem[] {
  return LINK_SOURCE_TYPES.flatMap(entityType => {
    const { table } = storedTexts[entityType]
    const rows = getDb()
      .select({ id: table.id })
      .from(table)
      .where(and(eq(table.project_id, projectId), isWanted(table.deleted_at)))
      .orderBy(table.id)
      .all()
    return rows.map(({ id }) => ({ projectId, entityType, entityId: id, priority }))
  })
}

/** Also of a document in the trash. */
export function readDocumentUuid({
  entityType,
  entityId,
}: Pick<QueueItem, 'entityType' | 'entityId'>) {
  const { table } = storedTexts[entityType]
  return getDb().select({ uuid: table.uuid }).from(table).where(eq(table.id, entityId)).get()?.uuid
}

export function readProjectId(kind: LinkSource['type'], id: number): number | undefined {
  const { table } = storedTexts[kind]
  return (
    getDb().select({ id: table.project_id }).from(table).where(eq(table.id, id)).get()?.id ??
    undefined
  )
}

/** Also of a document in the trash. */
export function entityNameById(kind: string, id: number): string {
  if (kind === 'note') {
    const note = readStoredText(getDb(), { type: kind, id })
    return note ? currentNoteLabel(note.project_id, note) : 'Note'
  }
  if (kind !== 'segment' && kind !== 'concept') return kind
  const table = ownerTables[kind]
  const row = getDb().select({ name: table.name }).from(table).where(eq(table.id, id)).get()
  return row?.name ?? (kind === 'segment' ? 'Segment' : 'Concept')
}

type Container = { readonly name: string; readonly parentId: number | null }

function namesDownTo(lastId: number | null, read: (id: number) => Container | undefined): string[] {
  const names = new Map<number, string>()
  for (let id = lastId; id !== null && !names.has(id); ) {
    const container = read(id)
    if (!container) break
    names.set(id, container.name)
    id = container.parentId
  }
  return [...names.values()].reverse()
}

const readFolder = (id: number) =>
  getDb()
    .select({ name: foldersTable.name, parentId: foldersTable.parent_folder_id })
    .from(foldersTable)
    .where(and(eq(foldersTable.id, id), isNull(foldersTable.deleted_at)))
    .get()

const readType = (id: number) =>
  getDb()
    .select({ name: entityTypesTable.name, parentId: entityTypesTable.parent_type_id })
    .from(entityTypesTable)
    .where(eq(entityTypesTable.id, id))
    .get()
