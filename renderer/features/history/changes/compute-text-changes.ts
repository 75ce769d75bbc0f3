/*
 * Turns two versions of a document into a list of marks and counts of the words added and removed.
 * Both versions are cut into blocks and matched. Matched pairs are compared inside, and the blocks
 * between two matches count as removed or added. One collector gathers the marks, and its methods
 * must be called in document order, with `finish` last.
 */
import { matchBlocks } from '@shared/branch-merge/match-blocks'
import { countWords } from '@shared/content/word-count'
import type { Node } from '@tiptap/pm/model'
import { type BlockEntry, listBlocks, wordsOf } from './block-entries'
import { createDiffBudget, type DiffBudget } from './changed-spans'
import { inlineChanges } from './inline-changes'
import type { TextChange, TextChangeSummary } from './text-change'

/** How `newer` differs from `older`. Pass one budget to all comparisons that make up one view. */
export function computeTextChanges(
  older: Node,
  newer: Node,
  budget = createDiffBudget(),
): TextChangeSummary {
  const olderBlocks = listBlocks(older)
  const newerBlocks = listBlocks(newer)
  const marks = new ChangeCollector(budget)
  let [olderAt, newerAt] = [0, 0]
  const replaceUpTo = (olderEnd: number, newerEnd: number) =>
    marks.replace(olderBlocks.slice(olderAt, olderEnd), newerBlocks.slice(newerAt, newerEnd))
  // `place` is the index of the matching newer block, below 0 for none. The slices rely on places
  // that rise. With older A, B, C, newer A, X, C and places 0, -1, 2, B is skipped at first, then
  // replaced by X when C is reached.
  for (const [at, place] of matchBlocks(olderBlocks, newerBlocks).entries()) {
    if (place < 0) continue
    replaceUpTo(at, place)
    marks.compare(olderBlocks[at]!, newerBlocks[place]!)
    ;[olderAt, newerAt] = [at + 1, place + 1]
  }
  // Blocks behind the last match are met by no turn of the loop.
  replaceUpTo(olderBlocks.length, newerBlocks.length)
  return marks.finish(newer.content.size)
}

/** Gathers marks in document order. Removed blocks wait for the next newer block, before which they show. */
class ChangeCollector {
  readonly #changes: TextChange[] = []
  readonly #addedTexts: string[] = []
  readonly #removedTexts: string[] = []
  #removedBlocks: BlockEntry[] = []

  constructor(private readonly budget: DiffBudget) {}

  replace(removed: readonly BlockEntry[], added: readonly BlockEntry[]) {
    this.#removedBlocks = this.#removedBlocks.concat(removed)
    for (const block of added) this.#insert(block)
  }

  compare(older: BlockEntry, newer: BlockEntry) {
    this.#flush(newer.pos)
    // Blocks that do not hold text directly have no inline offsets to mark, so a difference in
    // their text marks the whole block.
    if (!older.node.isTextblock || !newer.node.isTextblock) {
      if (older.text !== newer.text) this.#swap(older, newer)
      return
    }
    if (older.node.content.eq(newer.node.content)) return
    // Marks count from the document's start, `wordsOf` from the block's content, which begins one
    // position behind the block's opening.
    const start = newer.pos + 1
    for (const change of inlineChanges(older, newer, this.budget)) {
      this.#changes.push(change)
      if (change.kind === 'delete') this.#removedTexts.push(change.text)
      else if (change.kind === 'insert') {
        this.#addedTexts.push(wordsOf(newer, change.from - start, change.to - start))
      }
    }
  }

  finish(end: number): TextChangeSummary {
    this.#flush(end)
    return {
      changes: this.#changes,
      addedWords: countWords(this.#addedTexts.join('\n')),
      removedWords: countWords(this.#removedTexts.join('\n')),
    }
  }

  #swap(older: BlockEntry, newer: BlockEntry) {
    this.#removedBlocks.push(older)
    this.#insert(newer)
  }

  #insert(block: BlockEntry) {
    const { node, pos } = block
    const text = wordsOf(block)
    // Comes before the return for blank text blocks: an empty paragraph gets no mark, but removed
    // blocks waiting for it still take its place.
    this.#flush(pos)
    if (node.isTextblock && text.trim() === '') return
    this.#changes.push({ kind: 'insertBlock', from: pos, to: pos + node.nodeSize })
    this.#addedTexts.push(text)
  }

  #flush(at: number) {
    const lines = this.#removedBlocks.map(block => wordsOf(block)).filter(line => line.trim())
    // Emptied even if all lines were blank, or the next flush would take the same blocks again.
    this.#removedBlocks = []
    if (lines.length === 0) return
    const text = lines.join('\n')
    this.#changes.push({ kind: 'delete', at, text, block: true })
    this.#removedTexts.push(text)
  }
}
