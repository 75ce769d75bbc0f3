import type { RichContentNode } from '@shared/content/rich-content'
import { imageProtocol } from '@shared/images/built-in-images'
import type { ExportPiece } from '@shared/storage/export-file'
import { loadImage } from '../pagination/load-resources'
import { readImageFor, readPublicationAsset } from './read-asset'

/*
 * A page could not hold the pictures of a whole book. The main process puts the stored ones into a file
 * as it writes or prints it.
 */

/** Random, so that no words of a text can be taken for it. */
const MARK = `picture-${crypto.randomUUID()}-`
const MARKED_PICTURE = new RegExp(`${MARK}([\\w%.-]+)`)

const isStored = (source: string) => source.startsWith(imageProtocol)

/** Also encodes the signs that would need escaping in Markdown. */
const markPicture = (source: string) =>
  MARK +
  encodeURIComponent(source).replace(/[!'()*~]/g, sign => `%${sign.charCodeAt(0).toString(16)}`)

/** The address of an image in a file that is opened in a browser, which may well reach what we cannot. */
export const addressInFile = async (source: string) =>
  isStored(source) ? markPicture(source) : readPublicationAsset(source).catch(() => source)

/** For text that `splitAtPictures` gets. */
export function markStoredPictures(node: RichContentNode): RichContentNode {
  const src = node.type === 'image' && node.attrs?.src
  return {
    ...node,
    ...(typeof src === 'string' &&
      isStored(src) && { attrs: { ...node.attrs, src: markPicture(src) } }),
    ...(node.content && { content: node.content.map(markStoredPictures) }),
  }
}

/** The contents of a file, parted at the pictures that are marked in them. */
export const splitAtPictures = (text: string): ExportPiece[] =>
  text
    .split(MARKED_PICTURE)
    .map((piece, index) => (index % 2 === 0 ? piece : { picture: decodeURIComponent(piece) }))

/** The address of an image in a document to be printed. Fails here for one that can't be shown. */
export async function addressInPrint(source: string): Promise<string> {
  if (!isStored(source)) return readImageFor('PDF', source)
  await loadImage(source)
  return source
}
