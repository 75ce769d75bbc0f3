/*
 * Widens the selection step by step on repeated Mod-a, with the reached stage kept as a number in
 * plugin state. The command reads that number, adds one up to 3, and sends selection and new stage
 * in one transaction. The plugin then stores the stage, until another edit or selection change
 * resets it to 0.
 */
import { Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import {
  AllSelection,
  type EditorState,
  Plugin,
  PluginKey,
  type Selection,
  TextSelection,
} from '@tiptap/pm/state'

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    stagedSelectAll: {
      /** Selects the block, then the text without its title, then everything. */
      stagedSelectAll: () => ReturnType
    }
  }
}

const stageKey = new PluginKey<number>('stagedSelectAll')

export const StagedSelectAll = Extension.create({
  name: 'stagedSelectAll',

  addCommands() {
    return {
      stagedSelectAll:
        () =>
        ({ tr, state }) => {
          const stage = Math.min((stageKey.getState(state) ?? 0) + 1, 3)
          tr.setSelection(selectionAt(stage, state)).setMeta(stageKey, stage)
          return true
        },
    }
  },

  addKeyboardShortcuts() {
    return { 'Mod-a': ({ editor }) => editor.commands.stagedSelectAll() }
  },

  addProseMirrorPlugins: () => [
    new Plugin<number>({
      key: stageKey,
      state: {
        init: () => 0,
        apply(transaction, stage) {
          const isElsewhere = transaction.docChanged || transaction.selectionSet
          // The meta value must win: the command's own transaction also sets the selection, and
          // would otherwise reset the stage to 0.
          return transaction.getMeta(stageKey) ?? (isElsewhere ? 0 : stage)
        },
      },
    }),
  ],
})

function selectionAt(stage: number, { doc, selection }: EditorState): Selection {
  if (stage === 3) return new AllSelection(doc)
  if (stage === 2) return bodySelection(doc)
  const { $from } = selection
  // Outside a textblock the selection stays as it is, but the stage still counts, so the next
  // press goes on to 2.
  return $from.parent.isTextblock
    ? TextSelection.create(doc, $from.start(), $from.end())
    : selection
}

function bodySelection(doc: Node): Selection {
  const hasTitle = doc.firstChild?.type.name === 'entityHeading'
  // A title of four letters has size 6, so the search starts at 6, behind it.
  const start = TextSelection.findFrom(
    doc.resolve(hasTitle ? doc.firstChild!.nodeSize : 0),
    1,
    true,
  )
  const end = TextSelection.findFrom(doc.resolve(doc.content.size), -1, true)
  return start && end ? TextSelection.create(doc, start.from, end.to) : TextSelection.atEnd(doc)
}
