import { withCurrentNames } from '@main/api/entity-links/current-names'
import { inTransaction, type Transaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { preparedQuery } from '@main/db/prepared-query'
import { safeExtractTextFromContent } from '@shared/content/plain-text'
import { type DocumentKind, deserialize, isLooseNode } from '@shared/content/rich-content'
import { now } from '@shared/db/columns'
import { conceptsTable } from '@shared/db/schemas/concept'
import { searchIndexTable } from '@shared/db/schemas/search'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { stripSoftHyphens } from '@shared/typography/soft-hyphen'
import { and, eq, isNull, sql } from 'drizzle-orm'
import { getActiveConceptAliasesByConceptId } from './concept-aliases'

type SearchEntry = {
  readonly projectId: number
  readonly name: string
  /** Left as it is stored when absent. */
  readonly contentText?: string | null
}

type SearchableConcept = Pick<typeof conceptsTable.$inferSelect, 'id' | 'project_id' | 'name'>

export function upsertSegmentSearchEntry(
  transaction: Transaction,
  { segmentId, ...entry }: SearchEntry & { readonly segmentId: number },
): void {
  upsertEntry(transaction, 'segment', segmentId, entry)
}

/** The name that a document was last found by; undefined when it is not in the index. */
export const readSearchName = (transaction: Transaction, { type, id }: DocumentOwner) =>
  searchName(transaction).get({ type, id })?.name

const searchName = preparedQuery(database =>
  database
    .select({ name: searchIndexTable.name })
    .from(searchIndexTable)
    .where(
      and(
        eq(searchIndexTable.entity_type, sql.placeholder('type')),
        eq(searchIndexTable.entity_id, sql.placeholder('id')),
      ),
    ),
)

/** A concept is found by its text and by all its names. */
export function upsertConceptSearchEntry(
  transaction: Transaction,
  { id, project_id, name }: SearchableConcept,
  description: unknown,
): void {
  const aliases = getActiveConceptAliasesByConceptId(transaction, id)
  const contentText = buildConceptSearchContent(description, aliases)
  upsertEntry(transaction, 'concept', id, { projectId: project_id, name, contentText })
}

/** After a change of its other names. */
export function reindexConceptSearchEntry(conceptId: number): void {
  inTransaction(transaction => {
    const concept = transaction
      .select()
      .from(conceptsTable)
      .where(and(eq(conceptsTable.id, conceptId), isNull(conceptsTable.deleted_at)))
      .get()
    if (!concept) return
    const content = deserialize(concept.description)
    const text = isLooseNode(content)
      ? withCurrentNames(transaction, concept.project_id, content)
      : concept.description
    upsertConceptSearchEntry(transaction, concept, text)
  })
}

/** Documents in the trash are not found. */
export function removeFromSearch(
  transaction: Transaction,
  kind: DocumentKind,
  ids: readonly number[],
): void {
  transaction
    .delete(searchIndexTable)
    .where(and(eq(searchIndexTable.entity_type, kind), isOneOf(searchIndexTable.entity_id, ids)))
    .run()
}

export function renameConceptSearchEntry(
  transaction: Transaction,
  conceptId: number,
  name: string,
): void {
  transaction
    .update(searchIndexTable)
    .set({ name, updated_at: now })
    .where(
      and(eq(searchIndexTable.entity_type, 'concept'), eq(searchIndexTable.entity_id, conceptId)),
    )
    .run()
}

export function buildConceptSearchContent(
  description: unknown,
  aliases: readonly { readonly name: string }[],
): string | null {
  const text = safeExtractTextFromContent(description, 'asWritten').trim()
  const names = aliases
    .map(({ name }) => name.trim())
    .filter(Boolean)
    .join(' ')
  return [text, names].filter(Boolean).join('\n') || null
}

/**
 * An entry that exists keeps its row: the full-text index is joined to it. That would take a word with soft hyphens for
 * several, and an accent of its own, as in what is copied from a PDF, for none: "й" would be "и".
 */
function upsertEntry(
  transaction: Transaction,
  kind: DocumentKind,
  id: number,
  { projectId, name, contentText: text }: SearchEntry,
): void {
  const contentText = text && stripSoftHyphens(text).normalize()
  transaction
    .insert(searchIndexTable)
    .values({
      project_id: projectId,
      entity_type: kind,
      entity_id: id,
      name,
      content_text: contentText,
      updated_at: now,
    })
    .onConflictDoUpdate({
      target: [
        searchIndexTable.project_id,
        searchIndexTable.entity_type,
        searchIndexTable.entity_id,
      ],
      set: { name, content_text: contentText, updated_at: now },
    })
    .run()
}
