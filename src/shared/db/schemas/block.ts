import { integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { projectsTable } from './project'

export const projectBlocksTable = sqliteTable(
  'project_blocks',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull(),
    description: text('description'),
    content_json: text('content_json').notNull(),
    preview_text: text('preview_text').notNull().default(''),
    favorite: integer('favorite').notNull().default(0),
    usage_count: integer('usage_count').notNull().default(0),
    last_used_at: timestamp('last_used_at'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('project_blocks_uuid_unique').on(table.uuid)],
)
