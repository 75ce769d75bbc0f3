import { readFile } from 'node:fs/promises'
import { resolveStoredImagePath } from '@main/storage/image-path'
import { getProjectDir } from '@main/storage/setup-record'
import type { CoverPlacement } from '@shared/manuscript/cover'
import { bytesOfBase64 } from '@shared/utils/base64'
import { openPicture, readPictureFacts } from './picture'
import { withoutPictureMetadata } from './without-picture-metadata'

export const PNG_DATA_URL_PREFIX = 'data:image/png;base64,'
export const COVER_FAILURE = 'Could not render EPUB cover image'
export const IMAGE_FAILURE = 'Could not load an image required by the export.'

const EPUB_COVER = { width: 1200, height: 1800 } as const
/** The height of an A4 page at 300 dots an inch. */
const MAX_PRINTED_SIDE = 3508
/** Large tablets show 5.6 million pixels, and some shops refuse e-books with larger pictures. */
const MAX_EPUB_SIDE = 2360
const GRAPH_EXPORT_EMBEDDED_IMAGE_SIZE = 256

/** The cover as PNG, cut as the cover editor shows it. */
export async function renderEpubCover({
  source,
  focalX,
  focalY,
  zoom,
}: CoverPlacement & { readonly source: string }): Promise<Uint8Array> {
  const picture = await openStoredPicture(source)
  if (!picture) throw new Error(COVER_FAILURE)
  const upright = await readPictureFacts(picture)
  const scale =
    Math.max(EPUB_COVER.width / upright.width, EPUB_COVER.height / upright.height) * zoom
  const width = Math.max(EPUB_COVER.width, Math.round(upright.width * scale))
  const height = Math.max(EPUB_COVER.height, Math.round(upright.height * scale))
  const left = Math.round((width - EPUB_COVER.width) * focalX)
  const top = Math.round((height - EPUB_COVER.height) * focalY)
  return picture
    .resize(width, height, { fit: 'fill' })
    .extract({ left, top, ...EPUB_COVER })
    .png()
    .toBuffer()
}

type PublicationImage = { readonly type: string; readonly bytes: Uint8Array }

/**
 * Upright and no larger than a page shows. A photo is a JPEG, everything else a PNG. A file that is so
 * already keeps its pixels: it may come back from an editor, and each encoding loses some detail.
 * `url` may also be a data URL, as a text holds it for a pasted picture.
 */
export async function readPublicationImage(
  url: string,
  maxSide = MAX_PRINTED_SIDE,
): Promise<PublicationImage> {
  const source = url.startsWith('data:')
    ? bytesOfBase64(url.slice(url.indexOf(',') + 1))
    : await pathOf(url)
  if (!source) throw new Error(IMAGE_FAILURE)
  const picture = await openPicture(source, 'none')
  const { format, orientation = 1, width, height, space } = await picture.metadata()
  const isReady = orientation === 1 && space !== 'cmyk' && Math.max(width, height) <= maxSide
  if (isReady && (format === 'jpeg' || format === 'png')) {
    const file = typeof source === 'string' ? await readFile(source) : Buffer.from(source)
    const bytes = withoutPictureMetadata(file, format)
    if (bytes) return { type: `image/${format}`, bytes }
  }
  const bounded = picture.resize(maxSide, maxSide, {
    fit: 'inside',
    withoutEnlargement: true,
  })
  return format === 'jpeg'
    ? { type: 'image/jpeg', bytes: await bounded.jpeg({ quality: 92 }).toBuffer() }
    : { type: 'image/png', bytes: await bounded.png().toBuffer() }
}

export async function readPublicationImageAsDataUrl(url: string): Promise<string> {
  const { type, bytes } = await readPublicationImage(url)
  return `data:${type};base64,${Buffer.from(bytes).toString('base64')}`
}

/** Animated pictures are kept as they are. */
export async function readEpubImage(url: string): Promise<PublicationImage> {
  const path = await pathOf(url)
  const facts = await (await openStoredPicture(url))?.metadata()
  if (path && facts?.format === 'gif') return { type: 'image/gif', bytes: await readFile(path) }
  return readPublicationImage(url, MAX_EPUB_SIDE)
}

/** The pictures among these that no export could hold: they are gone, or damaged beyond reading. */
export async function findUnreadableImages(urls: readonly string[]): Promise<string[]> {
  const unreadable: string[] = []
  for (const url of urls) {
    const facts = await openStoredPicture(url)
      .then(picture => picture?.metadata())
      .catch(() => undefined)
    if (!facts) unreadable.push(url)
  }
  return unreadable
}

/** A square thumbnail. Null for a missing image, which a graph export leaves out. */
export async function readGraphImageAsDataUrl({
  href,
}: {
  readonly href?: string | null
}): Promise<string | null> {
  const picture = href ? await openStoredPicture(href) : null
  if (!picture) return null
  const size = GRAPH_EXPORT_EMBEDDED_IMAGE_SIZE
  const thumbnail = picture.resize(size, size, { fit: 'cover', withoutEnlargement: true })
  return toDataUrl(await thumbnail.png({ compressionLevel: 9, effort: 9 }).toBuffer())
}

const pathOf = async (url: string) => resolveStoredImagePath(url, await getProjectDir())

/** What can be seen of a damaged picture in the editor is also exported. */
async function openStoredPicture(url: string) {
  const path = await pathOf(url)
  return path ? openPicture(path, 'none') : null
}

const toDataUrl = (png: Buffer) => PNG_DATA_URL_PREFIX + png.toString('base64')
