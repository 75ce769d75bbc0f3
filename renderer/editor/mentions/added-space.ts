import { UNSPACED_LETTER } from '@shared/utils/unspaced-letter'
import { Extension } from '@tiptap/core'
import type { ResolvedPos } from '@tiptap/pm/model'
import { Plugin, PluginKey, type Transaction } from '@tiptap/pm/state'
import { blockText } from '../extensions/blocks/block-text'

/** What may follow a name without a space, also in Arabic, Hebrew, Greek and Hindi. Most writers set – apart from words. */
const BEHIND_NAME = /^[\s.,;:!?…'"’”»)\]}\-—\u060c\u061b\u061f\u06d4\u05be\u05f3\u05f4\u0964·]/

/** “ and « end a speech where „ or » begins it: the first of the two in a paragraph tells. */
const END_OF_SPEECH = /^[^“]*„.*“$|^[^«]*».*«$/s

const mayFollowName = (words: string, textBefore: string) =>
  BEHIND_NAME.test(words) || END_OF_SPEECH.test(textBefore + words.charAt(0))

export const textBefore = ({ parent, parentOffset }: ResolvedPos) =>
  blockText(parent).slice(0, parentOffset)

const key = new PluginKey<boolean>('addedSpace')

/** Korean has spaces, but none between a name and its particle. */
const UNSPACED_NAME = new RegExp(`(?:${UNSPACED_LETTER.source}|\\p{sc=Hangul})$`, 'u')

/** Whether a name at this place needs a space between itself and the words after it. */
export const needsSpace = (name: string, place: ResolvedPos) =>
  !UNSPACED_NAME.test(name) && !mayFollowName(place.nodeAfter?.text ?? '', textBefore(place))

export const markAddedSpace = (tr: Transaction) => tr.setMeta(key, true)

/** Accepting a name adds a space. Typing a space or a punctuation mark next replaces it. */
export const AddedSpace = Extension.create({
  name: 'addedSpace',

  addProseMirrorPlugins: () => [
    new Plugin<boolean>({
      key,
      state: {
        init: () => false,
        apply(tr, isAdded, { selection }) {
          // such as the one that sets block ids
          if (tr.getMeta('appendedTransaction')) return isAdded
          return tr.getMeta(key) ?? (isAdded && !tr.docChanged && tr.selection.eq(selection))
        },
      },
      props: {
        // before input rules read the text, and also for signs that need Option or an Alt code, such as — and “
        handleKeyPress({ state, dispatch }, { key: typed }) {
          const { $from, from } = state.selection
          if (!key.getState(state) || !mayFollowName(typed, textBefore($from))) return false
          // marked as an input rule, which forward-only mode allows
          dispatch(state.tr.delete(from - 1, from).setMeta('inputRule', true))
          return false
        },
      },
    }),
  ],
})
