/*
 * Gathers what a project has in its trash into one list, with one shape for rows of quite
 * different tables. Each kind is read by its own query for rows with a deletion time, and `toItem`
 * gives them a common form with a name to show and some extra fields. Notes take a longer way:
 * their name and summary come from their text, and two lookups made beforehand tell whether they
 * still hang on something and in which column they stood. Nothing is written here.
 */
import { getCurrentNames } from '@main/api/entity-links/current-names'
import { getDb } from '@main/db/database'
import { DOCUMENT_FALLBACK_TITLE, type MentionNames } from '@shared/content/entity-mentions'
import { deriveNoteLabel } from '@shared/content/note-label'
import { safeExtractTextFromContent } from '@shared/content/plain-text'
import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import {
  entityLabelsJunctionTable,
  labelScopesJunctionTable,
  labelsTable,
} from '@shared/db/schemas/label'
import { notesTable } from '@shared/db/schemas/note'
import { relationshipTypesTable } from '@shared/db/schemas/relationship'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { and, eq, isNotNull } from 'drizzle-orm'
import { listNotesWithoutPlace } from './notes-without-place'

export const TRASH_KINDS = [
  'segment',
  'concept',
  'type',
  'relationshipType',
  'note',
  'folder',
  'label',
] as const

export type TrashKind = (typeof TRASH_KINDS)[number]

export type TrashItem = {
  readonly id: number
  readonly project_id: number
  readonly type: TrashKind
  readonly name: string
  /** The text of a note; null when there is none. */
  readonly summary: string | null
  readonly deleted_at: string
  readonly meta?: Readonly<Record<string, unknown>>
}

/** What lies in a project's trash, the last thrown away first. */
export function getDeletedItems(projectId: number): TrashItem[] {
  // Passed on as a condition, so the search for notes without a place covers only those in the
  // trash.
  const isTrashed = isNotNull(notesTable.deleted_at)
  // A link row counts as a place even when its document is in the trash as well, so such a note
  // gets `has_place` true.
  const notesWithoutPlace = new Set(listNotesWithoutPlace(getDb(), projectId, isTrashed))
  const columns = readColumnsOfNotes(projectId)
  const names = getCurrentNames(projectId)
  const items = [
    ...readRows(segmentsTable, projectId).map(row =>
      toItem('segment', row, row.name || DOCUMENT_FALLBACK_TITLE.segment, {
        folder_id: row.folder_id,
      }),
    ),
    ...readConcepts(projectId),
    ...readRows(entityTypesTable, projectId).map(row =>
      toItem('type', row, row.name || 'Untitled type', {
        parent_type_id: row.parent_type_id,
        icon: row.icon,
      }),
    ),
    ...readRows(relationshipTypesTable, projectId).map(row =>
      toItem('relationshipType', row, row.name, { icon: row.icon }),
    ),
    ...readRows(notesTable, projectId).map(row =>
      toNoteItem(names, row, {
        has_place: !notesWithoutPlace.has(row.id),
        column_id: columns.get(row.id),
      }),
    ),
    ...readRows(foldersTable, projectId).map(row =>
      toItem('folder', row, row.name || 'Untitled folder', {
        folder_type: row.folder_type,
        parent_folder_id: row.parent_folder_id,
      }),
    ),
    ...readRows(labelsTable, projectId).map(row =>
      toItem('label', row, row.name || 'Untitled tag', {
        color: row.color,
      }),
    ),
  ]
  // The sort is stable, so items of the same moment keep the order of the spreads above: a segment
  // stands before a note that went with it.
  return items.sort((a, b) => Date.parse(b.deleted_at) - Date.parse(a.deleted_at))
}

type TrashTable =
  | typeof segmentsTable
  | typeof entityTypesTable
  | typeof relationshipTypesTable
  | typeof notesTable
  | typeof foldersTable
  | typeof labelsTable

function readRows<Table extends TrashTable>(
  table: Table,
  projectId: number,
): Table['$inferSelect'][] {
  // The cast lets the builder work with the plain union, while the return type still follows the
  // table that was passed.
  return getDb()
    .select()
    .from(table as TrashTable)
    .where(and(eq(table.project_id, projectId), isNotNull(table.deleted_at)))
    .all()
}

/**
 * Concepts do not go through `readRows` because they show the icon of their type. The left join
 * keeps those without a type, with a null icon. The type's own deletion time is not asked for, so
 * a type in the trash still lends its icon.
 */
function readConcepts(projectId: number): TrashItem[] {
  return getDb()
    .select({ concept: conceptsTable, typeIcon: entityTypesTable.icon })
    .from(conceptsTable)
    .leftJoin(entityTypesTable, eq(entityTypesTable.id, conceptsTable.type_id))
    .where(and(eq(conceptsTable.project_id, projectId), isNotNull(conceptsTable.deleted_at)))
    .all()
    .map(({ concept, typeIcon }) =>
      toItem('concept', concept, concept.name || DOCUMENT_FALLBACK_TITLE.concept, {
        type_id: concept.type_id,
        type_icon: typeIcon,
      }),
    )
}

type TrashedRow = {
  readonly id: number
  readonly project_id: number | null
  readonly deleted_at: Date | null
}

function toItem(
  type: TrashKind,
  { id, project_id, deleted_at }: TrashedRow,
  name: string,
  meta?: TrashItem['meta'],
): TrashItem {
  // The queries let no row through without a time or a project, so the fallbacks here and below
  // only satisfy the nullable types.
  const time = (deleted_at ?? new Date(0)).toISOString()
  return { id, project_id: project_id ?? 0, type, name, summary: null, deleted_at: time, meta }
}

/** A note has no name, so its text tells it from others. */
function toNoteItem(
  names: MentionNames,
  note: typeof notesTable.$inferSelect,
  meta: TrashItem['meta'],
): TrashItem {
  const name = deriveNoteLabel(note.content, names, note.id)
  // Text that comes out empty becomes null, as `TrashItem` promises.
  const summary = safeExtractTextFromContent(note.content, names, { keepTitle: true }) || null
  return { ...toItem('note', note, name, meta), summary }
}

/** The labels by which notes stood on the board, also those that are in the trash with them. */
function readColumnsOfNotes(projectId: number): ReadonlyMap<number, number> {
  const { entity_type, entity_id, label_id } = entityLabelsJunctionTable
  const { label_id: scoped, scope } = labelScopesJunctionTable
  // The join on the scope drops labels that are no column. Live notes are in the result too, but
  // only trashed ones are looked up.
  const rows = getDb()
    .select({ note: entity_id, label: label_id })
    .from(entityLabelsJunctionTable)
    .innerJoin(labelsTable, eq(labelsTable.id, label_id))
    .innerJoin(labelScopesJunctionTable, and(eq(scoped, label_id), eq(scope, 'kanban')))
    .where(and(eq(labelsTable.project_id, projectId), eq(entity_type, 'note')))
    .all()
  // A note in two columns keeps the one read last: label 2 and then label 5 for note 7 leave 5.
  return new Map(rows.map(({ note, label }) => [note, label]))
}
