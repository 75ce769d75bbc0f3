import { getDb } from '@main/db/database'
import { sql } from 'drizzle-orm'

/** What a project's live concepts are called. One plain query, since each chapter that opens asks for it. */
export const getConceptNames = (projectId: number): string[] =>
  getDb()
    .all<{ name: string }>(
      sql`WITH live AS (SELECT id, name FROM concepts WHERE project_id = ${projectId} AND deleted_at IS NULL)
        SELECT name FROM live UNION
        SELECT name FROM concept_aliases WHERE deleted_at IS NULL AND concept_id IN (SELECT id FROM live)`,
    )
    .map(({ name }) => name)
