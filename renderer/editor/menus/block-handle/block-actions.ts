import { moveCaretAfterSelection } from '@pages/foundation/kit/focus/caret-after-selection'
import type { Editor } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import { Fragment, type Node } from '@tiptap/pm/model'
import { NodeSelection, TextSelection, type Transaction } from '@tiptap/pm/state'
import type { DragEvent } from 'react'
import { copiedContent } from '../../extensions/blocks/copied-content'
import type { PlacedNode } from '../../extensions/blocks/selected-blocks'
import { menuAction } from '../../toolbar/menu-action'
import { beginCommand } from '../slash/slash-command'
import { topBlockAt } from './hovered-block'

type Side = 'above' | 'below'

/** Opens the menu of commands in the block if it is empty, else in a new one below. */
export function insertBelow(editor: Editor, { node, position }: PlacedNode): void {
  const isEmpty = node.type.name === 'paragraph' && node.content.size === 0
  menuAction(editor)
    .command(({ tr }) => {
      const start = isEmpty ? position : position + node.nodeSize
      if (!isEmpty) tr.insert(start, editor.schema.nodes.paragraph!.create())
      tr.setSelection(TextSelection.create(tr.doc, start + 1)).scrollIntoView()
      return Boolean(beginCommand(tr))
    })
    .run()
}

/** Deletes a block. The caret stays where it is. */
export const deleteBlock = (editor: Editor, { node, position }: PlacedNode) =>
  menuAction(editor)
    .command(({ tr }) => Boolean(tr.deleteRange(position, position + node.nodeSize)))
    .run()

/** The block that this one would swap places with. */
export function neighbourOf(editor: Editor, { node, position }: PlacedNode, side: Side) {
  const { doc } = editor.state
  const place = side === 'above' ? position - 1 : position + node.nodeSize
  return place >= 0 && place < doc.content.size ? topBlockAt(doc, place) : null
}

/**
 * Inserts a block. If that is within the selection, the caret goes after the selection: the next letter would replace
 * both.
 */
function insertBlock(tr: Transaction, position: number, block: Node | Fragment): true {
  tr.insert(position, block)
  const { from, to } = tr.selection
  if (from < position && position < to) moveCaretAfterSelection(tr)
  return true
}

/** Swaps a block with its neighbour. The neighbour is the one that moves, so that the caret stays in this block. */
export function moveBlock(editor: Editor, block: PlacedNode, side: Side): void {
  const neighbour = neighbourOf(editor, block, side)
  if (!neighbour) return
  const { node, position } = neighbour
  const otherSide = side === 'above' ? block.position + block.node.nodeSize : block.position
  menuAction(editor)
    .command(({ tr }) => {
      tr.delete(position, position + node.nodeSize)
      insertBlock(tr, tr.mapping.map(otherSide), node)
      tr.scrollIntoView()
      return true
    })
    .run()
}

export const duplicateBlock = (editor: Editor, { node, position }: PlacedNode) =>
  menuAction(editor)
    .command(({ tr }) =>
      insertBlock(tr, position + node.nodeSize, copiedContent(Fragment.from(node))),
    )
    .run()

/**
 * Copies a block by selecting it and using the browser's copy command. The selection is restored at once, or the next
 * letter would replace the block.
 */
export function copyBlock({ view, state, commands }: Editor, { position }: PlacedNode): void {
  const { selection } = state
  view.focus()
  commands.setNodeSelection(position)
  document.execCommand('copy')
  view.dispatch(view.state.tr.setSelection(selection))
}

/** Makes ProseMirror treat the dragged block like a selection that is moved. */
export function dragBlock({ view }: Editor, { position }: PlacedNode, event: DragEvent): void {
  const { dataTransfer } = event
  const selection = NodeSelection.create(view.state.doc, position)
  const slice = selection.content()
  // names the node: selecting a table gives a cell selection, and moving that only empties its cells
  const dragged = { slice, move: true, node: selection }
  // before the block is written for other texts: what is dragged takes its notes along
  view.dragging = dragged
  const { dom, text } = view.serializeForClipboard(slice)
  dataTransfer.clearData()
  dataTransfer.setData('text/html', dom.innerHTML)
  dataTransfer.setData('text/plain', text)
  dataTransfer.effectAllowed = 'copyMove'
  const element = view.nodeDOM(position)
  if (element instanceof Element) dataTransfer.setDragImage(element, 0, 0)
  view.dispatch(closeHistory(view.state.tr.setSelection(selection)))
}

/** Call when the drag ends: after a drop outside the text, the next drop would insert this block. */
export function endBlockDrag({ view }: Editor): void {
  view.dragging = null
}
