import type { RichContentNode } from '@shared/content/rich-content'

/**
 * Gives the pictures that came inside a document to its project. Left in the text, each of them would be
 * stored again with every save. One that can't be read stays where it is.
 */
export async function storePictures(
  node: RichContentNode,
  projectId: number,
): Promise<RichContentNode> {
  if (node.type === 'image') return storePicture(node, projectId)
  if (!node.content) return node
  const content: RichContentNode[] = []
  for (const child of node.content) content.push(await storePictures(child, projectId))
  return { ...node, content }
}

async function storePicture(node: RichContentNode, projectId: number): Promise<RichContentNode> {
  const dataUrl = node.attrs?.src
  if (typeof dataUrl !== 'string' || !dataUrl.startsWith('data:image/')) return node
  try {
    const { id, url } = await window.api.saveDataUrlImage({ projectId, dataUrl })
    return { ...node, attrs: { ...node.attrs, src: url, imageId: id } }
  } catch (error) {
    console.error('Could not store a picture of an imported document:', error)
    return node
  }
}
