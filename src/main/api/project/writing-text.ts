import { getDb } from '@main/db/database'
import { searchIndexTable } from '@shared/db/schemas/search'
import { and, asc, eq, inArray } from 'drizzle-orm'

/** Everything written in a project as plain text. The search entries hold the live documents only. */
export function getProjectWritingText(projectId: number): string {
  return getDb()
    .select({ text: searchIndexTable.content_text })
    .from(searchIndexTable)
    .where(
      and(
        eq(searchIndexTable.project_id, projectId),
        inArray(searchIndexTable.entity_type, ['segment', 'concept']),
      ),
    )
    .orderBy(asc(searchIndexTable.id))
    .all()
    .map(({ text }) => text?.trim())
    .filter(Boolean)
    .join('\n')
}
