import { inTransaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { imagesTable } from '@shared/db/schemas/media'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import type { ImageRow } from './image-files'

export function updateImage(id: number, { name }: { readonly name?: string }): ImageRow {
  return inTransaction(transaction => {
    const image = transaction
      .update(imagesTable)
      .set({ name, updated_at: now })
      .where(eq(imagesTable.id, id))
      .returning()
      .get()
    if (!image) throw new Error(`Image with id ${id} not found`)
    touchProjectInDatabase(image.project_id, transaction)
    return image
  })
}
