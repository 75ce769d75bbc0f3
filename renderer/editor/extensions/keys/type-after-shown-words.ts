import { moveCaretAfterSelection } from '@pages/foundation/kit/focus/caret-after-selection'
import { Extension } from '@tiptap/core'
import { Plugin, PluginKey, TextSelection } from '@tiptap/pm/state'

const shownKey = new PluginKey<boolean>('typeAfterShownWords')

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    typeAfterShownWords: {
      /** Selects words to show where they are. Typing then goes on after them, and does not replace them. */
      showWords: (range: { readonly from: number; readonly to: number }) => ReturnType
    }
  }
}

/** Also applies to dropped text, which ProseMirror selects. */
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
          // such as the one that sets block ids
          if (tr.getMeta('appendedTransaction')) return isShown
          const isDropped =
            tr.getMeta('uiEvent') === 'drop' && tr.selection instanceof TextSelection
          return (
            tr.getMeta(shownKey) ?? (isDropped || (isShown && !tr.selectionSet && !tr.docChanged))
          )
        },
      },
      props: {
        // on keydown: if the typed letter equals the first selected one, the browser reports only a deletion.
        // Option alone types “ and ą on a Mac
        handleKeyDown: ({ state, dispatch }, { key, ctrlKey, altKey, metaKey }) => {
          const isTyped = /^(.|Dead|Process)$/u.test(key) && !metaKey && (altKey || !ctrlKey)
          if (isTyped && shownKey.getState(state)) {
            dispatch(moveCaretAfterSelection(state.tr))
          }
          return false
        },
      },
    }),
  ],
})
