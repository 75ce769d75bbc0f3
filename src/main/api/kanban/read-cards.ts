import { getCurrentNames } from '@main/api/entity-links/current-names'
import { getLiveNotesByIds } from '@main/api/note/get-notes'
import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { collapseWhitespace } from '@shared/content/collapse-whitespace'
import type { MentionNames } from '@shared/content/entity-mentions'
import { getBoundedRichTextExcerpt } from '@shared/content/excerpt'
import { deriveNoteLabel } from '@shared/content/note-label'
import { safeExtractTextFromContent } from '@shared/content/plain-text'
import { conceptImagesTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import type { KanbanCard, KanbanEntityType } from '@shared/planning/kanban-board'
import type { AppNote } from '@shared/planning/note-record'
import { groupPairs } from '@shared/utils/group-pairs'
import { asc } from 'drizzle-orm'
import { cardTables } from './board-order'

/** What a card shows of its own entity. */
export type CardFace = Omit<KanbanCard, 'labels' | 'linkedEntities' | 'nestedNotes' | 'labelId'>

const EXCERPT_LENGTH = 320

const EMPTY_FIELDS = {
  content: null,
  position: null,
  deleted_at: null,
  status: null,
  pinned_to_project: false,
  completed: false,
  color: null,
  editor_anchor_count: 0,
  previewText: null,
  thumbnailUrl: null,
  thumbnailPositionX: null,
  thumbnailPositionY: null,
}

export function readCardFaces(
  projectId: number,
  type: KanbanEntityType,
  ids: readonly number[],
): CardFace[] {
  if (type === 'image') return readImageFaces(ids)
  const names = getCurrentNames(projectId)
  return type === 'note'
    ? getLiveNotesByIds(ids).map(note => toNoteFace(note, names))
    : readDocumentFaces(names, type, ids)
}

export function toNoteFace({ uuid: _, ...note }: AppNote, names: MentionNames): CardFace {
  return {
    ...EMPTY_FIELDS,
    ...note,
    entityType: 'note',
    entityId: note.id,
    title: deriveNoteLabel(note.content, names, note.id),
    previewText: collapseWhitespace(
      safeExtractTextFromContent(note.content, names, { keepTitle: true }),
    ),
  }
}

function readDocumentFaces(
  names: MentionNames,
  type: 'concept' | 'segment',
  ids: readonly number[],
): CardFace[] {
  const table = cardTables[type]
  const { id, project_id, name, position, description, created_at, updated_at } = table
  return getDb()
    .select({ id, project_id, name, position, description, created_at, updated_at })
    .from(table)
    .where(isOneOf(id, ids))
    .all()
    .map(row => ({
      ...toFace(type, row),
      position: row.position,
      previewText: getBoundedRichTextExcerpt(row.description, names, EXCERPT_LENGTH),
    }))
}

/** An image is framed as in the concept that framed it last, each axis by itself. */
function readImageFaces(ids: readonly number[]): CardFace[] {
  const uses = getDb()
    .select()
    .from(conceptImagesTable)
    .where(isOneOf(conceptImagesTable.image_id, ids))
    .orderBy(asc(conceptImagesTable.id))
    .all()
  const usesByImage = groupPairs(uses.map(use => [use.image_id, use]))
  const framing = (id: number, axis: 'picture_position_x' | 'picture_position_y') =>
    usesByImage.get(id)?.findLast(use => use[axis] !== null)?.[axis] ?? null
  return getDb()
    .select()
    .from(imagesTable)
    .where(isOneOf(imagesTable.id, ids))
    .all()
    .map(image => ({
      ...toFace('image', image),
      thumbnailUrl: image.thumbnail_url,
      thumbnailPositionX: framing(image.id, 'picture_position_x'),
      thumbnailPositionY: framing(image.id, 'picture_position_y'),
    }))
}

type NamedRow = { id: number; project_id: number; name: string; created_at: Date; updated_at: Date }

function toFace(entityType: KanbanEntityType, row: NamedRow): CardFace {
  return {
    ...EMPTY_FIELDS,
    id: row.id,
    entityType,
    entityId: row.id,
    project_id: row.project_id,
    title: row.name,
    created_at: toIso(row.created_at),
    updated_at: toIso(row.updated_at),
  }
}

const toIso = (time: Date) => new Date(time.getTime() || 0).toISOString()
