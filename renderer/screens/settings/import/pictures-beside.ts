import { isPicture } from '@pages/foundation/kit/pictures/is-picture'
import type { RichContentNode } from '@shared/content/rich-content'
import { decodeAddress } from '@shared/utils/decode-address'
import type { ChosenFile } from './chosen-files'

/**
 * Finds the picture that a text shows among the files that came along with it. It lies where the text says, or is the
 * only one of its name: files that were chosen lie in no folder.
 */
export function findPictureIn(files: readonly ChosenFile[]) {
  const pictures = files.filter(({ file }) => isPicture(file))
  return (textPath: string, source: string): File | undefined => {
    const place = resolvePath(textPath, source)
    const name = place.split('/').at(-1)
    const ofThatName = pictures.filter(({ file }) => file.name.normalize() === name)
    const there = ofThatName.find(({ path }) => path.normalize() === place)
    return (there ?? (ofThatName.length === 1 ? ofThatName[0] : undefined))?.file
  }
}

function resolvePath(textPath: string, source: string): string {
  const parts = textPath.split('/').slice(0, -1)
  for (const part of decodeAddress(source).split(/[/\\]/)) {
    if (part === '..') parts.pop()
    else if (part !== '.') parts.push(part)
  }
  return parts.join('/').normalize()
}

/** Pictures that are not found keep their address. */
export function withPictures(
  node: RichContentNode,
  find: (source: string) => File | undefined,
): RichContentNode {
  const source = node.type === 'image' && node.attrs?.src
  const picture =
    typeof source === 'string' && !/^(?:data|blob|https?):/.test(source) && find(source)
  if (picture) return { ...node, attrs: { ...node.attrs, src: URL.createObjectURL(picture) } }
  return node.content
    ? { ...node, content: node.content.map(each => withPictures(each, find)) }
    : node
}
