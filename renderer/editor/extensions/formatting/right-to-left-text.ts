import { hasRightToLeftLetters } from '@shared/typography/text-direction'
import { Extension } from '@tiptap/core'
import { Plugin, PluginKey } from '@tiptap/pm/state'
import { changedRanges } from '../blocks/changed-ranges'

const rightToLeftKey = new PluginKey<boolean>('rightToLeftText')

/**
 * Marks texts with Hebrew, Arabic or similar letters; their paragraphs then start at the side of their
 * first letter. Only these, since the browser takes longer to lay out lines whose direction it must find.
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
      },
    }),
  ],
})
