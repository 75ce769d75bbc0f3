import { getLabelsForEntities } from '@main/api/label/entity-labels'
import { getDb } from '@main/db/database'
import { imagesTable } from '@shared/db/schemas/media'
import { and, desc, eq, isNull } from 'drizzle-orm'

const DEFAULT_LABEL_COLOR = '#6b7280'

export type ImageLabel = {
  readonly id: number
  readonly name: string
  readonly scope: string
  readonly color: string
}

/** A project's live images with their labels, the newest first. */
export function getProjectImages(projectId: number) {
  const labels = readImageLabels(projectId)
  return getDb()
    .select()
    .from(imagesTable)
    .where(and(eq(imagesTable.project_id, projectId), isNull(imagesTable.deleted_at)))
    .orderBy(desc(imagesTable.created_at), desc(imagesTable.id))
    .all()
    .map(image => ({
      ...image,
      created_at: image.created_at.toISOString(),
      updated_at: image.updated_at.toISOString(),
      deleted_at: null,
      labels: labels.get(image.id) ?? [],
    }))
}

/** The labels by image id; images without labels are absent. */
export function getProjectImageLabels(projectId: number): Record<number, readonly ImageLabel[]> {
  const images = getProjectImages(projectId)
  return Object.fromEntries(
    images.filter(({ labels }) => labels.length > 0).map(({ id, labels }) => [id, labels]),
  )
}

function readImageLabels(projectId: number): ReadonlyMap<number, readonly ImageLabel[]> {
  const assignments = getLabelsForEntities(projectId, 'image')
  return new Map(
    [...assignments].map(([imageId, labels]) => [
      imageId,
      labels.map(({ label: { id, name, scope, color } }) => ({
        id,
        name,
        scope,
        color: color ?? DEFAULT_LABEL_COLOR,
      })),
    ]),
  )
}
