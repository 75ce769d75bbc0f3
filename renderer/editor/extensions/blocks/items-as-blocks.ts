import { Extension, commands as libraryCommands } from '@tiptap/core'
import type { Transaction } from '@tiptap/pm/state'
import { liftTarget } from '@tiptap/pm/transform'

/**
 * Lets the item of a list that holds another list become a heading, code or plain text: what else is in the item
 * leaves the list with it. The library only lifts a paragraph that ends its item, and did nothing here.
 * @workaround @tiptap/core 3.35.3
 */
export const ItemsAsBlocks = Extension.create({
  name: 'itemsAsBlocks',

  addCommands() {
    return {
      setNode:
        (...args) =>
        props => {
          if (props.dispatch) liftWholeItem(props.tr)
          return libraryCommands.setNode(...args)(props)
        },
    }
  },
})

function liftWholeItem(tr: Transaction): void {
  const { $to } = tr.selection
  const depth = $to.depth - 1
  const item = depth > 0 ? $to.node(depth) : null
  const isFirstOfMore = item && item.childCount > 1 && $to.index(depth) === 0
  if (!isFirstOfMore || !/^(list|task)Item$/.test(item.type.name)) return
  const range = tr.doc.resolve($to.start(depth)).blockRange(tr.doc.resolve($to.end(depth)))
  const target = range && liftTarget(range)
  if (typeof target === 'number') tr.lift(range!, target)
}
