import { defaultBlockAt, Extension, findParentNode } from '@tiptap/core'
import { Fragment, type Node, type NodeRange } from '@tiptap/pm/model'
import { type Command, type EditorState, Plugin, Selection, TextSelection } from '@tiptap/pm/state'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import { wrappableRange } from './wrappable-range'

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    details: {
      /** Wraps the selected blocks in details with a summary. */
      setDetails: () => ReturnType
      unsetDetails: () => ReturnType
    }
  }
}

const findDetails = findParentNode(({ type }) => type.name === 'details')

export const DetailsEditing = Extension.create({
  name: 'detailsEditing',

  addCommands() {
    return {
      setDetails:
        () =>
        ({ tr, state, dispatch }) => {
          const { details, detailsSummary, detailsContent } = state.schema.nodes
          const blocksIn = ({ start, end }: NodeRange) => tr.doc.slice(start, end).content
          const range = wrappableRange(
            tr.selection,
            each =>
              each.parent.canReplaceWith(each.startIndex, each.endIndex, details!) &&
              detailsContent!.validContent(blocksIn(each)),
          )
          const content = range && blocksIn(range)
          if (!content || !canFoldAway(content)) return false
          if (!dispatch) return true
          const parts = [detailsSummary!.create(), detailsContent!.create(null, content)]
          tr.replaceWith(range.start, range.end, details!.create({ open: true }, parts))
          tr.setSelection(TextSelection.create(tr.doc, range.start + 2)).scrollIntoView()
          return true
        },
      unsetDetails:
        () =>
        ({ tr, state, dispatch }) => {
          const found = findDetails(tr.selection)
          if (!found) return false
          if (!dispatch) return true
          const { pos, node } = found
          const summary = state.schema.nodes.paragraph!.create(null, node.child(0).content)
          const blocks = Fragment.from(summary).append(node.child(1).content)
          const { from } = tr.selection
          const isInSummary = from < pos + node.child(0).nodeSize
          tr.replaceWith(pos, pos + node.nodeSize, blocks)
          // the caret stays where it is, though what was around it is gone
          const caret = tr.doc.resolve(from - (isInSummary ? 1 : 2))
          tr.setSelection(Selection.near(caret)).scrollIntoView()
          return true
        },
    }
  },

  addKeyboardShortcuts() {
    const run = (command: Command) => () =>
      command(this.editor.state, this.editor.view.dispatch, this.editor.view)
    return {
      Enter: () => run(leaveSummary)() || run(leaveDetailsContent)(),
      'Mod-Enter': () => {
        const { $from } = this.editor.state.selection
        return (
          $from.parent.type.name === 'detailsSummary' && run(toggleDetailsAt($from.before(-1)))()
        )
      },
      Backspace: () => {
        const { $from, empty } = this.editor.state.selection
        const isAtStart = empty && $from.parentOffset === 0
        if (!isAtStart || $from.parent.type.name !== 'detailsSummary') return false
        return this.editor.commands.unsetDetails()
      },
    }
  },

  addProseMirrorPlugins() {
    const { editor } = this
    return [
      new Plugin({
        props: { decorations: state => (editor.isEditable ? markAroundSelection(state) : null) },
      }),
    ]
  },
})

/**
 * Marks closed details that contain the caret or an end of the selection; `detailsView` shows them open. A search or
 * a link may put the caret there, and a selection across them would otherwise delete text that nobody sees.
 */
function markAroundSelection({ doc, selection: { $from, $to } }: EditorState) {
  const marks: Decoration[] = []
  for (const $end of [$from, $to]) {
    for (let depth = $end.depth; depth > 0; depth -= 1) {
      const { type, attrs, firstChild } = $end.node(depth)
      if (type.name !== 'details' || attrs.open) continue
      const isInSummary = $to.pos < $end.start(depth) + firstChild!.nodeSize
      if (isInSummary) continue
      marks.push(Decoration.node($end.before(depth), $end.after(depth), {}, { holdsCaret: true }))
    }
  }
  return marks.length > 0 ? DecorationSet.create(doc, marks) : null
}

/** Opens or closes details. The caret is moved out first, or the next words would be typed where nobody sees them. */
export const toggleDetailsAt =
  (position: number): Command =>
  ({ doc, selection, tr }, dispatch) => {
    const details = doc.nodeAt(position)!
    const summaryEnd = position + details.child(0).nodeSize
    const isInside = selection.head > summaryEnd && selection.head < position + details.nodeSize
    if (isInside) tr.setSelection(TextSelection.create(doc, summaryEnd))
    const { open } = details.attrs
    if (open || !isInside) tr.setNodeAttribute(position, 'open', !open)
    dispatch?.(tr)
    return true
  }

/** A title has to stay the first block of its document. */
function canFoldAway(content: Fragment): boolean {
  return content.firstChild?.type.name !== 'entityHeading'
}

/** Enter in the summary moves the caret into the content, or after the details when they are closed. */
const leaveSummary: Command = (state, dispatch) => {
  const { $head } = state.selection
  if ($head.parent.type.name !== 'detailsSummary') return false
  const details = $head.node(-1)
  if (details.attrs.open !== true) return insertBlock(state, dispatch, $head.after(-1))
  const start = $head.after() + 1
  const firstBlock = details.child(1).child(0)
  // new details already have an empty line to write on
  if (!firstBlock.isTextblock || firstBlock.content.size > 0)
    return insertBlock(state, dispatch, start)
  dispatch?.(state.tr.setSelection(TextSelection.create(state.doc, start + 1)).scrollIntoView())
  return true
}

/** Enter on the empty last line removes that line and moves the caret after the details. */
export const leaveDetailsContent: Command = (state, dispatch) => {
  const { $from, empty } = state.selection
  const depth = $from.depth - 1
  const content = depth > 0 ? $from.node(depth) : null
  if (!empty || content?.type.name !== 'detailsContent') return false
  const isLast = $from.index(depth) === content.childCount - 1
  if (!isLast || $from.parent.content.size > 0) return false
  const emptyLine = content.childCount > 1 ? { from: $from.before(), to: $from.after() } : undefined
  return leaveDetailsBlock(state, dispatch, depth - 1, emptyLine)
}

export function leaveDetailsBlock(
  state: EditorState,
  dispatch: Parameters<Command>[1],
  detailsDepth: number,
  removed?: { readonly from: number; readonly to: number },
): boolean {
  const end = state.selection.$from.after(detailsDepth)
  return insertBlock(state, dispatch, end, removed)
}

function insertBlock(
  state: EditorState,
  dispatch: Parameters<Command>[1],
  position: number,
  removed?: { readonly from: number; readonly to: number },
): boolean {
  const place = state.doc.resolve(position)
  const type = defaultBlockAt(place.parent.contentMatchAt(place.index()))
  const block: Node | null | undefined = type?.createAndFill()
  if (!type || !block || !place.parent.canReplaceWith(place.index(), place.index(), type)) {
    return false
  }
  if (!dispatch) return true
  const { tr } = state
  tr.insert(position, block)
  if (removed) tr.delete(removed.from, removed.to)
  const start = tr.mapping.map(position, -1)
  dispatch(tr.setSelection(Selection.near(tr.doc.resolve(start + 1))).scrollIntoView())
  return true
}
