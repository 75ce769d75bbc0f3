import type { Node } from '@tiptap/pm/model'

/** Whether a text holds anything besides its title: a word, a picture, a divider. */
export function hasDocumentContent(document: Node): boolean {
  let found = false
  document.descendants(node => {
    if (found || node.type.name === 'entityHeading') return false
    found = node.isText ? node.text!.trim() !== '' : node.isLeaf && node.type.name !== 'hardBreak'
    return !found
  })
  return found
}

/** Whether two texts differ in the ids of their blocks at most. */
export const isSameText = (one: Node, other: Node): boolean =>
  one.content.size === other.content.size && withoutBlockIds(one) === withoutBlockIds(other)

const withoutBlockIds = (document: Node) =>
  JSON.stringify(document.toJSON(), (key, value) => (key === 'blockId' ? undefined : value))
