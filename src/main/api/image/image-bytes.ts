/*
 * Reads a stored picture back and gives what is needed to save a copy of it elsewhere. Each lookup
 * by id goes through readLiveImage, so a deleted image fails like an unknown one. The path of the
 * file is worked out from the row's url and the current workspace folder at each call.
 */
import { readFile } from 'node:fs/promises'
import { extname } from 'node:path'
import type { FileFilter } from '@desktop-shell'
import { getDb } from '@main/db/database'
import { dialogTexts } from '@main/language-packs/interface-texts'
import { writeFileAtomic } from '@main/storage/atomic-write'
import { resolveStoredImagePath } from '@main/storage/image-path'
import { getProjectDir } from '@main/storage/setup-record'
import { imagesTable } from '@shared/db/schemas/media'
import { toFileName } from '@shared/storage/file-name'
import { and, eq, isNull } from 'drizzle-orm'
import type { ImageRow } from './image-files'

export async function readImageData(id: number): Promise<Uint8Array> {
  return readFile(await findImageFile(id))
}

export function getImageDownloadInfo(id: number) {
  const { file_name, name, mime_type } = readLiveImage(id)
  // An empty file_name falls back to a name made from the picture's title, with .png as its
  // extension.
  return { fileName: file_name || toFileName(name, 'image', '.png'), mimeType: mime_type }
}

export async function exportImageToFile(id: number, target: string): Promise<string> {
  await writeFileAtomic(target, await readImageData(id))
  return target
}

/**
 * Searched in order, and the first pattern found anywhere in the MIME type wins.
 */
const filtersByFormat = [
  [/jpe?g/, { name: 'JPEG', extensions: ['jpg', 'jpeg'] }],
  [/webp/, { name: 'WebP', extensions: ['webp'] }],
  [/gif/, { name: 'GIF', extensions: ['gif'] }],
  [/png/, { name: 'PNG', extensions: ['png'] }],
] as const

/** What a save dialog offers for a picture. */
export function getImageSaveFilters(mimeType: string | null, fileName: string): FileFilter[] {
  // For a.webp this gives webp; a name without an extension gives an empty string, and the MIME
  // type decides instead.
  const extension = extname(fileName).slice(1)
  if (extension) return [{ name: dialogTexts().fileKinds.image, extensions: [extension] }]
  const known = filtersByFormat.find(([format]) => format.test(mimeType ?? ''))
  return [
    known?.[1] ?? {
      name: dialogTexts().fileKinds.images,
      extensions: ['png', 'jpg', 'jpeg', 'webp', 'gif'],
    },
  ]
}

function readLiveImage(id: number): ImageRow {
  const image = getDb()
    .select()
    .from(imagesTable)
    .where(and(eq(imagesTable.id, id), isNull(imagesTable.deleted_at)))
    .get()
  if (!image) throw new Error('Image not found')
  return image
}

async function findImageFile(id: number): Promise<string> {
  const path = await resolveStoredImagePath(readLiveImage(id).url, await getProjectDir())
  // The row can be live while its url leads to no usable path, so this is an error of its own.
  if (!path) throw new Error('Could not resolve image file path')
  return path
}
