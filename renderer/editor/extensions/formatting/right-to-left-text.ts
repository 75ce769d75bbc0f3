import { hasRightToLeftLetters } from '@shared/typography/text-direction'
import { Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { type EditorState, Plugin, PluginKey } from '@tiptap/pm/state'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import { changedRanges } from '../blocks/changed-ranges'

const rightToLeftKey = new PluginKey<boolean>('rightToLeftText')

export const hasRightToLeftText = (state: EditorState) => rightToLeftKey.getState(state) ?? false

/**
 * Adds a class to texts with Hebrew, Arabic or similar letters, so that each paragraph aligns by its first letter.
 * Other texts don't get it: the browser takes longer to lay out lines whose direction it must find.
 */
export const RightToLeftText = Extension.create({
  name: 'rightToLeftText',

  addProseMirrorPlugins: () => [
    new Plugin<boolean>({
      key: rightToLeftKey,
      state: {
        init: (_config, { doc }) => hasRightToLeftLetters(doc.textContent),
        apply: (transaction, isMarked) =>
          isMarked ||
          (transaction.docChanged &&
            changedRanges(transaction).some(({ from, to }) =>
              hasRightToLeftLetters(transaction.doc.textBetween(from, to)),
            )),
      },
      props: {
        attributes: (state): Record<string, string> =>
          rightToLeftKey.getState(state) ? { class: 'has-right-to-left-text' } : {},
        decorations: state => (rightToLeftKey.getState(state) ? directBlocks(state.doc) : null),
      },
    }),
  ],
})

const MARKED_AT_START = new Set(['blockquote', 'bulletList', 'orderedList', 'taskList'])

/** Puts bullets, numbers and the line of a quotation at the side where the text starts. */
function directBlocks(doc: Node): DecorationSet {
  const directed: Decoration[] = []
  doc.forEach((block, start) => {
    if (MARKED_AT_START.has(block.type.name))
      directed.push(Decoration.node(start, start + block.nodeSize, { dir: 'auto' }))
  })
  return DecorationSet.create(doc, directed)
}
