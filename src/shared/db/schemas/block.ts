/*
 * Defines a project's stored blocks of content, with the text as work, the favourite mark as a
 * setting and the usage figures as derived.
 */
import { integer, text } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { derived, setting, workTable } from '../ownership'
import { projectId } from './project'

/**
 * By `editTimeAfter`, a change to `favorite`, `usage_count` or `last_used_at` alone keeps
 * `updated_at`.
 */
export const projectBlocksTable = workTable('project_blocks', {
  id: rowId(),
  uuid: syncIdentity(),
  project_id: projectId(),
  name: text().notNull(),
  description: text(),
  content_json: text().notNull(),
  preview_text: text().notNull().default(''),
  favorite: setting(integer().notNull().default(0)),
  usage_count: derived(integer().notNull().default(0)),
  last_used_at: derived(timestamp()),
  created_at: createdAt(),
  updated_at: updatedAt(),
})
