/*
 * Writes, reads and keeps in place the `dropCapLines` attribute of paragraphs. The commands set it
 * on the paragraph where the selection starts. A plugin then corrects what ProseMirror does by
 * itself when it copies attributes: after a split through `appendTransaction`, and on copying
 * through `transformCopied`.
 */
import { type DropCapLines, normalizeDropCapLines } from '@shared/typography/drop-cap'
import { type Command, type Editor, Extension } from '@tiptap/core'
import { isHistoryTransaction } from '@tiptap/pm/history'
import { Slice } from '@tiptap/pm/model'
import { type EditorState, Plugin, Selection, type Transaction } from '@tiptap/pm/state'
import { ReplaceStep, type Step } from '@tiptap/pm/transform'
import type { EditorView } from '@tiptap/pm/view'

const USUAL_LINES = 3

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    dropCap: {
      toggleDropCap: () => ReturnType
      setDropCapLines: (lines: DropCapLines) => ReturnType
    }
  }
}

export const DropCapCommands = Extension.create({
  name: 'dropCap',

  addCommands() {
    return {
      // A readable value counts as on and is cleared to null; anything else becomes three lines.
      toggleDropCap: () => props => setLines(getDropCapLines(props) ? null : USUAL_LINES)(props),
      setDropCapLines: setLines,
    }
  },

  addProseMirrorPlugins: () => [
    new Plugin({
      appendTransaction: keepOnFirstLetter,
      props: { transformCopied: copyWithFirstLetter },
    }),
  ],
})

export const canHaveDropCap = ({ state }: Pick<Editor, 'state'>): boolean =>
  state.selection.$from.parent.type.name === 'paragraph'

export const getDropCapLines = ({ state }: Pick<Editor, 'state'>): DropCapLines | null =>
  normalizeDropCapLines(state.selection.$from.parent.attrs.dropCapLines)

const setLines =
  (lines: DropCapLines | null): Command =>
  ({ tr, state, dispatch }) => {
    if (!canHaveDropCap({ state })) return false
    // `before()` gives the position in front of the paragraph, which is where a node attribute is
    // addressed.
    if (dispatch) tr.setNodeAttribute(tr.selection.$from.before(), 'dropCapLines', lines)
    return true
  }

/** A split copies the attributes to both halves; only the one with the first letter keeps the drop cap. */
function keepOnFirstLetter(
  transactions: readonly Transaction[],
  before: EditorState,
  state: EditorState,
): Transaction | null {
  if (!getDropCapLines({ state: before }) || !getDropCapLines({ state })) return null
  // Undo and redo bring back the right attributes themselves, so correcting them again would spoil
  // the restored text.
  if (!transactions.some(each => !isHistoryTransaction(each) && each.steps.some(isSplit))) {
    return null
  }
  const second = state.selection.$from
  const first = Selection.findFrom(state.doc.resolve(second.before()), -1, true)?.$from
  if (!first?.parent.attrs.dropCapLines) return null
  // After a split the caret is in the second half. 'one' broken at its start gives '' and 'one',
  // so the empty first half loses the drop cap; broken at its end it gives 'one' and '', so the
  // second does.
  const isPushedDown = first.parent.content.size === 0 && second.parent.content.size > 0
  // A new step clears stored marks; without restoring them, italics would stop at the paragraph
  // break.
  return state.tr
    .setNodeAttribute((isPushedDown ? first : second).before(), 'dropCapLines', null)
    .setStoredMarks(state.storedMarks)
}

/** A split inserts only the end of one block and the start of the next, no content. */
const isSplit = (step: Step) =>
  step instanceof ReplaceStep &&
  step.slice.openStart > 0 &&
  step.slice.size === step.slice.openStart * 2

/** What is copied or moved from within a paragraph on leaves the drop cap behind. */
function copyWithFirstLetter(slice: Slice, { state }: EditorView): Slice {
  const { content, openStart, openEnd } = slice
  const first = content.firstChild
  // An open start alone is not enough: a selection from the first letter on is open too, but has
  // `parentOffset` 0 and keeps the drop cap.
  const isCut = openStart > 0 && state.selection.$from.parentOffset > 0
  if (!isCut || !first?.attrs.dropCapLines) return slice
  const rest = first.type.create({ ...first.attrs, dropCapLines: null }, first.content)
  return new Slice(content.replaceChild(0, rest), openStart, openEnd)
}
