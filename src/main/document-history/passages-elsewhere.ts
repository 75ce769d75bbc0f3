import type { DatabaseReader } from '@main/db/database'
import { readOwner } from '@main/db/owner-row'
import { documentBlockId } from '@shared/branch-merge/match-blocks'
import type { RichContentNode } from '@shared/content/rich-content'
import { segmentsTable } from '@shared/db/schemas/segment'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { and, eq, isNull, ne } from 'drizzle-orm'

/** The segments in which paragraphs stand that have left a text since `base`, by block id: it may have been split. */
export function findPassagesElsewhere(
  database: DatabaseReader,
  owner: DocumentOwner,
  base: RichContentNode | null,
  text: RichContentNode,
): Readonly<Record<string, string>> {
  const left = new Set(base?.content?.map(documentBlockId))
  for (const block of text.content ?? []) left.delete(documentBlockId(block))
  if (left.size === 0) return {}
  const { id, name, description, project_id, deleted_at } = segmentsTable
  const isInProject = eq(project_id, readOwner(database, owner)!.project_id)
  const isOther = owner.type === 'segment' ? ne(id, owner.id) : undefined
  return Object.fromEntries(
    database
      .select({ name, description })
      .from(segmentsTable)
      .where(and(isInProject, isOther, isNull(deleted_at)))
      .all()
      .flatMap(({ name, description }) =>
        [...(description ?? '').matchAll(/"blockId":"([^"]+)"/g)].map(([, id]) => [id!, name]),
      )
      .filter(([id]) => left.has(id!)),
  )
}
