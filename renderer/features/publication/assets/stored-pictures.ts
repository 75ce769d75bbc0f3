import type { RichContentNode } from '@shared/content/rich-content'
import { imageProtocol } from '@shared/images/built-in-images'
import type { ExportPiece } from '@shared/storage/export-file'

/*
 * A page could not hold the pictures of a whole book. The main process puts the stored ones into a file
 * as it writes or prints it.
 */

/** Random, so that no words of a text can be taken for it. */
const MARK = `picture-${crypto.randomUUID()}-`
const MARKED_PICTURE = new RegExp(`${MARK}([\\w%.-]+)`)

export const isStoredPicture = (source: string) => source.startsWith(imageProtocol)

/** A pasted photo stands in its text as the camera wrote it: on its side, and with the place where it was taken. */
export const isPreparedPicture = (source: string) =>
  isStoredPicture(source) || /^data:image\/(png|jpeg);base64,/.test(source)

/** Also encodes characters that would need escaping in Markdown. */
const markPicture = (source: string) =>
  MARK +
  encodeURIComponent(source).replace(/[!'()*~]/g, sign => `%${sign.charCodeAt(0).toString(16)}`)

/** For HTML that `splitAtPictures` gets. */
export function markStoredImages(container: ParentNode): void {
  for (const image of container.querySelectorAll('img')) {
    const source = image.getAttribute('src') ?? ''
    if (isPreparedPicture(source)) image.setAttribute('src', markPicture(source))
  }
}

/** For any other text that it gets. */
export function markStoredPictures(node: RichContentNode): RichContentNode {
  const src = node.type === 'image' && node.attrs?.src
  return {
    ...node,
    ...(typeof src === 'string' &&
      isPreparedPicture(src) && { attrs: { ...node.attrs, src: markPicture(src) } }),
    ...(node.content && { content: node.content.map(markStoredPictures) }),
  }
}

/** The contents of a file, parted at the pictures that are marked in them. */
export const splitAtPictures = (text: string): ExportPiece[] =>
  text
    .split(MARKED_PICTURE)
    .map((piece, index) => (index % 2 === 0 ? piece : { picture: decodeURIComponent(piece) }))
