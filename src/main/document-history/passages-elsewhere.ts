/*
 * Finds the blocks that shrank or vanished between a base and a text, then looks for their ids in
 * the stored JSON of the project's other segments, without parsing it. The answer gives a
 * segment's name for a block id.
 */
import type { DatabaseReader } from '@main/db/database'
import { readOwner } from '@main/db/owner-row'
import { documentBlockId } from '@shared/branch-merge/match-blocks'
import { richContentToPlainText } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import { segmentsTable } from '@shared/db/schemas/segment'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { and, eq, isNull, ne } from 'drizzle-orm'

/**
 * The segments that have paragraphs of which a text has lost a part since `base`, or all, by block id: it may have been
 * split. Cut within a paragraph, both parts have its id.
 */
export function findPassagesElsewhere(
  database: DatabaseReader,
  owner: DocumentOwner,
  base: RichContentNode | null,
  text: RichContentNode,
): Readonly<Record<string, string>> {
  const left = new Map(text.content?.map(block => [documentBlockId(block), wordsOf(block)]))
  const isCut = (block: RichContentNode) => {
    // A block that is gone counts as empty, and any string includes the empty one, so it is cut
    // unless it was empty before. "Sun. Gulls." to "Gulls." is a cut, "Rain" to "Rain!" is not.
    const [before, now = ''] = [wordsOf(block), left.get(documentBlockId(block))]
    return before !== now && before.includes(now)
  }
  const ids = new Set(base?.content?.filter(isCut).map(documentBlockId))
  if (ids.size === 0) return {}
  const { id, name, description, project_id, deleted_at } = segmentsTable
  const isInProject = eq(project_id, readOwner(database, owner)!.project_id)
  const isOther = owner.type === 'segment' ? ne(id, owner.id) : undefined
  // If several segments have the same block id, the last row read gives the name.
  return Object.fromEntries(
    database
      .select({ name, description })
      .from(segmentsTable)
      .where(and(isInProject, isOther, isNull(deleted_at)))
      .all()
      .flatMap(({ name, description }) =>
        [...(description ?? '').matchAll(/"blockId":"([^"]+)"/g)].map(([, id]) => [id!, name]),
      )
      .filter(([id]) => ids.has(id!)),
  )
}

const wordsOf = (block: RichContentNode) => richContentToPlainText(block, 'asWritten')
