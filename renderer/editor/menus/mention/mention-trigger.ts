import { JOINED_LETTER, UNSPACED_LETTER } from '@shared/utils/unspaced-letter'
import { type Editor, Extension } from '@tiptap/core'
import { type EditorState, Plugin, PluginKey } from '@tiptap/pm/state'
import { exitSuggestion, Suggestion } from '@tiptap/suggestion'
import { afterComposition } from '../../extensions/after-composition'
import { isWritten } from '../../extensions/program-edit'
import { canHoldMention } from '../../mentions/create-mention'
import { createTypedSession, showIn, type TypedSession } from '../typed-session'

declare module '@tiptap/core' {
  interface Storage {
    mentionTrigger: TypedSession
  }
}

const mentionKey = new PluginKey<{ readonly active: boolean }>('entityMentionSuggestion')

/** After these, as in an e-mail or web address, an "@" is only an "@". */
const IN_ADDRESS = /[\p{L}\p{M}\p{N}_.%+/]/u

/** Opens the mention picker while the writer types a name after an "@". */
export const MentionTrigger = Extension.create<unknown, TypedSession>({
  name: 'mentionTrigger',
  priority: 1200,

  addStorage: createTypedSession,

  addProseMirrorPlugins() {
    const { editor, storage } = this
    return [
      Suggestion({
        editor,
        pluginKey: mentionKey,
        char: '@',
        allowSpaces: true,
        // Tiptap puts its list into a character class unescaped
        allowedPrefixes: null,
        allow: ({ state, range }) => canStartAt(state, range.from),
        // a caret that passes an old "@" opens nothing, nor does typing far behind one
        shouldShow: ({ transaction, query }) =>
          !/^\s/.test(query) &&
          (isMentionPickerOpen(editor) || (isWritten(transaction) && !/\s/.test(query))),
        render: () => showIn(storage),
      }),
      new Plugin({
        props: {
          handleDOMEvents: afterComposition(() => {
            // the menu changes no text that is being composed, and looks again once it is written
            const typed = storage.get()
            if (typed) storage.set({ ...typed })
          }),
        },
      }),
    ]
  },
})

function canStartAt({ doc, storedMarks, selection }: EditorState, position: number): boolean {
  const place = doc.resolve(position)
  const isCode = (storedMarks ?? selection.$from.marks()).some(({ type }) => type.name === 'code')
  const before = place.nodeBefore?.text?.at(-1) ?? ''
  const mayBeginName = UNSPACED_LETTER.test(before) || JOINED_LETTER.test(before)
  const isInAddress = IN_ADDRESS.test(before) && !mayBeginName
  return canHoldMention(place) && !isCode && !isInAddress
}

export const closeMentionPicker = ({ view }: Editor) => exitSuggestion(view, mentionKey)

export const isMentionPickerOpen = ({ state }: Editor) =>
  mentionKey.getState(state)?.active === true
