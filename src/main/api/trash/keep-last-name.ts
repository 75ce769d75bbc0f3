import { getCurrentNames, withNames } from '@main/api/entity-links/current-names'
import type { Transaction } from '@main/db/database'
import { findStoredTexts, readStoredText, TEXT_TYPES, type TextSource } from '@main/db/stored-texts'
import { rewriteBranchTexts } from '@main/document-history/rewrite-branch-texts'
import { deserialize } from '@shared/content/rich-content'
import { entityLinksTable as links } from '@shared/db/schemas/search'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { isLinkSourceType, type LinkSource } from '@shared/documents/link-source'
import { and, eq, sql } from 'drizzle-orm'
import { rewriteStoredText } from '../stored-text/rewrite-stored-text'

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
  const keepName = (source: TextSource) => {
    const document = deserialize(readStoredText(transaction, source)?.content)
    const named = withNames(document, names)
    if (named === document) return false
    rewriteStoredText(transaction, source, JSON.stringify(named))
    return true
  }
  const changed = listMentioningDocuments(transaction, target).filter(keepName)
  // nothing is indexed from these, so each that mentions anything is read
  const types = TEXT_TYPES.filter(type => !isLinkSourceType(type))
  findStoredTexts(transaction, projectId, '"entityMention"', { types, inTrashToo: true }).forEach(
    keepName,
  )
  const conceptName = target.type === 'concept' && names.concept[target.id]
  if (conceptName) keepRegionNames(transaction, projectId, target.id, conceptName)
  const branched = rewriteBranchTexts(transaction, projectId, text => withNames(text, names))
  return [...changed, ...branched]
}

/** A region on a map is stored with its concept's name of that day, too. */
function keepRegionNames(transaction: Transaction, projectId: number, id: number, name: string) {
  const labels = transaction.all<{ mapId: number; path: string }>(sql`
    SELECT maps.id AS mapId, region.fullkey || '.label' AS path
    FROM maps, json_each(iif(json_valid(editor_state), editor_state, '{}'), '$.layers.regions') AS region
    WHERE project_id = ${projectId} AND region.value ->> 'conceptId' = ${id}
      AND region.value ->> 'label' IS NOT ${name}`)
  for (const { mapId, path } of labels) {
    transaction.run(sql`
      UPDATE maps SET editor_state = json_set(editor_state, ${path}, ${name}) WHERE id = ${mapId}`)
  }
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
