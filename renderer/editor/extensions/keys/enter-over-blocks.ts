import { type Editor, Extension } from '@tiptap/core'
import { TextSelection } from '@tiptap/pm/state'
import { press } from '../../host/keys'

/**
 * Enter over a selection of several blocks deletes it and is then pressed at the caret. Tiptap does both at
 * once, and throws where the selection begins with a heading and ends in a list or quote.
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

/** At the caret, Enter would leave what follows the selection in the title, and make it part of the name. */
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
