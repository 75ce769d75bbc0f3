import { readDataUrl } from '@pages/foundation/kit/pictures/read-data-url'
import type { RichContentAttributes, RichContentNode } from '@shared/content/rich-content'
import { imageProtocol } from '@shared/images/built-in-images'

/**
 * Adds the images inside an imported document to its project. In the text, each would be stored again with every
 * save. An unreadable one stays there. Images without a description are named after the document.
 */
export async function storePictures(
  node: RichContentNode,
  projectId: number,
  documentName: string,
  known: ExportedPictures = new Map(),
): Promise<RichContentNode> {
  if (node.type === 'image') return storePicture(node, projectId, documentName, known)
  // skips paragraphs, since images are blocks
  if (!node.content || node.type === 'paragraph') return node
  const content: RichContentNode[] = []
  for (const child of node.content) {
    content.push(await storePictures(child, projectId, documentName, known))
  }
  return { ...node, content }
}

type ExportedPictures = ReadonlyMap<string, { readonly src: string; readonly imageId: unknown }>

/**
 * The stored images of a text, by the data that stands for them in an exported file: that may be smaller, or in
 * another format. Coming back from an editor, they would otherwise be added once more.
 */
export async function readExportedPictures(document: RichContentNode): Promise<ExportedPictures> {
  const pictures = new Map<string, { src: string; imageId: unknown }>()
  for (const { src, imageId } of imagesIn(document)) {
    if (typeof src !== 'string' || !src.startsWith(imageProtocol)) continue
    const exported = await window.api.readPublicationImageAsDataUrl(src).catch(() => null)
    if (exported) pictures.set(exported, { src, imageId })
  }
  return pictures
}

const imagesIn = ({ type, attrs, content = [] }: RichContentNode): RichContentAttributes[] =>
  type === 'image' && attrs ? [attrs] : content.flatMap(imagesIn)

/** Counts the images that could not be added: unknown formats, and images that are missing in the file. */
export const countUnreadPictures = ({ type, attrs, content = [] }: RichContentNode): number =>
  type === 'image'
    ? Number(!String(attrs?.src).startsWith(imageProtocol))
    : content.reduce((count, child) => count + countUnreadPictures(child), 0)

async function storePicture(
  node: RichContentNode,
  projectId: number,
  documentName: string,
  known: ExportedPictures,
): Promise<RichContentNode> {
  const source = node.attrs?.src
  if (typeof source !== 'string' || !/^(data:image\/|blob:)/.test(source)) return node
  const picture = await fetch(source).then(
    response => response.blob(),
    () => null,
  )
  // a data URL that is damaged stays as it was written
  if (!picture) return node
  URL.revokeObjectURL(source)
  const own = known.size > 0 && known.get(await readDataUrl(picture))
  if (own) return { ...node, attrs: { ...node.attrs, ...own } }
  try {
    const bytes = new Uint8Array(await picture.arrayBuffer())
    const name = String(node.attrs?.alt || documentName)
    const { id, url } = await window.api.saveImageBytes({ projectId, bytes, fileName: name, name })
    return { ...node, attrs: { ...node.attrs, src: url, imageId: id } }
  } catch (error) {
    console.error('Could not store a picture of an imported document:', error)
    return { ...node, attrs: { ...node.attrs, src: await readDataUrl(picture) } }
  }
}
