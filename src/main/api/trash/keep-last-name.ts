import { getCurrentNames, withNames } from '@main/api/entity-links/current-names'
import { getDb, type Transaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { findStoredTexts, readStoredText, TEXT_TYPES, type TextSource } from '@main/db/stored-texts'
import type { Write } from '@main/db/write-in-steps'
import { rewriteBranchTexts } from '@main/document-history/rewrite-branch-texts'
import { deserialize } from '@shared/content/rich-content'
import { conceptsTable } from '@shared/db/schemas/concept'
import { entityLinksTable as links } from '@shared/db/schemas/search'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { isLinkSourceType, type LinkSource } from '@shared/documents/link-source'
import { and, eq, or, sql } from 'drizzle-orm'
import { rewriteStoredText } from '../stored-text/rewrite-stored-text'

/**
 * Writes the names of documents into the texts that mention them, before their rows go for good: without
 * the row, a mention shows what it stores, which is the name of the day when it was made. Adds the documents
 * whose text was rewritten to `changed`.
 */
export function* keepLastNames(
  projectId: number,
  targets: readonly DocumentOwner[],
  changed: LinkSource[],
): Generator<Write> {
  const idsOf = (type: DocumentOwner['type']) =>
    targets.filter(target => target.type === type).map(({ id }) => id)
  const ids = { concept: idsOf('concept'), segment: idsOf('segment') }
  const names = getCurrentNames(projectId, ids)
  const keepName = (transaction: Transaction, source: TextSource) => {
    const document = deserialize(readStoredText(transaction, source)?.content)
    const named = withNames(document, names)
    if (named === document) return false
    rewriteStoredText(transaction, source, JSON.stringify(named))
    return true
  }
  const going = new Set(targets.map(({ type, id }) => `${type} ${id}`))
  for (const source of listMentioningDocuments(ids)) {
    if (going.has(`${source.type} ${source.id}`)) continue
    yield transaction => void (keepName(transaction, source) && changed.push(source))
  }
  // nothing is indexed from these, so each that mentions anything is read
  const types = TEXT_TYPES.filter(type => !isLinkSourceType(type))
  const others = findStoredTexts(getDb(), projectId, '"entityMention"', { types, inTrashToo: true })
  for (const source of others) yield transaction => void keepName(transaction, source)
  yield transaction => keepRegionNames(transaction, projectId, ids.concept)
  yield* rewriteBranchTexts(projectId, text => withNames(text, names), changed)
}

/** A region on a map is stored with its concept's name of that day, too. */
function keepRegionNames(transaction: Transaction, projectId: number, ids: readonly number[]) {
  const labels = transaction.all<{ mapId: number; path: string; name: string }>(sql`
    SELECT maps.id AS mapId, region.fullkey || '.label' AS path, concepts.name
    FROM maps, json_each(iif(json_valid(editor_state), editor_state, '{}'), '$.layers.regions') AS region
      JOIN concepts ON concepts.id = region.value ->> 'conceptId'
    WHERE maps.project_id = ${projectId} AND ${isOneOf(conceptsTable.id, ids)}
      AND concepts.name <> '' AND region.value ->> 'label' IS NOT concepts.name`)
  for (const { mapId, path, name } of labels) {
    transaction.run(sql`
      UPDATE maps SET editor_state = json_set(editor_state, ${path}, ${name}) WHERE id = ${mapId}`)
  }
}

const listMentioningDocuments = (
  ids: Readonly<Record<DocumentOwner['type'], readonly number[]>>,
): LinkSource[] =>
  getDb()
    .selectDistinct({ type: links.source_type, id: links.source_id })
    .from(links)
    .where(
      or(
        and(eq(links.target_type, 'concept'), isOneOf(links.target_id, ids.concept)),
        and(eq(links.target_type, 'segment'), isOneOf(links.target_id, ids.segment)),
      ),
    )
    .all()
