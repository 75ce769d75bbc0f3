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
