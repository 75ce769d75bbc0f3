import { getCurrentNames, withNames } from '@main/api/entity-links/current-names'
import type { Transaction } from '@main/db/database'
import { rewriteBranchTexts } from '@main/document-history/rewrite-branch-texts'
import type { CurrentNames } from '@shared/content/entity-mentions'
import { deserialize } from '@shared/content/rich-content'
import { entityLinksTable as links } from '@shared/db/schemas/search'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { LinkSource } from '@shared/documents/link-source'
import { and, eq, sql } from 'drizzle-orm'
import { readStoredText, rewriteStoredText } from '../stored-text/stored-text'

/**
 * Writes the name of a document into the texts that mention it, before its row goes for good: without
 * the row, a mention shows what it stores, which is the name of the day when it was made. Returns the
 * documents whose text was rewritten.
 */
export function keepLastName(
  transaction: Transaction,
  projectId: number,
  target: DocumentOwner,
): LinkSource[] {
  const ids = { concept: [], segment: [], [target.type]: [target.id] }
  const names = getCurrentNames(projectId, ids)
  const changed = listMentioningDocuments(transaction, target).filter(source => {
    const stored = readStoredText(transaction, source)
    const document = deserialize(stored?.content)
    const named = withNames(document, names)
    if (!stored || named === document) return false
    rewriteStoredText(transaction, stored, JSON.stringify(named))
    return true
  })
  const branched = rewriteBranchTexts(transaction, projectId, text => withNames(text, names))
  renameInOtherTexts(transaction, projectId, names)
  return [...changed, ...branched]
}

const listMentioningDocuments = (
  transaction: Transaction,
  { type, id }: DocumentOwner,
): LinkSource[] =>
  transaction
    .selectDistinct({ type: links.source_type, id: links.source_id })
    .from(links)
    .where(and(eq(links.target_type, type), eq(links.target_id, id)))
    .all()

/** Nothing is indexed from these, so each that mentions anything is read. */
const OTHER_TEXTS = [
  ['folders', 'description'],
  ['project_blocks', 'content_json'],
] as const

function renameInOtherTexts(
  transaction: Transaction,
  projectId: number,
  names: CurrentNames,
): void {
  for (const [tableName, columnName] of OTHER_TEXTS) {
    const [table, column] = [sql.identifier(tableName), sql.identifier(columnName)]
    const rows = transaction.all<{ id: number; text: string }>(sql`
      SELECT id, ${column} AS text FROM ${table}
      WHERE project_id = ${projectId} AND instr(${column}, '"entityMention"') > 0`)
    for (const { id, text } of rows) {
      const document = deserialize(text)
      const named = withNames(document, names)
      if (named === document) continue
      transaction.run(sql`
        UPDATE ${table} SET ${column} = ${JSON.stringify(named)}, updated_at = unixepoch()
        WHERE id = ${id}`)
    }
  }
}
