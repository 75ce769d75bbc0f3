import { integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { projectId } from './project'

export const projectBlocksTable = sqliteTable('project_blocks', {
  id: rowId(),
  uuid: syncIdentity(),
  project_id: projectId(),
  name: text().notNull(),
  description: text(),
  content_json: text().notNull(),
  preview_text: text().notNull().default(''),
  favorite: integer().notNull().default(0),
  usage_count: integer().notNull().default(0),
  last_used_at: timestamp(),
  created_at: createdAt(),
  updated_at: updatedAt(),
})
