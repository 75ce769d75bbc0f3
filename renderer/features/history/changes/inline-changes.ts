/*
 * Compares the content of two matched text blocks and lists what was deleted, inserted or only
 * formatted differently. Changed words come first from a token diff. The stretches between them
 * read the same in both blocks, so there each offset is checked for other formatting. All this
 * relies on the block's text having one character for each position of its content.
 */
import { unspacedWords } from '@shared/prose/words-and-sentences'
import { Mark, type Node } from '@tiptap/pm/model'
import { type BlockEntry, wordsOf } from './block-entries'
import { type ChangedSpan, changedSpans, type DiffBudget, type Range } from './changed-spans'
import type { TextChange } from './text-change'

/** Words, and every other character by itself. */
const TOKEN = /[\p{L}\p{N}\p{M}]+(?:['’]\p{L}+)*|./gsu

/** The marks inside a text block that both documents have. */
export function inlineChanges(
  older: BlockEntry,
  newer: BlockEntry,
  budget: DiffBudget,
): TextChange[] {
  const start = newer.pos + 1
  const formats = { older: nodeAtEachOffset(older.node), newer: nodeAtEachOffset(newer.node) }
  const changes: TextChange[] = []
  // Both stand just behind the last changed span. Since the text from there to the next span is
  // equal, newer offset `at` belongs to older offset `olderAt + at - newerAt`.
  let [olderAt, newerAt] = [0, 0]
  const markFormatsUpTo = (end: number) => {
    for (const { from, to } of runsWhere(newerAt, end, at =>
      isFormattedDifferently(formats.older[olderAt + at - newerAt]!, formats.newer[at]!),
    )) {
      changes.push({ kind: 'format', from: start + from, to: start + to })
    }
  }
  for (const span of changedWords(older.text, newer.text, budget)) {
    const { from, to } = span.newer
    markFormatsUpTo(from)
    const text = wordsOf(older, span.older.from, span.older.to)
    // a name that was linked reads as before, also with new words behind it
    const ends = [to, from + (formats.newer[from]?.nodeSize ?? 0)]
    // Tries the whole span, then its first node. If plain "Tom" at 4 became a one-position mention
    // that reads "Tom" with " Smith" behind it, the span is 4 to 11 and `kept` is 5: 4 to 5 is a
    // format mark, 5 to 11 an insertion.
    const kept = ends.find(end => end <= to && text === wordsOf(newer, from, end)) ?? from
    if (kept > from) changes.push({ kind: 'format', from: start + from, to: start + kept })
    else if (text) changes.push({ kind: 'delete', at: start + from, text, block: false })
    if (to > kept) changes.push({ kind: 'insert', from: start + kept, to: start + to })
    // Moved only now, because `markFormatsUpTo` needed the end of the span before.
    olderAt = span.older.to
    newerAt = to
  }
  markFormatsUpTo(newer.text.length)
  return changes
}

/** The spans as offsets into the two texts. */
function changedWords(olderText: string, newerText: string, budget: DiffBudget): ChangedSpan[] {
  if (olderText === newerText) return []
  const [older, newer] = [tokenize(olderText), tokenize(newerText)]
  const spans: ChangedSpan[] = []
  for (const inTokens of changedSpans(older.tokens, newer.tokens, budget)) {
    const span = { older: older.offsetsOf(inTokens.older), newer: newer.offsetsOf(inTokens.newer) }
    const last = spans.at(-1)
    // `last` may itself be a joined span, so a longer phrase grows into one. "red fox" turned into
    // "big cat" gives 0 to 3 and 4 to 7, joined to 0 to 7.
    const joined = last && joinOverSpace(last, span, newerText)
    if (joined) spans[spans.length - 1] = joined
    else spans.push(span)
  }
  return spans
}

function tokenize(text: string) {
  const found = Array.from(text.matchAll(TOKEN)).flatMap(({ 0: token, index: start }) =>
    unspacedWords(token).map(({ segment, index }) => ({ segment, index: start + index })),
  )
  // The end of a span is the start of the token behind it; behind the last token there is none, so
  // the text's length serves. In "red fox", tokens 2 to 3 become offsets 4 to 7.
  const offsetOf = (index: number) => found[index]?.index ?? text.length
  return {
    tokens: found.map(({ segment }) => segment),
    offsetsOf: ({ from, to }: Range) => ({ from: offsetOf(from), to: offsetOf(to) }),
  }
}

/** A rewritten phrase shares its spaces with the old one; marked word by word, neither could be read. */
function joinOverSpace(first: ChangedSpan, second: ChangedSpan, newerText: string) {
  const isChanged = (side: keyof ChangedSpan) =>
    first[side].to > first[side].from || second[side].to > second[side].from
  const isSpaceBetween = newerText.slice(first.newer.to, second.newer.from).trim() === ''
  // Words that were only added, or only removed, stay separate marks: nothing old and new is mixed
  // there.
  if (!isSpaceBetween || !isChanged('older') || !isChanged('newer')) return null
  return {
    older: { from: first.older.from, to: second.older.to },
    newer: { from: first.newer.from, to: second.newer.to },
  }
}

function nodeAtEachOffset(block: Node): Node[] {
  const nodes = new Array<Node>(block.content.size)
  block.forEach((child, offset) => {
    nodes.fill(child, offset, offset + child.nodeSize)
  })
  return nodes
}

/**
 * Text nodes are compared by marks alone, since their whole text may differ even where the
 * character at this offset is the same. Other nodes must be equal in full.
 */
const isFormattedDifferently = (older: Node, newer: Node) =>
  older.isText && newer.isText ? !Mark.sameSet(older.marks, newer.marks) : !older.eq(newer)

function* runsWhere(from: number, to: number, holdsAt: (at: number) => boolean): Generator<Range> {
  // The step after a run skips an offset already found not to hold. If 1, 2 and 5 hold between 0
  // and 6, the runs are 1 to 3 and 5 to 6.
  for (let at = from; at < to; at += 1) {
    const start = at
    while (at < to && holdsAt(at)) at += 1
    if (at > start) yield { from: start, to: at }
  }
}
