import { type Editor, Extension } from '@tiptap/core'
import { TextSelection } from '@tiptap/pm/state'
import { press } from '../../host/keys'

/**
 * Enter with a selection across blocks first deletes it, and then acts at the caret. Tiptap does both in one step,
 * and throws if the selection begins in a heading and ends in a list or quote.
 * @workaround @tiptap/core 3.35.3
 */
export const EnterOverBlocks = Extension.create({
  name: 'enterOverBlocks',
  priority: 1000,

  addKeyboardShortcuts: () => ({
    Enter: ({ editor }) => {
      const { selection } = editor.state
      const { $from, $to } = selection
      if (!(selection instanceof TextSelection) || $from.sameParent($to)) return false
      if ($from.parent.type.name === 'entityHeading') return splitFromTitle(editor)
      return editor.commands.deleteSelection() && Boolean(press(editor, 'Enter'))
    },
  }),
})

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
