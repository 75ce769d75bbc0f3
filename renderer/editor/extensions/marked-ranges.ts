import { Extension } from '@tiptap/core'
import { Plugin, PluginKey, type Transaction } from '@tiptap/pm/state'
import { type Decoration, DecorationSet, type EditorView } from '@tiptap/pm/view'
import { changedRanges } from './blocks/changed-ranges'

export type MarkLayer = PluginKey<DecorationSet>

/** Grammar underlines. An edit removes those of its paragraph until the paragraph is checked again. */
export const grammarMarks: MarkLayer = new PluginKey('grammarMarks')

export const proseMarks: MarkLayer = new PluginKey('sentenceRhythmHighlight')

/** Shows decorations that are computed elsewhere after a pause, and maps them through edits. */
export const MarkedRanges = Extension.create({
  name: 'markedRanges',
  addProseMirrorPlugins: () => [layer(grammarMarks, withoutEditedBlocks), layer(proseMarks)],
})

export function showMarks(view: EditorView, key: MarkLayer, marks: Decoration[]): void {
  if (view.isDestroyed) return
  const { doc } = view.state
  if (isShown(key.getState(view.state)?.find() ?? [], marks)) return
  // ProseMirror may not know yet that the browser moved the caret, and would move it back.
  // @workaround prosemirror-view 1.44.4
  document.dispatchEvent(new Event('selectionchange'))
  const { tr } = view.state
  if (tr.doc !== doc) return
  view.dispatch(tr.setMeta(key, DecorationSet.create(doc, marks)).setMeta('addToHistory', false))
}

/** Skips a dispatch that would change nothing, since every plugin and menu handles each transaction. */
function isShown(shown: readonly Decoration[], marks: readonly Decoration[]): boolean {
  const inOrder = [...marks].sort((a, b) => a.from - b.from || a.to - b.to)
  return shown.length === marks.length && shown.every((mark, at) => isSameMark(mark, inOrder[at]!))
}

const isSameMark = (a: Decoration, b: Decoration) =>
  a.from === b.from &&
  a.to === b.to &&
  Object.keys(a.spec).every(field => a.spec[field] === b.spec[field])

function layer(key: MarkLayer, afterEdit = (marks: DecorationSet, _: Transaction) => marks) {
  return new Plugin<DecorationSet>({
    key,
    state: {
      init: () => DecorationSet.empty,
      apply(transaction, marks) {
        const given: DecorationSet | undefined = transaction.getMeta(key)
        if (given) return given
        if (!transaction.docChanged || marks === DecorationSet.empty) return marks
        return afterEdit(marks.map(transaction.mapping, transaction.doc), transaction)
      },
    },
    props: { decorations: state => key.getState(state) },
  })
}

function withoutEditedBlocks(marks: DecorationSet, transaction: Transaction) {
  const { doc } = transaction
  const edited = changedRanges(transaction).flatMap(({ from, to }) => {
    const [start, end] = [doc.resolve(from), doc.resolve(to)]
    return marks.find(
      start.parent.isTextblock ? start.start() : from,
      end.parent.isTextblock ? end.end() : to,
    )
  })
  return edited.length > 0 ? marks.remove(edited) : marks
}
