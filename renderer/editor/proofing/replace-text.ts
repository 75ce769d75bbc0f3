import type { Editor } from '@tiptap/core'
import { TextSelection } from '@tiptap/pm/state'
import { marksOfWords } from '../extensions/blocks/marks-of-words'
import { dispatchAsUndoStep } from '../extensions/undo-step'

/**
 * Replaces `source`, which stands at `from`, as one step of undo. Only the letters that differ change,
 * so that the word keeps its formatting and whatever is pinned to it.
 */
export function replaceText(editor: Editor, from: number, source: string, text: string): void {
  const [before, after] = [[...source], [...text]]
  let head = 0
  let tail = 0
  const shorter = Math.min(before.length, after.length)
  while (head < shorter && before[head] === after[head]) head++
  while (tail < shorter - head && before.at(-1 - tail) === after.at(-1 - tail)) tail++
  const start = from + before.slice(0, head).join('').length
  const end = start + before.slice(head, before.length - tail).join('').length
  const middle = after.slice(head, after.length - tail).join('')

  const { view, schema } = editor
  const { tr, doc } = view.state
  const place = doc.resolve(start)
  const joinsWhatFollows = head === 0 && source !== ''
  const marks =
    end > start
      ? marksOfWords(doc.slice(start, end).content)
      : (joinsWhatFollows && place.nodeAfter?.marks) || place.marks()
  if (middle) tr.replaceWith(start, end, schema.text(middle, marks))
  else tr.delete(start, end)
  tr.setSelection(TextSelection.create(tr.doc, from + text.length))
  dispatchAsUndoStep(view, tr.scrollIntoView())
  view.focus()
}
