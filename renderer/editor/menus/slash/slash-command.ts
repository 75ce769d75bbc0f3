import { translate } from '@pages/foundation/texts/translate'
import { type Editor, Extension } from '@tiptap/core'
import { PluginKey } from '@tiptap/pm/state'
import { exitSuggestion, Suggestion } from '@tiptap/suggestion'
import { isWritten } from '../../extensions/program-edit'
import { createTypedSession, showIn, type TypedSession } from '../typed-session'
import { buildSlashItems } from './slash-items'

declare module '@tiptap/core' {
  interface Storage {
    slashCommand: TypedSession
  }
}

const slashKey = new PluginKey<{ readonly active: boolean }>('slashCommand')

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
        // no command could be carried out there without splitting the block
        allow: ({ state, range }) =>
          !state.doc.resolve(range.from).parent.type.isInGroup('unsplittable'),
        // moving the caret past an "and / or" must not open the menu, nor must undo
        shouldShow: ({ transaction, query }) => {
          const isOpen = slashKey.getState(editor.state)?.active === true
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
