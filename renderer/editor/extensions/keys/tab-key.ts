import { Extension } from '@tiptap/core'

/** Tab moves what the caret stands in; only where nothing can move does it write a tab. */
export const TabKey = Extension.create({
  name: 'tabKey',

  addKeyboardShortcuts() {
    const { editor } = this
    return {
      Tab: () =>
        editor.commands.first(({ commands }) => [
          () => commands.goToNextCell(),
          () => commands.sinkListItem('listItem'),
          () => commands.sinkListItem('taskItem'),
          () => commands.stepFirstLineIndent('in'),
          ({ tr }) => Boolean(tr.insertText('\t')),
        ]),
      'Shift-Tab': () =>
        editor.commands.first(({ commands }) => [
          () => commands.goToPreviousCell(),
          () => commands.liftListItem('listItem'),
          () => commands.liftListItem('taskItem'),
          () => commands.stepFirstLineIndent('out'),
        ]),
    }
  },
})
