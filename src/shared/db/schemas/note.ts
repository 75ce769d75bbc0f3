import { integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { projectsTable } from './project'

export const notesTable = sqliteTable(
  'notes',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    content: text('content'),
    position: integer('position'),
    completed: integer('completed', { mode: 'boolean' }).notNull().default(false),
    color: text('color'),
    deleted_at: timestamp('deleted_at'),
    status: text('status').default('active'),
    pinned_to_project: integer('pinned_to_project').default(0),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('notes_uuid_unique').on(table.uuid)],
)

export const entityNotesJunctionTable = sqliteTable(
  'entity_notes_junction',
  {
    id: rowId(),
    entity_type: text('entity_type').notNull(),
    entity_id: integer('entity_id').notNull(),
    note_id: integer('note_id')
      .notNull()
      .references(() => notesTable.id, { onDelete: 'cascade' }),
    created_at: createdAt(),
  },
  table => [
    uniqueIndex('entity_notes_junction_entity_type_entity_id_note_id_unique').on(
      table.entity_type,
      table.entity_id,
      table.note_id,
    ),
  ],
)

export const noteEditorAnchorsTable = sqliteTable(
  'note_editor_anchors',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    owner_type: text('owner_type').notNull(),
    owner_id: integer('owner_id').notNull(),
    note_id: integer('note_id')
      .notNull()
      .references(() => notesTable.id, { onDelete: 'cascade' }),
    anchor_type: text('anchor_type').notNull(),
    block_id: text('block_id').notNull(),
    selected_text: text('selected_text'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    uniqueIndex(
      'note_editor_anchors_project_id_owner_type_owner_id_note_id_anchor_type_block_id_unique',
    ).on(
      table.project_id,
      table.owner_type,
      table.owner_id,
      table.note_id,
      table.anchor_type,
      table.block_id,
    ),
  ],
)
