import type { Editor, EditorEvents } from '@tiptap/core'
import type { EditorView } from '@tiptap/pm/view'
import { proseBlocks } from '../textblock-offsets'
import { misspelledWordsOf, type PlacedWord, wordsOf } from './misspelled-words'
import { learnVerdicts, onVerdictsDropped } from './word-verdicts'

const REST_MS = 300
const AFTER_SCROLL_MS = 80
/** Each costs every key a little. Only a text in another language has this many on one screen. */
const MAX_UNDERLINES = 100
const HIGHLIGHT = 'misspelled'

/**
 * Underlines misspelled words, and answers how to stop. The underlines are highlights of the browser, which
 * leave the text's elements alone. It goes over all of them at each key, so only those near the window exist.
 */
export function underlineMisspellings(editor: Editor, onFailure: () => void): () => void {
  const { view } = editor
  const highlight = CSS.highlights.get(HIGHLIGHT) ?? new Highlight()
  CSS.highlights.set(HIGHLIGHT, highlight)
  let drawn: Range[] = []
  let timer: ReturnType<typeof setTimeout> | undefined
  let round = 0
  /** Where the last edit left the caret: the word that ends there may be half typed. */
  let typingAt: number | null = null

  const draw = (ranges: Range[]) => {
    if (ranges.length === drawn.length && ranges.every((each, at) => isSame(each, drawn[at]!)))
      return
    for (const range of drawn) highlight.delete(range)
    for (const range of ranges) highlight.add(range)
    drawn = ranges
  }
  const check = async (thisRound: number) => {
    if (view.isDestroyed) return
    const blocks = blocksNearWindow(view)
    await learnVerdicts(blocks.flatMap(({ block }) => wordsOf(block).map(({ word }) => word)))
    if (thisRound !== round || view.isDestroyed) return
    const words = blocks.flatMap(misspelledWordsOf).filter(({ to }) => to !== typingAt)
    draw(nearestTo(view.state.selection.head, words).map(word => rangeOfWord(view, word)))
  }
  const checkAfter = (delayMs: number) => {
    const thisRound = ++round
    clearTimeout(timer)
    timer = setTimeout(() => check(thisRound).catch(onFailure), delayMs)
  }
  // any transaction: marks of other plugins replace the text nodes that our ranges lie in
  const onTransaction = ({ transaction }: EditorEvents['transaction']) => {
    const { head } = editor.state.selection
    if (transaction.docChanged) typingAt = editor.isFocused ? head : null
    else if (head !== typingAt) typingAt = null
    checkAfter(transaction.docChanged ? REST_MS : AFTER_SCROLL_MS)
  }
  const onScroll = ({ target }: Event) => {
    if (!(target instanceof Node) || target.contains(view.dom)) checkAfter(AFTER_SCROLL_MS)
  }

  editor.on('transaction', onTransaction)
  addEventListener('scroll', onScroll, { capture: true, passive: true })
  addEventListener('resize', onScroll)
  const stopFollowing = onVerdictsDropped(() => checkAfter(0))
  checkAfter(0)
  return () => {
    round++
    clearTimeout(timer)
    editor.off('transaction', onTransaction)
    removeEventListener('scroll', onScroll, { capture: true })
    removeEventListener('resize', onScroll)
    stopFollowing()
    draw([])
  }
}

/** As many words as may be underlined: around the caret when it is among them, else from their middle. */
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

function rangeOfWord(view: EditorView, { from, to }: PlacedWord): Range {
  const [start, end] = [view.domAtPos(from, 1), view.domAtPos(to, -1)]
  const range = new Range()
  range.setStart(start.node, start.offset)
  range.setEnd(end.node, end.offset)
  return range
}

/** The blocks in the window, and half a window above and below it. */
function blocksNearWindow(view: EditorView) {
  const { doc } = view.state
  const starts: number[] = []
  doc.forEach((_, start) => void starts.push(start))
  const firstWhere = (isPast: (box: DOMRect) => boolean) => {
    let [low, high] = [0, starts.length]
    while (low < high) {
      const middle = (low + high) >> 1
      const element = view.nodeDOM(starts[middle]!)
      if (element instanceof Element && isPast(element.getBoundingClientRect())) high = middle
      else low = middle + 1
    }
    return starts[low] ?? doc.content.size
  }
  const from = firstWhere(({ bottom }) => bottom > -innerHeight / 2)
  const to = firstWhere(({ top }) => top > innerHeight * 1.5)
  return proseBlocks(doc, from, Math.max(from, to))
}
