/*
 * Brings four bundled banner pictures into a new project in two steps. Staging is asynchronous: it
 * finds the sources, copies each one, makes a PNG thumbnail and prepares a row that doesn't know
 * its project yet. Inserting is synchronous and runs inside the transaction, where it adds the
 * project's id and the URLs built from it. The relative paths made while staging connect the two
 * steps.
 */
import { existsSync } from 'node:fs'
import { copyFile, stat, writeFile } from 'node:fs/promises'
import { join, parse } from 'node:path'
import { IMAGES, type StagedFiles, THUMBNAILS } from '@main/api/project/staged-files'
import type { Transaction } from '@main/db/database'
import { makeThumbnail, openPicture, readPictureFacts } from '@main/pictures/picture'
import { getResourcesFolder } from '@main/utils/program-folder'
import { imagesTable } from '@shared/db/schemas/media'
import { storedImageUrl } from '@shared/images/built-in-images'

/**
 * The order counts: it numbers the pictures' names, and the caller leaves the first one out when
 * it illustrates concepts and the map. The names must also differ without their extensions,
 * because the thumbnails are all PNG files named after them.
 */
const bannerFiles = ['larkspine-header.webp', 'banner-2.jpeg', 'banner-3.jpg', 'banner-4.jpg']

type GalleryPicture = {
  /** Where its two files go, below the folder of the project. */
  readonly image: string
  readonly thumbnail: string
  /**
   * The omitted columns all depend on the project's id, which doesn't exist while files are being
   * staged.
   */
  readonly row: Omit<typeof imagesTable.$inferInsert, 'project_id' | 'url' | 'thumbnail_url'>
}

/** Brings the story's pictures to the staging folder, with their thumbnails. */
export async function stageGallery(staged: StagedFiles): Promise<readonly GalleryPicture[]> {
  // All sources are looked up before the first is copied, so a missing banner ends the work before
  // any picture is staged.
  const sources = bannerFiles.map(findBanner)
  // The pictures are staged side by side, but Promise.all returns them in the order of the
  // sources, whichever finishes first.
  return Promise.all(sources.map((source, index) => stagePicture(staged, source, index + 1)))
}

export function insertGallery(
  transaction: Transaction,
  project_id: number,
  pictures: readonly GalleryPicture[],
) {
  const rows = pictures.map(({ image, thumbnail, row }) => ({
    ...row,
    project_id,
    url: storedImageUrl(`${project_id}/${image}`),
    thumbnail_url: storedImageUrl(`${project_id}/${thumbnail}`),
  }))
  return transaction.insert(imagesTable).values(rows).returning().all()
}

function findBanner(fileName: string): string {
  const path = join(getResourcesFolder(), 'template-banners', fileName)
  if (!existsSync(path)) throw new Error(`Template banner asset ${fileName} not found`)
  return path
}

async function stagePicture(
  { folder, places }: StagedFiles,
  source: string,
  number: number,
): Promise<GalleryPicture> {
  const { name, base } = parse(source)
  const file_name = `template-${base}`
  // Joined with a forward slash on every platform, because the same path later becomes part of a
  // URL. For larkspine-header.webp the file name is template-larkspine-header.webp, and its
  // thumbnail is template-larkspine-header.png.
  const image = `${IMAGES}/${file_name}`
  const thumbnail = `${THUMBNAILS}/template-${name}.png`
  const picture = await openPicture(source)
  const { format, width, height } = await readPictureFacts(picture)
  await copyFile(source, join(folder, image))
  await writeFile(join(folder, thumbnail), await makeThumbnail(picture, 'png'))
  // Both files are entered in the shared map under the relative path at which they were written to
  // the staging folder.
  for (const place of [image, thumbnail]) places.set(place, place)
  const { size } = await stat(source)
  // The MIME type follows the format read from the picture itself, not the file extension, and
  // falls back to JPEG when no format is reported.
  const row = {
    name: `Template Banner ${number}`,
    file_name,
    file_size: size,
    mime_type: `image/${format ?? 'jpeg'}`,
    width,
    height,
  }
  return { image, thumbnail, row }
}
