import { type Editor, Extension, findParentNode, wrappingInputRule } from '@tiptap/core'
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
  .extend({
    addKeyboardShortcuts() {
      const { Backspace, ...keys } = this.parent!()
      return {
        ...keys,
        Backspace: props => Backspace!(props) && joinWithNextList(props.editor),
      }
    },
  })

/** Once the line between two lists is gone, they are one, and its numbers go on. */
function joinWithNextList({ state, view }: Editor): true {
  const { selection, doc, tr } = state
  const list = findParentNode(({ type }) => type.name.endsWith('List'))(selection)
  const end = list && list.pos + list.node.nodeSize
  if (end && doc.resolve(end).nodeAfter?.type === list.node.type) {
    // undone in one step with what Backspace did
    view.dispatch(tr.join(end).setMeta('appendedTransaction', tr))
  }
  return true
}

/** Lists with boxes to tick; "[ ] " at the start of a line begins one, Ctrl+Enter ticks. */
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
      'Mod-Enter': ({ editor }) => {
        const item = findParentNode(({ type }) => type.name === 'taskItem')(editor.state.selection)
        if (!item) return false
        const { tr } = editor.state
        editor.view.dispatch(tr.setNodeAttribute(item.pos, 'checked', !item.node.attrs.checked))
        return true
      },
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
