import { Extension } from '@tiptap/core'
import { type EditorState, Plugin, PluginKey } from '@tiptap/pm/state'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import { findFocusSentenceRange } from './focus-sentence-range'

export type ParagraphFocus = {
  readonly enabled: boolean
  readonly mode: 'dim' | 'typewriterBlur' | 'combined'
  readonly scope: 'block' | 'sentence'
}

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    activeParagraphFocus: { setActiveParagraphFocus: (focus: ParagraphFocus) => ReturnType }
  }
}

const focusKey = new PluginKey<ParagraphFocus>('activeParagraphFocus')

export const activeParagraphFocusOf = (state: EditorState) => focusKey.getState(state)!

/** Marks the block with the caret; CSS fades the others, which are too many to mark at each key. */
export const ActiveParagraphFocus = Extension.create<ParagraphFocus>({
  name: 'activeParagraphFocus',

  addOptions: () => ({ enabled: false, mode: 'dim', scope: 'block' }),

  addCommands: () => ({
    setActiveParagraphFocus:
      focus =>
      ({ tr }) =>
        Boolean(tr.setMeta(focusKey, focus).setMeta('addToHistory', false)),
  }),

  addProseMirrorPlugins() {
    return [
      new Plugin<ParagraphFocus>({
        key: focusKey,
        state: {
          init: () => this.options,
          apply: (transaction, focus) => transaction.getMeta(focusKey) ?? focus,
        },
        props: {
          attributes: (state): Record<string, string> =>
            focusKey.getState(state)?.enabled ? { class: 'editor-focus-has-active-block' } : {},
          decorations: decorateActiveBlock,
        },
      }),
    ]
  },
})

function decorateActiveBlock(state: EditorState) {
  const { enabled, mode, scope } = activeParagraphFocusOf(state)
  const { $head } = state.selection
  if (!enabled || $head.depth === 0) return null
  const from = $head.before(1)
  const block = Decoration.node(from, $head.after(1), { class: 'editor-focus-active-block' })
  const dimsSentences =
    scope === 'sentence' && mode !== 'typewriterBlur' && $head.parent.isTextblock
  const sentences = dimsSentences ? dimOtherSentences(state) : []
  return DecorationSet.create(state.doc, [block, ...sentences])
}

function dimOtherSentences({ doc, selection }: EditorState): Decoration[] {
  const { $head, from, to } = selection
  const active = findFocusSentenceRange(doc, $head.before(), from, to)
  if (!active) return []
  const dim = (left: number, right: number) =>
    left < right ? [Decoration.inline(left, right, { class: 'editor-focus-dimmed' })] : []
  return [...dim($head.start(), active.from), ...dim(active.to, $head.end())]
}
