import { translate } from '@pages/foundation/texts/translate'
import { type Editor, Extension } from '@tiptap/core'
import type { ResolvedPos } from '@tiptap/pm/model'
import { PluginKey, type Transaction } from '@tiptap/pm/state'
import { exitSuggestion, findSuggestionMatch, Suggestion } from '@tiptap/suggestion'
import { isWritten } from '../../extensions/program-edit'
import { createTypedSession, showIn, type TypedSession } from '../typed-session'
import { buildSlashItems } from './slash-items'

declare module '@tiptap/core' {
  interface Storage {
    slashCommand: TypedSession
  }
}

const slashKey = new PluginKey<{ readonly active: boolean; readonly text: string }>('slashCommand')

const BEGINS_COMMAND = 'beginsCommand'

/** Opens the menu in an empty paragraph without a slash, which would stay in the text if nothing is chosen. */
export const beginCommand = (transaction: Transaction) => transaction.setMeta(BEGINS_COMMAND, true)

/** In such a paragraph, all that is typed is the name of a command, as long as it can be one. */
const commandWithoutSlash = ({ parent, parentOffset, pos }: ResolvedPos) => {
  const text = parent.textBetween(0, parentOffset)
  return { range: { from: pos - parentOffset, to: pos }, query: text, text }
}

/** "/heading 1" is one command; after "/we went" the sentence goes on. */
const beginsTitle = (words: string) =>
  buildSlashItems(translate).some(({ title }) =>
    title.toLowerCase().startsWith(words.toLowerCase()),
  )

/** Opens the menu of commands while a word is typed that begins with a slash. */
export const SlashCommand = Extension.create<unknown, TypedSession>({
  name: 'slashCommand',
  priority: 1200,

  addStorage: createTypedSession,

  addProseMirrorPlugins() {
    const { editor, storage } = this
    return [
      Suggestion({
        editor,
        pluginKey: slashKey,
        char: '/',
        allowSpaces: true,
        findSuggestionMatch: trigger =>
          findSuggestionMatch(trigger) ?? commandWithoutSlash(trigger.$position),
        // no command could be carried out there without splitting the block
        allow: ({ state, range }) =>
          !state.doc.resolve(range.from).parent.type.isInGroup('unsplittable'),
        // moving the caret past an "and / or" must not open the menu, nor must undo
        shouldShow: ({ transaction, query, text }) => {
          const shown = slashKey.getState(editor.state)
          const isOpen = shown?.active === true
          if (!text.startsWith('/')) {
            const cause: Transaction = transaction.getMeta('appendedTransaction') ?? transaction
            const goesOn = isOpen && !shown.text.startsWith('/') && beginsTitle(query)
            return goesOn || cause.getMeta(BEGINS_COMMAND) === true
          }
          if (/[\s/]/.test(query)) return isOpen && beginsTitle(query)
          return isOpen || isWritten(transaction)
        },
        render: () => showIn(storage),
      }),
    ]
  },
})

/** What was typed stays; the menu comes back with the next slash. */
export const closeSlashMenu = ({ view }: Editor) => exitSuggestion(view, slashKey)
