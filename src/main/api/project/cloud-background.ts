import { stat } from 'node:fs/promises'
import type { Database } from '@main/db/database'
import { resolveBuiltInImagePath } from '@main/storage/image-path'
import { imagesTable } from '@shared/db/schemas/media'
import {
  BUILT_IN_CLOUD_POSITION_Y,
  builtInCloudImageSize,
  builtInCloudImages,
  builtInImageUrl,
} from '@shared/images/built-in-images'

type NewImage = typeof imagesTable.$inferInsert

/** The shipped cloud scenes as rows for a project's gallery. They point at the program's own files. */
export function readCloudScenes(): Promise<Omit<NewImage, 'project_id'>[]> {
  return Promise.all(
    builtInCloudImages.map(async ({ fileName, name }) => {
      const path = resolveBuiltInImagePath(fileName)
      if (!path) throw new Error(`Built-in image ${fileName} not found`)
      const url = builtInImageUrl(fileName)
      const { size } = await stat(path)
      return {
        name,
        url,
        thumbnail_url: url,
        file_name: fileName,
        file_size: size,
        mime_type: 'image/webp',
        ...builtInCloudImageSize,
      }
    }),
  )
}

/** Gives a project the scenes, and one of them by chance as its banner. */
export function createCloudProjectBackground(
  database: Database,
  projectId: number,
  scenes: Awaited<ReturnType<typeof readCloudScenes>>,
) {
  const images = database
    .insert(imagesTable)
    .values(scenes.map(scene => ({ ...scene, project_id: projectId })))
    .returning()
    .all()
  const banner = images[Math.floor(Math.random() * images.length)]!
  return {
    banner_image_id: banner.id,
    banner_position_x: '50',
    banner_position_y: BUILT_IN_CLOUD_POSITION_Y,
  }
}
