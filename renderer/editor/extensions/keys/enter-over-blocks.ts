import { Extension } from '@tiptap/core'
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
      const isOverBlocks =
        selection instanceof TextSelection && !selection.$from.sameParent(selection.$to)
      return isOverBlocks && editor.commands.deleteSelection() && Boolean(press(editor, 'Enter'))
    },
  }),
})
