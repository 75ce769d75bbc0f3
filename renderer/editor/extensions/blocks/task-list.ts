import { Extension, wrappingInputRule } from '@tiptap/core'
import { StarterKit } from '@tiptap/starter-kit'
import { partsOfKit } from '../editor-content'

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    taskList: { toggleTaskList: () => ReturnType }
  }
}

/** Backspace and Delete at the edges of list items, for lists of every kind. */
export const ListKeys = partsOfKit(StarterKit)
  .find(({ name }) => name === 'listKeymap')!
  .configure({
    listTypes: [
      { itemName: 'listItem', wrapperNames: ['bulletList', 'orderedList'] },
      { itemName: 'taskItem', wrapperNames: ['taskList'] },
    ],
  })

/** Lists with boxes to tick; "[ ] " at the start of a line begins one. */
export const TaskListEditing = Extension.create({
  name: 'taskListEditing',

  addCommands() {
    return {
      toggleTaskList:
        () =>
        ({ commands }) =>
          commands.toggleList('taskList', 'taskItem'),
    }
  },

  addKeyboardShortcuts() {
    return {
      'Mod-Shift-9': () => this.editor.commands.toggleTaskList(),
      Enter: () => this.editor.commands.splitListItem('taskItem'),
    }
  },

  addInputRules() {
    return [
      wrappingInputRule({
        find: /^\s*\[([ x]?)\]\s$/,
        type: this.editor.schema.nodes.taskItem!,
        getAttributes: ([, mark]) => ({ checked: mark === 'x' }),
      }),
    ]
  },
})
