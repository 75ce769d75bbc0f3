import { Extension, getNodeType, commands as libraryCommands } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import type { Transaction } from '@tiptap/pm/state'
import { liftTarget } from '@tiptap/pm/transform'
import { selectedBlocks } from './selected-blocks'

/**
 * Lets an item become a heading, code or plain text: it leaves its lists, and takes along the lists that it holds. The
 * library does nothing with such an item, and would take others out of a quotation, with all items below them.
 * @workaround @tiptap/core 3.35.3
 */
export const ItemsAsBlocks = Extension.create({
  name: 'itemsAsBlocks',

  addCommands() {
    return {
      setNode:
        (type, ...more) =>
        props => {
          const setNode = libraryCommands.setNode(type, ...more)
          if (!props.dispatch || !leaveLists(props.tr)) return setNode(props)
          const wanted = getNodeType(type, props.editor.schema)
          const isOther = (node: Node) => node.isTextblock && node.type !== wanted
          const others = selectedBlocks(props.tr, { isWanted: isOther, firstOnly: true })
          return others.length === 0 || props.chain().command(setNode).run()
        },
    }
  },
})

const isItem = ({ type }: Node) => ['listItem', 'taskItem'].includes(type.name)

/** What follows a block in its item goes with it. */
function leaveLists(tr: Transaction): boolean {
  const beginsItem = (node: Node, parent: Node) => isItem(parent) && parent.firstChild === node
  const isInItem = (node: Node, parent: Node) => node.isTextblock && isItem(parent)
  const hasItem = selectedBlocks(tr, { isWanted: beginsItem, firstOnly: true }).length > 0
  while (hasItem) {
    const [block] = selectedBlocks(tr, { isWanted: isInItem, firstOnly: true })
    if (!block) break
    const $start = tr.doc.resolve(block.position)
    const range = $start.blockRange(tr.doc.resolve($start.end()))
    const target = range && liftTarget(range)
    if (typeof target !== 'number') break
    tr.lift(range!, target)
  }
  return hasItem
}
