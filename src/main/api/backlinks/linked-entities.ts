/*
 * Looks up what to show for the entities at the other end of links, with one reader for each kind:
 * concepts, segments, notes and images. The readers select the asked ids through the shared isLive
 * condition and return a map keyed by id. An id that is deleted, unknown or of another project has
 * no entry, so the caller has to cope with the gap. Entries have the same four fields whatever the
 * kind, and what a kind lacks is null.
 */
import { namesMentionedIn } from '@main/api/entity-links/current-names'
import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { resolveConceptColor } from '@shared/colors/hex-color'
import { DOCUMENT_FALLBACK_TITLE } from '@shared/content/entity-mentions'
import { deriveNoteLabel } from '@shared/content/note-label'
import { deserialize } from '@shared/content/rich-content'
import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { notesTable } from '@shared/db/schemas/note'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { type AnyColumn, and, eq, isNull } from 'drizzle-orm'

/** What views of links show of the thing at the other end. */
export type LinkedEntity = {
  readonly name: string
  readonly icon: string | null
  readonly typeColor: string | null
  readonly inheritedTypeColor: string | null
}

type LinkedEntities = ReadonlyMap<number, LinkedEntity>

/**
 * Spread first into the entries of segments, notes and images, so that a field set after it wins,
 * as typeColor does for segments.
 */
const plain = { icon: null, typeColor: null, inheritedTypeColor: null }

/** Live concepts of the project; links to others are passed over. */
export function readLinkedConcepts(projectId: number, ids: readonly number[]): LinkedEntities {
  // The left join keeps a concept without a type in the result; `type` is then null.
  const rows = getDb()
    .select({
      id: conceptsTable.id,
      name: conceptsTable.name,
      icon: conceptsTable.icon,
      color: conceptsTable.color,
      type: entityTypesTable,
    })
    .from(conceptsTable)
    .leftJoin(entityTypesTable, eq(entityTypesTable.id, conceptsTable.type_id))
    .where(isLive(conceptsTable, projectId, ids))
    .all()
  // An empty name gives way to the fallback title, because of `||`, while only a missing icon
  // gives way to that of the type. inheritedTypeColor carries the type's colour even where the
  // concept has one of its own.
  return new Map(
    rows.map(({ id, name, icon, color, type }) => [
      id,
      {
        name: name || DOCUMENT_FALLBACK_TITLE.concept,
        icon: icon ?? type?.icon ?? null,
        typeColor: resolveConceptColor(color, type?.color),
        inheritedTypeColor: type?.color ?? null,
      },
    ]),
  )
}

export function readLinkedSegments(projectId: number, ids: readonly number[]): LinkedEntities {
  const rows = getDb()
    .select({
      id: segmentsTable.id,
      name: segmentsTable.name,
      color: segmentsTable.editor_background_color,
      folderColor: foldersTable.color,
    })
    .from(segmentsTable)
    .leftJoin(foldersTable, eq(foldersTable.id, segmentsTable.folder_id))
    .where(isLive(segmentsTable, projectId, ids))
    .all()
  // The folder's colour goes before the segment's own: a blue segment in a red folder shows red,
  // and shows blue once it has no folder or the folder has no colour.
  return new Map(
    rows.map(({ id, name, color, folderColor }) => [
      id,
      { ...plain, name: name || DOCUMENT_FALLBACK_TITLE.segment, typeColor: folderColor || color },
    ]),
  )
}

export function readLinkedNotes(
  projectId: number,
  ids: readonly number[],
  labelLength?: number,
): LinkedEntities {
  const rows = getDb()
    .select({ id: notesTable.id, content: notesTable.content })
    .from(notesTable)
    .where(isLive(notesTable, projectId, ids))
    .all()
  return new Map(
    rows.map(({ id, content }) => {
      // The label comes from the text, which may mention other entities, so their names are looked
      // up first. This happens once for each note, and the cost grows with the number of ids.
      const document = deserialize(content)
      const names = namesMentionedIn(getDb(), projectId, document)
      return [id, { ...plain, name: deriveNoteLabel(document, names, undefined, labelLength) }]
    }),
  )
}

export function readLinkedImages(projectId: number, ids: readonly number[]): LinkedEntities {
  const rows = getDb()
    .select({ id: imagesTable.id, name: imagesTable.name })
    .from(imagesTable)
    .where(isLive(imagesTable, projectId, ids))
    .all()
  // An image with id 7 and no name shows as "Image #7".
  return new Map(rows.map(({ id, name }) => [id, { ...plain, name: name || `Image #${id}` }]))
}

function isLive(
  table: {
    readonly id: AnyColumn
    readonly project_id: AnyColumn
    readonly deleted_at: AnyColumn
  },
  projectId: number,
  ids: readonly number[],
) {
  return and(eq(table.project_id, projectId), isNull(table.deleted_at), isOneOf(table.id, ids))
}
