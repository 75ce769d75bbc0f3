/*
 * Keeps the table of entity links in step with the text of a document as it is saved. The links
 * are extracted anew, compared with the stored rows by signature, and replaced as a whole if
 * anything differs. Reading, deleting and inserting share the caller's transaction, so a failure
 * halfway cannot leave the document without its links once that is rolled back.
 */
import type { Transaction } from '@main/db/database'
import { preparedQuery } from '@main/db/prepared-query'
import { chunksOf } from '@main/utils/chunks'
import { entityLinksTable } from '@shared/db/schemas/search'
import type { LinkSource } from '@shared/documents/link-source'
import { and, eq, sql } from 'drizzle-orm'
import { type ExtractedEntityLink, extractLinksFromContent } from './extract-entity-links'
import { lazyImageIdByUrl } from './image-id-lookup'

/**
 * Makes the stored links of a document those of its text. Returns whether anything had to change. It
 * runs with every save, and most saves change no link.
 */
export function updateEntityLinks(
  transaction: Transaction,
  projectId: number,
  source: LinkSource,
  document: unknown,
): boolean {
  const links = extractLinksFromContent(document, lazyImageIdByUrl(transaction, projectId))
  const place = { projectId, type: source.type, id: source.id }
  const stored = storedLinks(transaction).all(place)
  const signatures = new Set(stored.map(linkSignature))
  // Extraction yields each target once, so equal counts and a match for every link prove both sets
  // equal. A row whose context was set to null matches no extracted link, so the next save
  // rewrites it even if the text is unchanged.
  const isSame =
    stored.length === links.length && links.every(link => signatures.has(linkSignature(link)))
  if (isSame) return false
  deleteStored(transaction).run(place)
  const rows = links.map(link => ({
    project_id: projectId,
    source_type: source.type,
    source_id: source.id,
    target_type: link.targetType,
    target_id: link.targetId,
    context: link.context,
    occurrence_count: link.occurrenceCount,
  }))
  // Seven values a row make 7000 for a full chunk; one insert of all rows could exceed SQLite's
  // limit on bound parameters.
  for (const chunk of chunksOf(rows, 1000)) transaction.insert(entityLinksTable).values(chunk).run()
  return true
}

/**
 * The placeholder names must match the keys of `place`, which fills them in both queries.
 */
const isOfSource = and(
  eq(entityLinksTable.project_id, sql.placeholder('projectId')),
  eq(entityLinksTable.source_type, sql.placeholder('type')),
  eq(entityLinksTable.source_id, sql.placeholder('id')),
)

const storedLinks = preparedQuery(database =>
  database
    .select({
      targetType: entityLinksTable.target_type,
      targetId: entityLinksTable.target_id,
      context: entityLinksTable.context,
      occurrenceCount: entityLinksTable.occurrence_count,
    })
    .from(entityLinksTable)
    .where(isOfSource),
)

const deleteStored = preparedQuery((database: Transaction) =>
  database.delete(entityLinksTable).where(isOfSource),
)

type StoredLink = Omit<ExtractedEntityLink, 'context'> & { readonly context: string | null }

/**
 * Both sides must list the same fields in the same order. JSON keeps a null context apart from the
 * text "null".
 */
function linkSignature(link: StoredLink): string {
  return JSON.stringify([link.targetType, link.targetId, link.context, link.occurrenceCount])
}
