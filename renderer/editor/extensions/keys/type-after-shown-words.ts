import { Extension } from '@tiptap/core'
import { Plugin, PluginKey, TextSelection } from '@tiptap/pm/state'
import { moveCaretAfterSelection } from './caret-after-selection'

const shownKey = new PluginKey<boolean>('typeAfterShownWords')

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    typeAfterShownWords: {
      /** Selects words to show where they are. Who types on then goes on behind them, and does not replace them. */
      showWords: (range: { readonly from: number; readonly to: number }) => ReturnType
    }
  }
}

/** Words that were dragged to another place are selected to show them, too. */
export const TypeAfterShownWords = Extension.create({
  name: 'typeAfterShownWords',

  addCommands() {
    return {
      showWords:
        range =>
        ({ chain }) =>
          chain().setTextSelection(range).setMeta(shownKey, true).run(),
    }
  },

  addProseMirrorPlugins: () => [
    new Plugin<boolean>({
      key: shownKey,
      state: {
        init: () => false,
        apply(tr, isShown) {
          // blocks get their ids in one of these
          if (tr.getMeta('appendedTransaction')) return isShown
          const isDropped =
            tr.getMeta('uiEvent') === 'drop' && tr.selection instanceof TextSelection
          return (
            tr.getMeta(shownKey) ?? (isDropped || (isShown && !tr.selectionSet && !tr.docChanged))
          )
        },
      },
      props: {
        // before the browser replaces them: of a word with the same first letter, it would report only a deletion
        handleKeyDown: ({ state, dispatch }, { key, ctrlKey, altKey, metaKey }) => {
          const isTyped = /^(.|Dead|Process)$/u.test(key) && !metaKey && ctrlKey === altKey
          if (isTyped && shownKey.getState(state)) {
            dispatch(moveCaretAfterSelection(state.tr))
          }
          return false
        },
      },
    }),
  ],
})
