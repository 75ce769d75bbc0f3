import { normalizeTitleDocument } from '@shared/content/title'
import { Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { type EditorState, Plugin, TextSelection, type Transaction } from '@tiptap/pm/state'
import { markProgramEdit } from '../program-edit'

type Options = {
  /** What the title of a document reads when it is gone. */
  readonly fallbackTitle: string
}

/** Keeps the title the first block of a document, and something to write in below it. */
export const TitleBlock = Extension.create<Options>({
  name: 'titleBlock',
  priority: 1000,

  addOptions: () => ({ fallbackTitle: '' }),

  addKeyboardShortcuts() {
    return {
      Enter: ({ editor }) =>
        editor.commands.command(({ tr, state }) => {
          if (!isInTitle(state)) return false
          const end = tr.selection.$from.after()
          tr.insert(end, state.schema.nodes.paragraph!.create())
          tr.setSelection(TextSelection.create(tr.doc, end + 1)).scrollIntoView()
          return true
        }),
      ArrowDown: ({ editor }) =>
        editor.commands.command(({ tr, state }) => {
          const end = isInTitle(state) ? tr.selection.$from.after() : tr.doc.content.size
          if (end >= tr.doc.content.size) return false
          tr.setSelection(TextSelection.near(tr.doc.resolve(end))).scrollIntoView()
          return true
        }),
    }
  },

  addProseMirrorPlugins() {
    const { fallbackTitle } = this.options
    return [
      new Plugin({
        appendTransaction: (transactions, _oldState, state) =>
          releaseTitle(state) ??
          (transactions.some(each => each.docChanged) ? keepTitle(state, fallbackTitle) : null),
      }),
    ]
  },
})

/** The position behind the title, where the text itself begins. */
export const endOfTitle = ({ firstChild }: Node): number =>
  firstChild?.type.name === 'entityHeading' ? firstChild.nodeSize : 0

export function isInTitle({ selection: { $from, $to } }: EditorState): boolean {
  return $from.parent.type.name === 'entityHeading' && $from.sameParent($to)
}

/** The title cannot be selected as a block, for then a key would replace it. */
function releaseTitle({ selection, tr }: EditorState): Transaction | null {
  const isWholeTitle = selection.from === 0 && 'node' in selection
  return isWholeTitle ? tr.setSelection(TextSelection.atStart(tr.doc)) : null
}

function keepTitle({ doc, schema, tr }: EditorState, fallbackTitle: string): Transaction | null {
  if (doc.firstChild?.type.name === 'entityHeading' && doc.childCount > 1) return null
  const sound = schema.nodeFromJSON(normalizeTitleDocument(doc.toJSON(), fallbackTitle))
  if (sound.eq(doc)) return null
  return markProgramEdit(tr.replaceWith(0, doc.content.size, sound.content))
}
