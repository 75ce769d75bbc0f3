import { type Editor, Extension } from '@tiptap/core'
import { TextSelection } from '@tiptap/pm/state'
import { press } from '../../host/keys'
import { selectUpToBorder } from './selection-boundary-delete'

export const EnterKey = Extension.create({
  name: 'enterKey',
  priority: 1000,
  addKeyboardShortcuts: () => ({
    Enter: ({ editor }) =>
      selectUpToBorder(editor.view) || splitAfterMarker(editor) || replaceBlocks(editor),
  }),
})

/** Followed by a space, such a marker starts a heading, a list or a quotation. */
const MARKER = /^(?:#{1,6}|[-+*>]|\d+\.)$/

/**
 * A "#" alone on its line separates scenes, and a "1." begins a chapter. Tiptap runs the input rules on Enter as if it
 * were a space: the marker would be removed, and the next words would become a heading.
 * @workaround @tiptap/core 3.35.3
 */
function splitAfterMarker({ state, commands }: Editor): boolean {
  const { empty, $from } = state.selection
  const { parent, depth, parentOffset } = $from
  const isAfterMarker =
    empty &&
    depth === 1 &&
    parent.type.name === 'paragraph' &&
    parentOffset === parent.content.size &&
    MARKER.test(parent.textContent)
  return isAfterMarker && commands.splitBlock()
}

/**
 * With a selection across blocks, Enter first deletes it, and then acts at the caret. Tiptap does both in one step, and
 * throws if the selection begins in a heading and ends in a list or quote.
 * @workaround @tiptap/core 3.35.3
 */
function replaceBlocks(editor: Editor): boolean {
  const { selection } = editor.state
  const { $from, $to } = selection
  if (!(selection instanceof TextSelection) || $from.sameParent($to)) return false
  if ($from.parent.type.name === 'entityHeading') return splitFromTitle(editor)
  return editor.commands.deleteSelection() && Boolean(press(editor, 'Enter'))
}

/** Always splits the title, so that text after the selection doesn't become part of the name. */
const splitFromTitle = (editor: Editor) =>
  editor
    .chain()
    .deleteSelection()
    .command(({ tr, state }) => {
      tr.split(tr.selection.from, 1, [{ type: state.schema.nodes.paragraph! }])
      return true
    })
    .scrollIntoView()
    .run()
