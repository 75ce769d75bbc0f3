import { type Editor, Extension, type Range } from '@tiptap/core'
import { isHistoryTransaction } from '@tiptap/pm/history'
import { PluginKey } from '@tiptap/pm/state'
import { exitSuggestion, Suggestion, type SuggestionProps } from '@tiptap/suggestion'

declare module '@tiptap/core' {
  interface Storage {
    slashCommand: SlashSession
  }
}

/** What was typed from the slash on, and where it stands. */
export type TypedCommand = {
  readonly query: string
  readonly range: Range
  readonly getRect: () => DOMRect
}

/** Leads from the typed command to the menu that shows it, and back with the keys that are its. */
export type SlashSession = {
  readonly get: () => TypedCommand | null
  readonly subscribe: (listener: () => void) => () => void
  /** Answers whether a key was the menu's. The open menu puts its own here. */
  onKeyDown: (event: KeyboardEvent) => boolean
}

const slashKey = new PluginKey<{ readonly active: boolean }>('slashCommand')

/** Here a slash is only a slash: no command could be carried out without undoing the block. */
const PLAIN_PLACES = new Set(['entityHeading', 'detailsSummary', 'codeBlock'])

/** Opens the menu of commands while a word is typed that begins with a slash. */
export const SlashCommand = Extension.create<unknown, SlashSession & { set: SetTyped }>({
  name: 'slashCommand',

  addStorage: createSlashSession,

  addProseMirrorPlugins() {
    const { editor, storage } = this
    const show = ({ query, range, clientRect }: SuggestionProps) =>
      storage.set({ query, range, getRect: () => clientRect?.() ?? new DOMRect() })
    return [
      Suggestion({
        editor,
        pluginKey: slashKey,
        char: '/',
        allow: ({ state, range }) =>
          !PLAIN_PLACES.has(state.doc.resolve(range.from).parent.type.name),
        // the caret passes many an "and / or", and undo gives back what was typed for the menu
        shouldShow: ({ transaction }) =>
          slashKey.getState(editor.state)?.active === true ||
          (transaction.docChanged && !isHistoryTransaction(transaction)),
        render: () => ({
          onStart: show,
          onUpdate: show,
          onExit: () => storage.set(null),
          onKeyDown: ({ event }) => storage.onKeyDown(event),
        }),
      }),
    ]
  },
})

/** What was typed stays; the menu comes back with the next slash. */
export const closeSlashMenu = ({ view }: Editor) => exitSuggestion(view, slashKey)

type SetTyped = (typed: TypedCommand | null) => void

function createSlashSession(): SlashSession & { readonly set: SetTyped } {
  const listeners = new Set<() => void>()
  let typed: TypedCommand | null = null
  return {
    get: () => typed,
    set: next => {
      typed = next
      for (const listener of [...listeners]) listener()
    },
    subscribe: listener => {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    onKeyDown: () => false,
  }
}
