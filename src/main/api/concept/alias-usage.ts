import { countAliasMentionsInContent } from '@main/api/derived-data/concept-aliases'
import { getDb } from '@main/db/database'
import { deserialize } from '@shared/content/rich-content'
import { conceptsTable } from '@shared/db/schemas/concept'
import { notesTable } from '@shared/db/schemas/note'
import { segmentsTable } from '@shared/db/schemas/segment'
import { and, eq, isNull, like } from 'drizzle-orm'
import { readAliasOwner } from './aliases'

const documentColumns = [
  { table: conceptsTable, text: conceptsTable.description },
  { table: segmentsTable, text: segmentsTable.description },
  { table: notesTable, text: notesTable.content },
]

/** How many mentions show an alias, and in how many documents. */
export function getConceptAliasUsage(aliasId: number) {
  const owner = readAliasOwner(getDb(), aliasId)
  if (!owner) return { aliasId, conceptId: null, projectId: null, mentionCount: 0, sourceCount: 0 }
  const counts = readCandidates(owner.projectId, aliasId)
    .map(({ text }) => countAliasMentionsInContent(deserialize(text), owner.conceptId, aliasId))
    .filter(count => count > 0)
  const mentionCount = counts.reduce((sum, count) => sum + count, 0)
  return { aliasId, ...owner, mentionCount, sourceCount: counts.length }
}

/** Only texts that may hold the id are parsed. */
function readCandidates(projectId: number, aliasId: number) {
  return documentColumns.flatMap(({ table, text }) =>
    getDb()
      .select({ text })
      .from(table)
      .where(
        and(
          eq(table.project_id, projectId),
          isNull(table.deleted_at),
          like(text, `%"aliasId":${aliasId}%`),
        ),
      )
      .all(),
  )
}
