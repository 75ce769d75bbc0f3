/*
 * Defines a list whose items have a checkbox. In HTML both are an ordinary `ul` and `li` told
 * apart by `data-type`; a priority of 51, just above the default of 50, lets them match before
 * plain lists do.
 */
import { mergeAttributes, Node } from '@tiptap/core'

export const TaskList = Node.create({
  name: 'taskList',
  group: 'block list',
  content: 'taskItem+',

  parseHTML() {
    return [{ tag: 'ul[data-type="taskList"]', priority: 51 }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['ul', mergeAttributes(HTMLAttributes, { 'data-type': 'taskList' }), 0]
  },
})

export const TaskItem = Node.create({
  name: 'taskItem',
  content: 'paragraph block*',
  defining: true,

  addAttributes() {
    return {
      checked: {
        default: false,
        keepOnSplit: false,
        // A bare `data-checked` counts as checked, so a missing one is replaced by 'no', which is
        // not in the list.
        parseHTML: element => ['', 'true'].includes(element.getAttribute('data-checked') ?? 'no'),
        renderHTML: ({ checked }) => ({ 'data-checked': checked === true }),
      },
    }
  },

  parseHTML() {
    return [{ tag: 'li[data-type="taskItem"]', priority: 51 }]
  },

  renderHTML({ node, HTMLAttributes }) {
    // The box only shows the state; parsing reads `data-checked` on the `li`. Null leaves the
    // `checked` attribute out, whose mere presence would tick the box.
    const box = { type: 'checkbox', checked: node.attrs.checked ? 'checked' : null }
    return [
      'li',
      mergeAttributes(HTMLAttributes, { 'data-type': 'taskItem' }),
      ['label', ['input', box], ['span']],
      ['div', 0],
    ]
  },
})
