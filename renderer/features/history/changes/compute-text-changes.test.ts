/*
 * Tests the marks and word counts that come from comparing two texts, and the merge preview built
 * on such marks. Short helpers build documents from strings, and `describeMarks` turns marks into
 * readable lines, so that each case can state its outcome as plain text. Further cases cover a
 * spent diff budget and the replacing of blocks in a document.
 */
import { compareBranchDocuments } from '@shared/branch-merge/compare-branch-documents'
import type { RichContentNode } from '@shared/content/rich-content'
import { parseRichContent, richContentSchema } from '@shared/content/schema/rich-content-schema'
import { doc, node, paragraph, text, withAttrs } from '@shared/content/testing/documents'
import type { Node } from '@tiptap/pm/model'
import { Transform } from '@tiptap/pm/transform'
import { describe, expect, test } from 'vitest'
import { createDiffBudget } from './changed-spans'
import { computeTextChanges } from './compute-text-changes'
import { annotateMergeHunks, buildMergePreview } from './merge-preview'
import { replaceChangedBlocks } from './replace-changed-blocks'
import type { TextChange } from './text-change'

/**
 * A plain string stands for a paragraph.
 */
type Blocks = readonly (string | RichContentNode)[]

const parse = (blocks: Blocks) =>
  parseRichContent(
    doc(...blocks.map(block => (typeof block === 'string' ? paragraph(block) : block))),
  )
const withId = (blockId: string, words: string) => withAttrs({ blockId }, paragraph(words))
/**
 * The label, such as "Anna 1", is what a removed mention reads as. `alias` comes last and can
 * override it.
 */
const mention = (entityId: number, alias = {}) =>
  withAttrs(
    { entityType: 'concept', entityId, labelSnapshot: `Anna ${entityId}`, ...alias },
    node('entityMention'),
  )
const list = (...items: string[]) =>
  node('bulletList', ...items.map(item => node('listItem', paragraph(item))))
const image = (src: string) => withAttrs({ src }, node('image'))

/** Each mark with the text that it covers; a deletion with the text that follows it. */
const describeMarks = (document: Node, changes: readonly TextChange[]) =>
  changes.map(change => {
    // Mentions, pictures and dividers have no text of their own and show as "@".
    if (change.kind !== 'delete')
      return `${change.kind} ${document.textBetween(change.from, change.to, '', '@')}`
    // Reads eight positions to get four characters, since the borders of blocks take up positions
    // but give no text. Before "Gulls cried." the first one is the paragraph's opening, and "Gull"
    // remains. The minimum keeps the range inside the document.
    const following = document
      .textBetween(change.at, Math.min(change.at + 8, document.content.size))
      .slice(0, 4)
    return `${change.block ? 'deleteBlock' : 'delete'} ${change.text}|${following}`
  })

// Each row has a name, the older blocks, the newer blocks, the expected marks, and the words added
// and removed. Blanks, dividers and pictures count as no words, while a mention counts the words
// of its label: taking out "Anna 1" and adding "it" gives [1, 2].
test.each<[string, Blocks, Blocks, string[], [added: number, removed: number]]>([
  ['nothing', ['Ebb.'], ['Ebb.'], [], [0, 0]],
  [
    'a word',
    ['The tide fell.'],
    ['The tide felled.'],
    ['delete fell|fell', 'insert felled'],
    [1, 1],
  ],
  [
    'a phrase',
    ['A cold grey sea.'],
    ['A warm blue sea.'],
    ['delete cold grey|warm', 'insert warm blue'],
    [2, 2],
  ],
  ['a run of spaces', ['Ebb   tide'], ['Ebb tide'], ['delete   |tide'], [0, 0]],
  [
    'one letter of a script without blanks',
    ['潮が引く'],
    ['波が引く'],
    ['delete 潮|波が引く', 'insert 波'],
    [1, 1],
  ],
  ['a Thai word', ['แม่ไปตลาด'], ['แม่ไปบ้าน'], ['delete ตลาด|บ้าน', 'insert บ้าน'], [1, 1]],
  [
    'a bold word behind a changed one',
    ['The tide'],
    [paragraph('Then ', text('tide', { type: 'bold' }))],
    ['delete The|Then', 'insert Then', 'format tide'],
    [1, 1],
  ],
  ['an empty paragraph', ['Ebb.'], ['Ebb.', ''], [], [0, 0]],
  ['a divider', ['Ebb.', ''], ['Ebb.', node('horizontalRule')], ['insertBlock @'], [0, 0]],
  ['another picture', [image('a.png')], [image('b.png')], ['insertBlock @'], [0, 0]],
  [
    'the last paragraphs',
    ['Ebb.', 'Flood.', '', 'Neap.'],
    ['Ebb.'],
    ['deleteBlock Flood.\nNeap.|'],
    [0, 2],
  ],
  [
    'a removed mention',
    [paragraph(mention(1), ' saw')],
    [' saw it'],
    ['delete Anna 1| saw', 'insert  it'],
    [1, 2],
  ],
  [
    'a removed paragraph with a mention',
    ['Ebb.', paragraph('Then ', mention(1), ' came.')],
    ['Ebb.'],
    ['deleteBlock Then Anna 1 came.|'],
    [0, 4],
  ],
  ['a new mention', ['Saw '], [paragraph('Saw ', mention(1))], ['insert @'], [2, 0]],
  [
    'another mention',
    [paragraph(mention(1))],
    [paragraph(mention(2))],
    ['delete Anna 1|', 'insert @'],
    [2, 2],
  ],
  [
    'another name of the same person',
    [paragraph(mention(1))],
    [paragraph(mention(1, { aliasId: 1, displayMode: 'alias', labelSnapshot: 'the Captain' }))],
    ['delete Anna 1|', 'insert @'],
    [2, 2],
  ],
  ['a linked name', ['Anna 1 came.'], [paragraph(mention(1), ' came.')], ['format @ '], [0, 0]],
  [
    'a linked name, and words behind it',
    ['So said Anna 1'],
    [paragraph('So said ', mention(1), ' again.')],
    ['format @', 'insert  again.'],
    [1, 0],
  ],
  ['a paragraph turned heading', ['Ebb.'], [node('heading', 'Ebb.')], [], [0, 0]],
  ['one item of a list', [list('Rope', 'Tar')], [list('Rope', 'Tar pot')], ['insert  pot'], [1, 0]],
  [
    'a block that keeps its id',
    [withId('a', 'Ebb.')],
    [withId('n', 'New.'), withId('a', 'Ebb tide.')],
    ['insertBlock New.', 'insert  tide'],
    [2, 0],
  ],
  [
    'a block with another id',
    [withId('a', 'Ebb.')],
    [withId('b', 'Ebb tide.')],
    ['deleteBlock Ebb.|Ebb ', 'insertBlock Ebb tide.'],
    [2, 1],
  ],
  [
    'lines begun above a paragraph, where another one was removed',
    [withId('a', 'Fog.'), withId('b', 'Rain fell.')],
    [withId('c', 'Gulls cried.'), withId('d', 'Rain fell hard.'), withId('b', 'Rain fell.')],
    ['deleteBlock Fog.|Gull', 'insertBlock Gulls cried.', 'insertBlock Rain fell hard.'],
    [5, 1],
  ],
  [
    'a line taken back above a paragraph, as where an older text is compared',
    [withId('a', 'Gulls cried.'), withId('b', 'Rain fell.')],
    [withId('b', 'Rain fell.')],
    ['deleteBlock Gulls cried.|Rain'],
    [0, 2],
  ],
  [
    'blocks that only got their ids',
    ['Ebb.', 'Neap.'],
    [withId('a', 'Ebb.'), withId('b', 'Neap.')],
    [],
    [0, 0],
  ],
])('marks %s', (_, older, newer, marks, words) => {
  // Kept in a variable because the marks hold positions in the newer document, and the same one
  // must be used to read them.
  const document = parse(newer)
  const { changes, addedWords, removedWords } = computeTextChanges(parse(older), document)
  expect(describeMarks(document, changes)).toEqual(marks)
  expect([addedWords, removedWords]).toEqual(words)
})

// The budget starts at 1,000,000 steps and each diff takes the square of its edits from it. At
// first a diff may try 600 edits; with nothing left, it may try only 8. That is too few to turn
// sixty words around, so all between the common start and end becomes one span.
test('a chapter in which every paragraph is rewritten falls back to one replacement a paragraph', () => {
  const words = Array.from({ length: 60 }, (_, at) => `w${at}`)
  // Both chapters use the same ids, so each paragraph is compared with its own older form.
  const chapter = (order: readonly string[]) =>
    parse(
      Array.from({ length: 500 }, (_, at) => withId(`b${at}`, `Then ${order.join(', ')} ended.`)),
    )
  const newer = chapter(words.toReversed())
  // Passed in from here, so that what is left of it can be read afterwards.
  const budget = createDiffBudget()
  const marks = describeMarks(newer, computeTextChanges(chapter(words), newer, budget).changes)
  // Can fall below zero, because the few edits that are still allowed are charged as well.
  expect(budget.steps).toBeLessThanOrEqual(0)
  // The first paragraph meets a full budget and is still marked word by word.
  expect(marks[1]).toBe('insert w59')
  // In the last one, "Then" and "ended." stay unmarked as the common ends, with one deletion and
  // one insertion between them.
  expect(marks.slice(-2)).toEqual([
    `delete ${words.join(', ')}|w59,`,
    `insert ${words.toReversed().join(', ')}`,
  ])
})

describe('the preview of a merge', () => {
  // The middle block is the same in every version and keeps the changes to the first and last
  // apart, as two hunks.
  const version = (first: string, last: string) =>
    doc(withId('a', first), withId('b', 'Same.'), withId('c', last))
  // The common text comes first, then the source, which changes block "a", then the target, which
  // changes block "c".
  const hunks = compareBranchDocuments(
    version('Ebb.', 'Neap.'),
    version('Ebb tide.', 'Neap.'),
    version('Ebb.', 'Spring.'),
  )
  const annotated = annotateMergeHunks(richContentSchema, hunks)

  test('marks each taken side against the other, where it stands', () => {
    // Only the first hunk has a choice. The second has none, and the preview shows the target's
    // "Spring." for it.
    const { document, changes, positions } = buildMergePreview(
      richContentSchema,
      annotated,
      new Map([[0, 'source']]),
    )
    // The blank before "tide" is part of the insertion, hence the two blanks. The full stop after
    // "Neap" is common to both sides and stays unmarked.
    expect(describeMarks(document, changes)).toEqual([
      'insert  tide',
      'delete Neap|Spri',
      'insert Spring',
    ])
    // Each position lies right before a block, so `nodeAt` finds the whole paragraph.
    expect([...positions.values()].map(at => document.nodeAt(at)?.textContent)).toEqual([
      'Ebb tide.',
      'Spring.',
    ])
  })

  // In the table above, a paragraph with another id is marked as one block removed and one added.
  // Here the common text has no id, and the two new ids must not hide that the paragraphs belong
  // together.
  test('marks a new word alone where each side gave the paragraph its own id', () => {
    const unnamed = doc(paragraph('Ebb.'))
    const [source, target] = [doc(withId('s', 'Ebb tide.')), doc(withId('t', 'Ebb.'))]
    const [hunk] = annotateMergeHunks(
      richContentSchema,
      compareBranchDocuments(unnamed, source, target),
    )
    // The array must have this one entry and no more, so a deletion beside it would fail.
    expect(hunk?.changes.source).toMatchObject([{ kind: 'insert' }])
  })

  // Repeated blocks are the hard cases. Of "A", "B", "A" only one "A" is left, which equals both
  // the first and the last, and it must be the first that stays.
  test.each([
    [
      ['A', 'B', 'C'],
      ['A', 'X', 'Y', 'C'],
    ],
    [
      ['A', 'A'],
      ['A', 'A', 'A'],
    ],
    [['A', 'B', 'A'], ['A']],
    [['A'], ['A']],
  ])('turns %j into %j and keeps the first block', (before, after) => {
    const shown = parse(before)
    const { doc: replaced } = replaceChangedBlocks(new Transform(shown), parse(after))
    // Compares by content, so equal blocks made anew would pass here.
    expect(replaced.eq(parse(after))).toBe(true)
    // Compares by identity: the first block must be the very same node, not an equal one put in
    // its place.
    expect(replaced.firstChild).toBe(shown.firstChild)
  })
})
