/*
 * Finds the pictures in a rich text and provides them for the two formats of a copy. For Markdown,
 * `copyPictures` puts the files into a shared folder and returns a text that points there; for
 * Word, `readDocxPictures` returns bytes and sizes to embed. Both go through `forEachPicture`,
 * which collects the addresses, reads them one after another and leaves out those that fail.
 */
import { extname, join, relative, sep } from 'node:path'
import { openPicture, readPictureFacts } from '@main/pictures/picture'
import { readPublicationImage } from '@main/pictures/publication-images'
import { writeFileAtomic } from '@main/storage/atomic-write'
import { resolveStoredImagePath } from '@main/storage/image-path'
import { hashFile, writeMediaFile } from '@main/storage/media-files'
import { createFolderBelow, pathExists } from '@main/storage/paths'
import { getProjectDir } from '@main/storage/setup-record'
import { hashString } from '@main/utils/hash'
import { debugLogger } from '@main/utils/logger'
import type { RichContentNode } from '@shared/content/rich-content'
import type { DocxPicture } from '@shared/docx/options'
import { imageProtocol } from '@shared/images/built-in-images'
import { bytesOfBase64 } from '@shared/utils/base64'
import type { ProjectFolder } from './project-folder'

export const PICTURES_FOLDER = 'Pictures'

const ADDRESSES = [imageProtocol, 'data:image/']

/**
 * A quick look at the serialized text. It may say yes to words that merely contain such an
 * address; the walk through the nodes decides what is a picture.
 */
export const holdsPictures = (text: string) => ADDRESSES.some(address => text.includes(address))

/**
 * Copies the pictures of a text into one folder for the whole project, and returns the text with their places
 * as seen from `textFolder`. Each is named by its content, so that none is ever written over.
 */
export async function copyPictures(
  { root, destination }: ProjectFolder,
  textFolder: string,
  text: RichContentNode,
): Promise<RichContentNode> {
  const places = await forEachPicture(text, async url => {
    const picture = await openPictureSource(url)
    if (!picture) return null
    // The same content with the same extension leads to the same name, so documents share one
    // file.
    const copy = join(root, PICTURES_FOLDER, picture.hash.slice(0, 16) + picture.extension)
    if (!(await pathExists(copy))) {
      await createFolderBelow(destination, join(root, PICTURES_FOLDER))
      await picture.writeTo(copy)
    }
    // Slashes on every system, as in a link: from `Segments/Act I` the place is `../../Pictures/`
    // and the name.
    return relative(textFolder, copy).split(sep).join('/')
  })
  const withPlaces = (node: RichContentNode): RichContentNode => {
    // A picture that could not be read has no place in the map, so its node keeps the address it
    // had.
    const src = node.type === 'image' && places.get(String(node.attrs?.src))
    if (src)
      return { type: 'image', attrs: { src, alt: node.attrs?.alt, title: node.attrs?.title } }
    return node.content ? { ...node, content: node.content.map(withPlaces) } : node
  }
  return withPlaces(text)
}

/** One that was dropped or pasted lies in the text itself. */
async function openPictureSource(url: string) {
  // `head` is everything up to the first comma, and the data follows it. For
  // "data:image/png;base64," that is 22 characters, with "png" as the format.
  const [head, format] = /^data:image\/(\w+).*?,/.exec(url) ?? []
  if (head) {
    const bytes = bytesOfBase64(url.slice(head.length))
    const writeTo = (copy: string) => writeFileAtomic(copy, bytes)
    return { hash: hashString(bytes), extension: `.${format}`, writeTo }
  }
  const path = await resolveStoredImagePath(url, await getProjectDir())
  if (!path) return null
  const writeTo = (copy: string) => writeMediaFile(path, copy)
  return { hash: await hashFile(path), extension: extname(path), writeTo }
}

/** For Word files, which hold their pictures. */
export const readDocxPictures = (text: RichContentNode): Promise<Map<string, DocxPicture>> =>
  forEachPicture(text, async url => {
    const { bytes: data } = await readPublicationImage(url)
    const { width, height } = await readPictureFacts(await openPicture(data))
    return { data, width, height }
  })

/** By the `src` of the picture. One that can't be read keeps nobody from the words. */
async function forEachPicture<Result>(
  text: RichContentNode,
  read: (url: string) => Promise<Result | null>,
): Promise<Map<string, Result>> {
  const results = new Map<string, Result>()
  // The set reads a picture once even if the text shows it several times. Going one by one lets a
  // later address with the same content find the copy already there.
  for (const url of new Set(pictureUrls(text))) {
    const result = await read(url).catch(error => {
      debugLogger.backup('warn', 'A picture has no readable copy', { url, error })
      return null
    })
    if (result) results.set(url, result)
  }
  return results
}

/**
 * Depth first, in reading order. Pictures with any other kind of address are passed over and keep
 * it.
 */
function* pictureUrls({ type, attrs, content = [] }: RichContentNode): Generator<string> {
  const src = type === 'image' && attrs?.src
  if (typeof src === 'string' && ADDRESSES.some(address => src.startsWith(address))) yield src
  for (const child of content) yield* pictureUrls(child)
}
