/*
 * Stores notes, their links to other things and their places in documents. Really deleting a note
 * removes its links and anchors; trashing it keeps them for a restore.
 */
import { integer, text, unique } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { workTable } from '../ownership'
import { projectId } from './project'

/**
 * `completed` is read as a boolean, but `pinned_to_project` as a number or null.
 */
export const notesTable = workTable('notes', {
  id: rowId(),
  uuid: syncIdentity(),
  project_id: projectId(),
  content: text(),
  position: integer(),
  completed: integer({ mode: 'boolean' }).notNull().default(false),
  color: text(),
  deleted_at: timestamp(),
  status: text().default('active'),
  pinned_to_project: integer().default(0),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/**
 * A function, so that each table using it gets a column builder of its own.
 */
const noteId = () =>
  integer()
    .notNull()
    .references(() => notesTable.id, { onDelete: 'cascade' })

/**
 * A note may be linked to many entities, once to each. `entity_type` is free text and `entity_id`
 * has no foreign key, so deleting an entity leaves its links behind unless the caller removes
 * them.
 */
export const entityNotesJunctionTable = workTable(
  'entity_notes_junction',
  {
    id: rowId(),
    entity_type: text().notNull(),
    entity_id: integer().notNull(),
    note_id: noteId(),
    created_at: createdAt(),
  },
  table => [unique().on(table.entity_type, table.entity_id, table.note_id)],
)

/** The place in a document that a note is about. */
export const noteEditorAnchorsTable = workTable(
  'note_editor_anchors',
  {
    id: rowId(),
    project_id: projectId(),
    owner_type: text({ enum: ['segment', 'concept'] }).notNull(),
    owner_id: integer().notNull(),
    note_id: noteId(),
    anchor_type: text().notNull(),
    block_id: text().notNull(),
    selected_text: text(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    unique().on(
      table.project_id,
      table.owner_type,
      table.owner_id,
      table.note_id,
      table.anchor_type,
      table.block_id,
    ),
  ],
)
