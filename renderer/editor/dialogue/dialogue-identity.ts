import { Extension } from '@tiptap/core'
import { isHistoryTransaction } from '@tiptap/pm/history'
import { Fragment, type Mark, type Node } from '@tiptap/pm/model'
import { type EditorState, Plugin, type Transaction } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { afterComposition } from '../extensions/after-composition'
import { type DocumentRange, rangesChangedBy } from '../extensions/blocks/changed-ranges'
import { isProgramEdit } from '../extensions/program-edit'
import { isTypedInput } from '../suggestions/inline-suggestion'
import {
  dialogueRangesOf,
  findDialogueRangeAt,
  isSpeakerMark,
  speakerMarksBetween,
} from './dialogue-range'

/** Keeps each speaker mark on exactly its passage, and each dialogue id on one passage. */
export const DialogueIdentity = Extension.create({
  name: 'dialogueIdentity',
  addProseMirrorPlugins: () => [retypingPlugin(), upkeepPlugin(), clipboardPlugin()],
})

/**
 * A passage that is selected and typed over keeps its speaker. Without this, the mark would be deleted with its text.
 */
const retypingPlugin = () =>
  new Plugin({
    appendTransaction([first], previous, state) {
      if (previous.selection.empty || !isTypedInput(first!)) return null
      const old = findDialogueRangeAt(previous)
      const retyped = old?.dialogueId && findDialogueRangeAt(state)
      if (!retyped || retyped.from !== old.from || retyped.dialogueId !== null) return null
      const { dialogueId, speakerConceptId } = old
      const mark = state.schema.mark('dialogueSpeaker', { dialogueId, speakerConceptId })
      return state.tr.addMark(retyped.from, retyped.to, mark)
    },
  })

const upkeepPlugin = () =>
  new Plugin({
    appendTransaction: (transactions, _, state) =>
      transactions.some(needsUpkeep) ? fitMarks(state, rangesChangedBy(transactions)) : null,
    props: {
      handleDOMEvents: afterComposition(view => {
        const tr = fitMarks(view.state, [view.state.selection])
        if (tr) view.dispatch(tr)
      }),
    },
  })

const needsUpkeep = (tr: Transaction) =>
  tr.docChanged && !tr.getMeta('composition') && !isProgramEdit(tr) && !isHistoryTransaction(tr)

function fitMarks({ doc, tr, storedMarks }: EditorState, changed: readonly DocumentRange[]) {
  const blocks = new Map<number, Node>()
  for (const { from, to } of changed) {
    doc.nodesBetween(from, to, (node, position) => {
      if (node.isTextblock) blocks.set(position + 1, node)
      return !node.isTextblock
    })
  }
  for (const [start, block] of blocks) fitMarksOfBlock(tr, block, start)
  return tr.docChanged ? tr.setStoredMarks(storedMarks) : null
}

/** The first mark in a passage is extended to all of it. A mark outside of any passage is left alone. */
function fitMarksOfBlock(tr: Transaction, block: Node, start: number): void {
  const marks = speakerMarksBetween(block, 0, block.content.size)
  if (marks.length === 0) return
  const { type } = marks[0]!
  const claims = dialogueRangesOf(block, start).filter(({ dialogueId }) => dialogueId !== null)
  const claiming = marks.filter(({ attrs }) =>
    claims.some(each => each.dialogueId === attrs.dialogueId),
  )
  const clear = (from: number, to: number) => {
    if (from < to) for (const mark of new Set(claiming)) tr.removeMark(from, to, mark)
  }
  const taken = new Set<string | null>()
  let end = start
  for (const { from, to, dialogueId: id, speakerConceptId } of claims) {
    clear(end, from)
    const dialogueId = taken.has(id) ? crypto.randomUUID() : id
    tr.addMark(from, to, type.create({ dialogueId, speakerConceptId }))
    taken.add(id)
    end = to
  }
  clear(end, start + block.content.size)
}

/** The last cut on the page. A passage that is moved by cut and paste keeps its id, also in another editor. */
let cut: { readonly ids: Set<string>; readonly source: EditorView | null } | null = null

const idsBetween = (doc: Node, from = 0, to = doc.content.size) =>
  new Set<string>(speakerMarksBetween(doc, from, to).map(({ attrs }) => attrs.dialogueId))

/**
 * The ids that were cut and are still gone. Others were cut in part or restored by undo: pasting those makes a copy.
 */
function movedIds(): Set<string> {
  if (!cut?.source || cut.ids.size === 0) return cut?.ids ?? new Set()
  const remaining = idsBetween(cut.source.state.doc)
  return new Set([...cut.ids].filter(id => !remaining.has(id)))
}

const clipboardPlugin = () =>
  new Plugin({
    view: view => ({
      destroy() {
        if (cut?.source === view) cut = { ids: movedIds(), source: null }
      },
    }),
    props: {
      handleDOMEvents: {
        cut(view) {
          const { doc, selection } = view.state
          cut = { ids: idsBetween(doc, selection.from, selection.to), source: view }
        },
        copy() {
          cut = null
        },
      },
    },
  })

/** What was cut keeps its ids the first time it is pasted; later pastes are copies. */
export function renewPastedSpeech(content: Fragment): Fragment {
  const kept = movedIds()
  cut = null
  return renewDialogueIds(content, kept)
}

/** Gives copied speech new ids. Several pieces with one id get one new id. */
export function renewDialogueIds(content: Fragment, kept: ReadonlySet<string> = new Set()) {
  const newIds = new Map<string, string>()
  const renewMark = (mark: Mark) => {
    const id = mark.attrs.dialogueId
    if (!isSpeakerMark(mark) || kept.has(id)) return mark
    if (!newIds.has(id)) newIds.set(id, crypto.randomUUID())
    return mark.type.create({ ...mark.attrs, dialogueId: newIds.get(id) })
  }
  const renew = ({ content }: Fragment): Fragment =>
    Fragment.fromArray(
      content.map(node =>
        node.isLeaf ? node.mark(node.marks.map(renewMark)) : node.copy(renew(node.content)),
      ),
    )
  return renew(content)
}
