import { wordsBetween } from '@pages/editor/extensions/blocks/block-text'
import { markProgramEdit } from '@pages/editor/extensions/program-edit'
import { isMarkOfAnchor } from '@shared/planning/anchor-marks'
import type { NoteEditorAnchor } from '@shared/planning/note-record'
import type { Editor } from '@tiptap/core'
import type { Transaction } from '@tiptap/pm/state'

export const ANCHOR_MARK = 'span[data-note-id]'

type Passage = { readonly blockId: string; readonly selectedText: string }

/** Marks come and go with their anchors. As undo steps they would leave anchors without a passage. */
const dispatchOutsideHistory = ({ view }: Editor, transaction: Transaction) =>
  view.dispatch(markProgramEdit(transaction).setMeta('addToHistory', false))

/** Creates an anchor for the selected words and marks them, wherever typing has moved them meanwhile. */
export async function anchorSelection(
  editor: Editor,
  createAnchor: (passage: Passage) => Promise<NoteEditorAnchor>,
): Promise<NoteEditorAnchor> {
  const { doc, selection } = editor.state
  let { from, to } = selection
  const blockId: string = doc.child(selection.$from.index(0)).attrs.blockId ?? ''
  const follow = ({ transaction: { mapping } }: { transaction: Transaction }) => {
    from = mapping.map(from, 1)
    to = Math.max(from, mapping.map(to, -1))
  }
  editor.on('transaction', follow)
  const anchor = await createAnchor({
    blockId,
    selectedText: wordsBetween(doc, from, to),
  }).finally(() => editor.off('transaction', follow))
  if (editor.isDestroyed) return anchor
  const mark = editor.schema.mark('noteAnchor', {
    noteId: anchor.note_id,
    anchorId: anchor.id,
    blockId,
  })
  dispatchOutsideHistory(editor, editor.state.tr.addMark(from, to, mark))
  editor.commands.setTextSelection(to)
  return anchor
}

export function removeAnchorMarks(
  editor: Editor,
  anchor: Pick<NoteEditorAnchor, 'id' | 'note_id'>,
): void {
  if (editor.isDestroyed || !editor.isEditable) return
  const { doc, tr } = editor.state
  doc.descendants((node, position) => {
    for (const mark of node.marks) {
      if (mark.type.name === 'noteAnchor' && isMarkOfAnchor(mark.attrs, anchor)) {
        tr.removeMark(position, position + node.nodeSize, mark)
      }
    }
  })
  if (tr.docChanged) dispatchOutsideHistory(editor, tr)
}

/** Matches the elements of an anchor's marks, by the rule of `isMarkOfAnchor`. */
export const selectorOf = ({ id, note_id }: NoteEditorAnchor) =>
  `[data-note-anchor-id="${id}"], [data-note-id="${note_id}"]:not([data-note-anchor-id])`

/** The innermost marked passage around an event's target whose anchor still exists. */
export function findAnchorAt(target: EventTarget | null, anchors: readonly NoteEditorAnchor[]) {
  if (!(target instanceof Element) || !target.closest(ANCHOR_MARK) || anchors.length === 0) {
    return undefined
  }
  const element = target.closest(anchors.map(selectorOf).join(', '))
  const anchor = element && anchors.findLast(each => element.matches(selectorOf(each)))
  return element && anchor ? { element, anchor } : undefined
}

/** The passage in which the caret stands, or which it touches. */
export function findAnchorAtCaret(
  { state: { selection }, view }: Editor,
  anchors: readonly NoteEditorAnchor[],
) {
  const beside = (side: number) => {
    const { node } = view.domAtPos(selection.from, side)
    return findAnchorAt(node instanceof Element ? node : node.parentElement, anchors)
  }
  return beside(1) ?? beside(-1)
}
