import type { Editor, EditorEvents } from '@tiptap/core'
import { followWindow, pageRange, rangeNearWindow } from '../near-window'
import { proseBlocks } from '../textblock-offsets'
import { misspelledWordsOf, type PlacedWord, wordsOf } from './misspelled-words'
import { learnVerdicts, onVerdictsDropped } from './word-verdicts'

const REST_MS = 300
const AFTER_SCROLL_MS = 80
/** Only a text in another language has more misspelled words on one screen. */
const MAX_UNDERLINES = 100
const HIGHLIGHT = 'misspelled'

/**
 * Underlines misspelled words with the CSS Custom Highlight API, which doesn't change the DOM. Returns a function
 * that stops this. At each key the browser repaints the paragraphs of all highlights, so only those near the viewport
 * exist, and while the writer types only those in it.
 */
export function underlineMisspellings(editor: Editor, onFailure: () => void): () => void {
  const { view } = editor
  const highlight = CSS.highlights.get(HIGHLIGHT) ?? new Highlight()
  CSS.highlights.set(HIGHLIGHT, highlight)
  let drawn: Range[] = []
  let timer: ReturnType<typeof setTimeout> | undefined
  let round = 0
  /** The caret after the last edit: the word that ends there may be unfinished. */
  let typingAt: number | null = null
  /**
   * Some words beyond the viewport are underlined already, for scrolling. While the writer types, that is not needed.
   */
  let windowsAround = 0.5

  const draw = (ranges: Range[]) => {
    if (ranges.length === drawn.length && ranges.every((each, at) => isSame(each, drawn[at]!)))
      return
    for (const range of drawn) highlight.delete(range)
    for (const range of ranges) highlight.add(range)
    drawn = ranges
  }
  const check = async (thisRound: number) => {
    if (view.isDestroyed) return
    const { from, to } = rangeNearWindow(view, windowsAround)
    const blocks = proseBlocks(view.state.doc, from, to)
    await learnVerdicts(blocks.flatMap(({ block }) => wordsOf(block).map(({ word }) => word)))
    if (thisRound !== round || view.isDestroyed) return
    const words = blocks.flatMap(misspelledWordsOf).filter(({ to }) => to !== typingAt)
    draw(nearestTo(view.state.selection.head, words).map(word => pageRange(view, word)))
  }
  const checkAfter = (delayMs: number) => {
    const thisRound = ++round
    clearTimeout(timer)
    timer = setTimeout(() => check(thisRound).catch(onFailure), delayMs)
  }
  // on any transaction: decorations of other plugins replace the text nodes that the ranges point to
  const onTransaction = ({ transaction }: EditorEvents['transaction']) => {
    const { head } = editor.state.selection
    if (transaction.docChanged) typingAt = editor.isFocused ? head : null
    else if (head !== typingAt) typingAt = null
    if (transaction.docChanged) windowsAround = 0
    checkAfter(transaction.docChanged ? REST_MS : AFTER_SCROLL_MS)
  }
  const onMove = () => {
    windowsAround = 0.5
    checkAfter(AFTER_SCROLL_MS)
  }

  editor.on('transaction', onTransaction)
  const stopFollowing = [followWindow(view, onMove), onVerdictsDropped(() => checkAfter(0))]
  checkAfter(0)
  return () => {
    round++
    clearTimeout(timer)
    editor.off('transaction', onTransaction)
    for (const stop of stopFollowing) stop()
    draw([])
  }
}

/** Limits the words to `MAX_UNDERLINES`: those around the caret if it is among them, else around their middle. */
function nearestTo(caret: number, words: readonly PlacedWord[]) {
  const next = words.findIndex(({ to }) => to >= caret)
  const middle = next > 0 ? next : words.length >> 1
  const start = Math.max(0, Math.min(middle - MAX_UNDERLINES / 2, words.length - MAX_UNDERLINES))
  return words.slice(start, start + MAX_UNDERLINES)
}

const isSame = (a: Range, b: Range) =>
  a.startContainer === b.startContainer &&
  a.startOffset === b.startOffset &&
  a.endContainer === b.endContainer &&
  a.endOffset === b.endOffset
