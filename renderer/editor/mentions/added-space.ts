import { Extension } from '@tiptap/core'
import { Plugin, PluginKey, type Transaction } from '@tiptap/pm/state'

/** What may follow a name. */
const BEHIND_NAME = /^[\s.,;:!?…'"’”»)\]}\-–—]/

const key = new PluginKey<boolean>('addedSpace')

/** Whether a name and the words after it need a space between them. */
export const needsSpace = (words = '') => !BEHIND_NAME.test(words)

export const markAddedSpace = (tr: Transaction) => tr.setMeta(key, true)

/** The space that comes with an accepted name gives way to the space or punctuation mark that is typed next. */
export const AddedSpace = Extension.create({
  name: 'addedSpace',

  addProseMirrorPlugins: () => [
    new Plugin<boolean>({
      key,
      state: {
        init: () => false,
        apply(tr, isAdded, { selection }) {
          // blocks get their ids in one of these
          if (tr.getMeta('appendedTransaction')) return isAdded
          return tr.getMeta(key) ?? (isAdded && !tr.docChanged && tr.selection.eq(selection))
        },
      },
      props: {
        // before the letter is there: shorthands read the words before it
        handleKeyDown({ state, dispatch }, { key: typed, ctrlKey, altKey, metaKey }) {
          const isTyped = typed.length === 1 && !metaKey && ctrlKey === altKey
          if (!isTyped || !key.getState(state) || !BEHIND_NAME.test(typed)) return false
          const { from } = state.selection
          // a rule of typing, which passes forward-only mode
          dispatch(state.tr.delete(from - 1, from).setMeta('inputRule', true))
          return false
        },
      },
    }),
  ],
})
