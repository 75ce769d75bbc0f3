import { inTransaction, type Transaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { imagesTable } from '@shared/db/schemas/media'
import { eq, sql } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import type { ImageRow } from './image-files'
import { releaseImageFiles } from './release-image-files'

/** Every column that lets go of a deleted image. What is not listed keeps the image for its return. */
const references = [
  ['manuscripts', 'cover_image_id'],
  ['projects', 'banner_image_id'],
  ['projects', 'graph_image_id'],
  ['projects', 'chronology_image_id'],
  ['folders', 'banner_image_id'],
  ['segments', 'editor_background_image_id'],
  ['editor_appearance_preferences', 'background_image_id'],
  ['maps', 'image_id'],
  ['concepts', 'editor_background_image_id'],
  ['concepts', 'picture_id'],
  ['concepts', 'displayed_image_id'],
  ['concepts', 'banner_image_id'],
  ['workspace_profile', 'avatar_image_id'],
] as const

/**
 * Takes an image out of its project. The row stays: removed, it would take maps with it. The files stay
 * as long as an old revision or a note shows them.
 */
export async function deleteImage(id: number): Promise<ImageRow> {
  const image = inTransaction(transaction => markDeleted(transaction, id))
  releaseImageFiles()
  return image
}

function markDeleted(transaction: Transaction, id: number): ImageRow {
  const image = transaction
    .update(imagesTable)
    .set({ deleted_at: now })
    .where(eq(imagesTable.id, id))
    .returning()
    .get()
  if (!image) throw new Error('Image not found')
  for (const [table, column] of references) {
    const reference = sql.identifier(column)
    transaction.run(sql`
      UPDATE ${sql.identifier(table)} SET ${reference} = NULL
      WHERE ${reference} = ${id}`)
  }
  showNextImageOfConcepts(transaction, id)
  transaction.run(sql`DELETE FROM concept_images WHERE image_id = ${id}`)
  transaction.run(sql`DELETE FROM segment_images WHERE image_id = ${id}`)
  transaction.run(
    sql`DELETE FROM entity_labels_junction WHERE entity_type = 'image' AND entity_id = ${id}`,
  )
  touchProjectInDatabase(image.project_id, transaction)
  return image
}

/** Concepts that had the image and now show none get the first live one of their others. */
function showNextImageOfConcepts(transaction: Transaction, id: number): void {
  transaction.run(sql`
    UPDATE concepts SET displayed_image_id = (
      SELECT images.id FROM concept_images
      JOIN images ON images.id = concept_images.image_id AND images.deleted_at IS NULL
      WHERE concept_images.concept_id = concepts.id
      ORDER BY concept_images.position, concept_images.id
      LIMIT 1
    )
    WHERE displayed_image_id IS NULL
      AND id IN (SELECT concept_id FROM concept_images WHERE image_id = ${id})`)
}
