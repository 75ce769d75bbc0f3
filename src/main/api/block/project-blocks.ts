/*
 * Stores and reads the blocks of a project. toColumns turns the given content into columns on the
 * way in, and toAppProjectBlock turns a row into what callers get: parsed content, a boolean
 * favourite, times as ISO strings and no uuid. A change to a block and the touch of its project
 * share one transaction. Labels are read only by getProjectBlocks; creating and updating return an
 * empty label list.
 */
import { releaseImageFiles } from '@main/api/image/release-image-files'
import {
  getLabelsForEntities,
  isOnEntity,
  type LabelAssignment,
} from '@main/api/label/entity-labels'
import { getDb, inTransaction } from '@main/db/database'
import { deserialize } from '@shared/content/rich-content'
import { now } from '@shared/db/columns'
import { projectBlocksTable } from '@shared/db/schemas/block'
import { entityLabelsJunctionTable } from '@shared/db/schemas/label'
import { desc, eq, sql } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'

type BlockRow = typeof projectBlocksTable.$inferSelect

export type BlockContent = {
  readonly name: string
  readonly description?: string | null
  /** A document; its blocks are what the writer inserts. */
  readonly contentJson: unknown
  readonly previewText?: string
  readonly favorite?: boolean
}

export type NewBlock = BlockContent & { readonly projectId: number }

export type BlockChanges = Partial<BlockContent> & {
  readonly usageCount?: number
  /** The block was inserted once more. */
  readonly bumpUsage?: boolean
}

/**
 * Follows the return value of toAppProjectBlock, so a column added to the table reaches callers
 * unless it is taken out there.
 */
export type ProjectBlock = ReturnType<typeof toAppProjectBlock>

/** The pieces of text that a writer keeps for another time: favourites first, then the latest. */
export function getProjectBlocks(projectId: number): ProjectBlock[] {
  const labels = getLabelsForEntities(projectId, 'block')
  return getDb()
    .select()
    .from(projectBlocksTable)
    .where(eq(projectBlocksTable.project_id, projectId))
    .orderBy(desc(projectBlocksTable.favorite), desc(projectBlocksTable.updated_at))
    .all()
    .map(block => toAppProjectBlock(block, labels.get(block.id)))
}

export function createProjectBlock({ projectId, ...content }: NewBlock): ProjectBlock {
  return inTransaction(transaction => {
    // The name and the content are set again after the spread, because toColumns may leave them
    // undefined and a new row needs both.
    const block = transaction
      .insert(projectBlocksTable)
      .values({
        project_id: projectId,
        ...toColumns(content),
        name: content.name.trim(),
        content_json: JSON.stringify(content.contentJson),
      })
      .returning()
      .get()
    touchProjectInDatabase(projectId, transaction)
    return toAppProjectBlock(block)
  })
}

export function updateProjectBlock(id: number, changes: BlockChanges): ProjectBlock {
  return inTransaction(transaction => {
    // The increment runs in SQL on the stored value, so the caller needs no current count: a
    // stored 4 becomes 5, whatever usageCount says. With neither field given, usage_count is
    // undefined and keeps its value.
    const usage = changes.bumpUsage
      ? { usage_count: sql`${projectBlocksTable.usage_count} + 1`, last_used_at: now }
      : { usage_count: changes.usageCount }
    // The edit time moves even when only the usage is bumped, so a block just used rises to the
    // top of the favourites or of the others, whichever it belongs to.
    const block = transaction
      .update(projectBlocksTable)
      .set({ ...toColumns(changes), ...usage, updated_at: now })
      .where(eq(projectBlocksTable.id, id))
      .returning()
      .get()
    if (!block) throw new Error(`Block with id ${id} not found`)
    touchProjectInDatabase(block.project_id, transaction)
    return toAppProjectBlock(block)
  })
}

/** One that has gone already is no failure. */
export async function deleteProjectBlock(id: number): Promise<void> {
  inTransaction(transaction => {
    const block = transaction
      .delete(projectBlocksTable)
      .where(eq(projectBlocksTable.id, id))
      .returning()
      .get()
    // Runs even when the block had gone already, so assignments left under its id are cleared as
    // well.
    transaction.delete(entityLabelsJunctionTable).where(isOnEntity('block', id)).run()
    if (block) touchProjectInDatabase(block.project_id, transaction)
  })
  // Comes after the transaction, when the block's content no longer stands in the database.
  releaseImageFiles()
}

/** A column that is `undefined` keeps its value. */
function toColumns({ name, description, contentJson, previewText, favorite }: BlockChanges) {
  // For the description, undefined and null differ: undefined keeps the stored one, while null or
  // blanks clear it, so ' ' becomes null and ' a ' becomes 'a'. A favourite is stored as 1 or 0.
  return {
    name: name?.trim(),
    description: description === undefined ? undefined : description?.trim() || null,
    content_json: contentJson === undefined ? undefined : JSON.stringify(contentJson),
    preview_text: previewText?.trim(),
    favorite: favorite === undefined ? undefined : Number(favorite),
  }
}

function toAppProjectBlock(row: BlockRow, labels: readonly LabelAssignment[] = []) {
  const { uuid: _, ...block } = row
  // The row is spread first, so that the converted values below replace its raw columns.
  return {
    ...block,
    content_json: deserialize(row.content_json),
    favorite: row.favorite === 1,
    last_used_at: row.last_used_at?.toISOString() ?? null,
    created_at: row.created_at.toISOString(),
    updated_at: row.updated_at.toISOString(),
    labels: labels.map(({ label: { id, name, scope, color, description } }) => ({
      id,
      name,
      scope,
      color,
      description,
    })),
  }
}
