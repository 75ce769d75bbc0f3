/*
 * Defines a project's labels, the kinds they are meant for and the things they are attached to.
 * Names are unique among live labels alone, so restoring one from the trash fails if its name has
 * since been taken.
 */
import { sql } from 'drizzle-orm'
import { integer, text, unique, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { workTable } from '../ownership'
import { projectId } from './project'

/** A label in the trash holds no name. */
export const labelsTable = workTable(
  'labels',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: projectId(),
    name: text().notNull(),
    color: text().default('#6b7280'),
    description: text(),
    position: integer().notNull().default(0),
    created_at: createdAt(),
    updated_at: updatedAt(),
    deleted_at: timestamp(),
  },
  table => [
    uniqueIndex('labels_project_id_name_unique')
      .on(table.project_id, table.name)
      .where(sql`deleted_at is null`),
  ],
)

/**
 * Both junction tables use this column, so really deleting a label clears its scopes and
 * attachments, while trashing it keeps them.
 */
export const labelId = () =>
  integer()
    .notNull()
    .references(() => labelsTable.id, { onDelete: 'cascade' })

/** The kinds of thing a label is meant for. */
export const labelScopesJunctionTable = workTable(
  'label_scopes_junction',
  {
    id: rowId(),
    label_id: labelId(),
    scope: text({
      enum: ['unscoped', 'segment', 'image', 'concept', 'note', 'kanban', 'folder', 'block'],
    }).notNull(),
    created_at: createdAt(),
  },
  table => [unique().on(table.label_id, table.scope)],
)

/**
 * `entity_id` has no foreign key, since its table depends on `entity_type`; whoever deletes the
 * entity must remove these rows. Note 4 and image 4 can both carry label 9.
 */
export const entityLabelsJunctionTable = workTable(
  'entity_labels_junction',
  {
    id: rowId(),
    entity_type: text({
      enum: ['segment', 'image', 'concept', 'note', 'kanban', 'folder', 'block'],
    }).notNull(),
    entity_id: integer().notNull(),
    label_id: labelId(),
    position: integer().notNull().default(0),
    created_at: createdAt(),
  },
  table => [unique().on(table.entity_type, table.entity_id, table.label_id)],
)
