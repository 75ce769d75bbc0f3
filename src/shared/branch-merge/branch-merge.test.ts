/*
 * Tests how two edited versions of a document, source and target, are merged over their common
 * base. Documents are written as short lines such as "a:Rain", and the helpers turn blocks and
 * hunks back into such lines, so that expectations read like the input. The first group looks at
 * the differences found. The later tests chain the steps: the comparison gives hunks, the choice
 * functions give a map from a difference's id to a side, and assembleBranchMerge builds the
 * document from both.
 */
import { describe, expect, it } from 'vitest'
import type { RichContentNode } from '../content/rich-content'
import { assembleBranchMerge } from './assemble-branch-merge'
import { chooseAgain, chooseSide } from './choose-side'
import {
  compareBranchDocuments,
  defaultMergeChoices,
  type MergeHunk,
  type MergeSide,
} from './compare-branch-documents'

/** "a:Rain" is a paragraph with the id a; without a colon it has none. */
function paragraph(line: string): RichContentNode {
  // Reversed, so that the text comes first with or without an id: "a:Rain" gives Rain and a,
  // "Rain" gives Rain alone. "b:" is a paragraph with the id b and no content. The text itself
  // can't hold a colon, since only the last two parts are read.
  const [text = '', blockId] = line.split(':').reverse()
  return {
    type: 'paragraph',
    ...(blockId && { attrs: { blockId } }),
    content: text ? [{ type: 'text', text }] : [],
  }
}

const doc = (...lines: string[]): RichContentNode => ({
  type: 'doc',
  content: lines.map(paragraph),
})

/**
 * Reads the first text node only. Empty parts are dropped along with their colon, so a paragraph
 * written as "b:" comes back as "b".
 */
const lineOf = (block: RichContentNode) =>
  [block.attrs?.blockId, block.content?.[0]?.text].filter(Boolean).join(':')
const linesOf = (blocks: readonly RichContentNode[] = []) => blocks.map(lineOf)

/**
 * A shared hunk becomes a plain list of lines, a difference an object whose key says who changed
 * it, with the source's lines before the target's. So { source: [['b:Two!'], ['b:Two']] } is an
 * edit by the source alone, and an empty list means that this side has nothing there. Ids and base
 * blocks of the hunks are left out and so aren't compared.
 */
const outline = (hunks: readonly MergeHunk[]) =>
  hunks.map(hunk =>
    hunk.kind === 'same'
      ? linesOf(hunk.blocks)
      : { [hunk.changedBy]: [linesOf(hunk.source), linesOf(hunk.target)] },
  )

// The same edit on both sides counts as shared text, while two different edits of one paragraph
// are marked "both". Ids alone don't decide what is paired: "b:She left the old inn at nine." is
// set against "e:She left the inn at nine.", and texts without ids are paired, too. With an id
// that occurs twice, a:One still meets a:One, and a:Two! is set against a:Two.
describe('compareBranchDocuments', () => {
  // The columns are title, base, source, target and expected outline. A paragraph that the source
  // moved gives two differences: at the old place the source is empty, at the new one the target
  // is. A split stays one difference, with one paragraph against its two parts. Unrelated lines
  // that both sides wrote at one place give two differences, the source's first, so that both can
  // be kept. Where both filled the empty line b, the source's block is expected without its id,
  // which stays with the target's.
  it.each<[string, RichContentNode, RichContentNode, RichContentNode, unknown[]]>([
    [
      'equal',
      doc('a:One', 'b:Two'),
      doc('a:One', 'b:Two'),
      doc('a:One', 'b:Two'),
      [['a:One', 'b:Two']],
    ],
    ['empty', doc(), doc(), doc(), []],
    [
      'edited on the source',
      doc('a:One', 'b:Two', 'c:Three'),
      doc('a:One', 'b:Two!', 'c:Three'),
      doc('a:One', 'b:Two', 'c:Three'),
      [['a:One'], { source: [['b:Two!'], ['b:Two']] }, ['c:Three']],
    ],
    [
      'edited alike on both sides',
      doc('a:One', 'b:Two'),
      doc('a:One', 'b:Two!'),
      doc('a:One', 'b:Two!'),
      [['a:One', 'b:Two!']],
    ],
    [
      'edited differently on both sides',
      doc('a:One'),
      doc('a:One!'),
      doc('a:One?'),
      [{ both: [['a:One!'], ['a:One?']] }],
    ],
    [
      'moved on the source',
      doc('a:One', 'b:Two', 'c:Three'),
      doc('b:Two', 'c:Three', 'a:One'),
      doc('a:One', 'b:Two', 'c:Three'),
      [{ source: [[], ['a:One']] }, ['b:Two', 'c:Three'], { source: [['a:One'], []] }],
    ],
    [
      'moved on the source, and joined to its neighbour on the target',
      doc('a:One.', 'b:Two.', 'c:Three.'),
      doc('a:One.', 'c:Three.', 'b:Two.'),
      doc('a:One. Two.', 'c:Three.'),
      [{ both: [['a:One.'], ['a:One. Two.']] }, ['c:Three.'], { both: [['b:Two.'], []] }],
    ],
    [
      'written above a paragraph on the source, which the target corrected',
      doc('a:Rain fell.'),
      doc('b:Gulls cried.', 'c:It was late.', 'a:Rain fell.'),
      doc('a:Rain fell!'),
      [
        { source: [['b:Gulls cried.', 'c:It was late.'], []] },
        { target: [['a:Rain fell.'], ['a:Rain fell!']] },
      ],
    ],
    [
      'corrected on both sides, below a line that the target wrote above it',
      doc('a:Rain fell.'),
      doc('a:Rain fell!'),
      doc('b:Gulls cried.', 'a:Rain fell?'),
      [{ target: [[], ['b:Gulls cried.']] }, { both: [['a:Rain fell!'], ['a:Rain fell?']] }],
    ],
    [
      'split on the source',
      doc('a:Rain fell. She ran.', 'c:Three'),
      doc('a:Rain fell.', 'b:She ran!', 'c:Three'),
      doc('a:Rain fell. She ran.', 'c:Three'),
      [{ source: [['a:Rain fell.', 'b:She ran!'], ['a:Rain fell. She ran.']] }, ['c:Three']],
    ],
    [
      'split on the source, with a word corrected in the short rest',
      doc('a:Rain fell. Who would come now?'),
      doc('a:Rain fell.', 'b:Who could come now?'),
      doc('a:Rain fell. Who would come now?'),
      [
        {
          source: [['a:Rain fell.', 'b:Who could come now?'], ['a:Rain fell. Who would come now?']],
        },
      ],
    ],
    [
      'joined on the source, and only one word',
      doc('a:Will he come?', 'b:No.'),
      doc('a:Will he come? No.'),
      doc('a:Will he come?', 'b:No.'),
      [{ source: [['a:Will he come? No.'], ['a:Will he come?', 'b:No.']] }],
    ],
    [
      'joined on the source, and edited on the target',
      doc('a:Rain fell.', 'b:She ran.'),
      doc('a:Rain fell. She ran!'),
      doc('a:Rain fell!', 'b:She ran.'),
      [{ both: [['a:Rain fell. She ran!'], ['a:Rain fell!', 'b:She ran.']] }],
    ],
    [
      'joined on the source, and so short that little is left of it on the target',
      doc('a:Rain fell.', 'b:She ran.'),
      doc('a:Rain fell. She ran.'),
      doc('a:Rain fell.', 'b:She ran softly.'),
      [{ both: [['a:Rain fell. She ran.'], ['a:Rain fell.', 'b:She ran softly.']] }],
    ],
    [
      'joined on the source, where the target wrote between the two',
      doc('a:Rain fell.', 'b:She ran.'),
      doc('a:Rain fell. She ran.'),
      doc('a:Rain fell.', 'c:Gulls cried.', 'b:She ran.'),
      [
        { source: [['a:Rain fell. She ran.'], ['a:Rain fell.']] },
        { target: [[], ['c:Gulls cried.']] },
        { source: [[], ['b:She ran.']] },
      ],
    ],
    [
      'split on the source, where the target wrote on',
      doc('a:Rain fell. She ran.'),
      doc('a:Rain fell.', 'c:She ran.'),
      doc('a:Rain fell. She ran.', 'b:Gulls cried.'),
      [
        { source: [['a:Rain fell.', 'c:She ran.'], ['a:Rain fell. She ran.']] },
        { target: [[], ['b:Gulls cried.']] },
      ],
    ],
    [
      'written at one place on both sides',
      doc('a:Rain fell.'),
      doc('a:Rain fell.', 'b:The gulls cried.'),
      doc('a:Rain fell.', 'c:It was late.', 'd:She ran.'),
      [
        ['a:Rain fell.'],
        { source: [['b:The gulls cried.'], []] },
        { target: [[], ['c:It was late.', 'd:She ran.']] },
      ],
    ],
    [
      'written on both sides from an empty line on',
      doc('a:Rain fell.', 'b:'),
      doc('a:Rain fell.', 'b:The gulls cried.', 'c:Fog.'),
      doc('a:Rain fell.', 'b:It was late.', 'd:She ran.'),
      [
        ['a:Rain fell.'],
        { source: [['The gulls cried.', 'c:Fog.'], []] },
        { target: [[], ['b:It was late.', 'd:She ran.']] },
      ],
    ],
    [
      'written at one place on both sides, which also share a new paragraph',
      doc('a:Rain fell.'),
      doc('a:Rain fell.', 'b:No.', 'c:Gulls cried all night.'),
      doc('a:Rain fell.', 'b:No.', 'd:It was late when she left.'),
      [
        ['a:Rain fell.', 'b:No.'],
        { source: [['c:Gulls cried all night.'], []] },
        { target: [[], ['d:It was late when she left.']] },
      ],
    ],
    [
      'corrected in two neighbours that share words',
      doc('a:He walked slowly to the door.', 'b:Then he walked to the window.'),
      doc('a:He walked to the door.', 'b:Then he went to the window.'),
      doc('a:He walked slowly to the door.', 'b:Then he walked to the window.'),
      [
        { source: [['a:He walked to the door.'], ['a:He walked slowly to the door.']] },
        { source: [['b:Then he went to the window.'], ['b:Then he walked to the window.']] },
      ],
    ],
    [
      'edited beside an added paragraph',
      doc('a:Rain fell.'),
      doc('a:Snow fell.', 'b:Then the rain came.'),
      doc('a:Rain fell.'),
      [
        { source: [['a:Snow fell.'], ['a:Rain fell.']] },
        { source: [['b:Then the rain came.'], []] },
      ],
    ],
    [
      'edited where the target wrote on, in a text without ids',
      doc('One', 'Two'),
      doc('One!', 'Two'),
      doc('One', 'And a half', 'Two'),
      [{ source: [['One!'], ['One']] }, { target: [[], ['And a half']] }, ['Two']],
    ],
    [
      'corrected throughout where the target wrote between, in a text without ids',
      doc('The rain fell on the harbour.', 'She left the inn at nine.'),
      doc('The rain fell on the old harbour.', 'She left the old inn at nine.'),
      doc('The rain fell on the harbour.', 'Gulls cried.', 'She left the inn at nine.'),
      [
        { source: [['The rain fell on the old harbour.'], ['The rain fell on the harbour.']] },
        { target: [[], ['Gulls cried.']] },
        { source: [['She left the old inn at nine.'], ['She left the inn at nine.']] },
      ],
    ],
    [
      'new in both, corrected on the source, and continued on the target',
      doc('a:One'),
      doc(
        'a:One',
        'b:She left the old inn at nine.',
        'c:The old bell in the tower rang.',
        'd:Fog.',
      ),
      doc(
        'a:One',
        'e:She left the inn at nine.',
        'f:The bell in the tower rang.',
        'g:Fog.',
        'h:No.',
      ),
      [
        ['a:One'],
        { both: [['b:She left the old inn at nine.'], ['e:She left the inn at nine.']] },
        { both: [['c:The old bell in the tower rang.'], ['f:The bell in the tower rang.']] },
        ['g:Fog.'],
        { target: [[], ['h:No.']] },
      ],
    ],
    [
      'new in both, and joined to the paragraph above on the source',
      doc('a:One'),
      doc('a:One She left the inn at nine.'),
      doc('a:One', 'b:She left the inn at nine.'),
      [{ both: [['a:One She left the inn at nine.'], ['a:One', 'b:She left the inn at nine.']] }],
    ],
    [
      'a repeated id, which pairs only the same text',
      doc('a:One', 'a:Two'),
      doc('a:One', 'a:Two!'),
      doc('a:One', 'a:Two'),
      [['a:One'], { source: [['a:Two!'], ['a:Two']] }],
    ],
  ])('finds what is %s', (_, base, source, target, expected) => {
    // Compares the whole outline, so a surplus hunk, or one cut in two, fails as well as a wrong
    // one.
    expect(outline(compareBranchDocuments(base, source, target))).toEqual(expected)
  })
})

it('finds no change in a new line that the other side has, too, since an editor’s file brought it there', () => {
  const written = doc('b:Gulls cried.', 'a:Rain fell.')
  // In the order base, source, target. The new line has the id c in the source and b in the
  // target, yet one shared hunk is expected, holding the target's blocks.
  const versions = [doc('a:Rain fell.'), doc('c:Gulls cried.', 'a:Rain fell.'), written] as const
  expect(outline(compareBranchDocuments(...versions))).toEqual([linesOf(written.content)])
})

it.each([
  ['below', ['a:Fog.', 'c:Gulls cried.', 'b:Rain fell.']],
  ['above', ['c:Gulls cried.', 'a:Fog.', 'b:Rain fell.']],
])('keeps a new line that stands %s, when the other side removed a paragraph', (_, written) => {
  // The source removed a:Fog, and the target wrote c:Gulls cried. directly below or above it. Both
  // changes have to survive: were the new line taken as part of the removed place, accepting the
  // removal would delete it.
  const versions = [doc('a:Fog.', 'b:Rain fell.'), doc('b:Rain fell.'), doc(...written)] as const
  const hunks = compareBranchDocuments(...versions)
  const { merged } = assembleBranchMerge(versions[2], hunks, defaultMergeChoices(hunks, false))
  expect(linesOf(merged.content)).toEqual(['c:Gulls cried.', 'b:Rain fell.'])
})

describe('assembleBranchMerge', () => {
  const base = doc('a:One', 'b:Two', 'c:Three')
  const source = doc('a:One', 'b:Two by source', 'c:Three by source')
  // The source has no attrs, so the check on indent shows that the merged document takes them from
  // the target.
  const target = { ...doc('a:One', 'b:Two', 'c:Three by target'), attrs: { indent: true } }
  // Gives one shared hunk and two differences: b with the id 0, changed by the source alone, and c
  // with the id 1, changed by both in different ways.
  const hunks = compareBranchDocuments(base, source, target)

  it('takes what one side changed and keeps the target where nobody decided', () => {
    // With false, the source's lone edit of b is taken beforehand. The conflict over c falls to
    // the target, as assembleBranchMerge takes the source only where the map says so.
    const { merged, rejected, blockIndexes } = assembleBranchMerge(
      target,
      hunks,
      defaultMergeChoices(hunks, false),
    )
    expect(linesOf(merged.content)).toEqual(['a:One', 'b:Two by source', 'c:Three by target'])
    // The mirror of the merged document: the target's b and the source's c, with the shared a in
    // both.
    expect(linesOf(rejected.content)).toEqual(['a:One', 'b:Two', 'c:Three by source'])
    expect(merged.attrs).toEqual({ indent: true })
    // Pairs of a difference's id and its first merged block: difference 0 begins at block 1, right
    // after a:One, and difference 1 at block 2.
    expect([...blockIndexes]).toEqual([
      [0, 1],
      [1, 2],
    ])
  })

  it('decides nothing by itself when the shared text is uncertain', () => {
    // The same hunks as above, but even the change that only one side made stays open.
    expect(defaultMergeChoices(hunks, true).size).toBe(0)
  })

  // The source's copy stands first in the document but is treated last. withUniqueBlockIds
  // collects the notes of the target's blocks and gives these their ids before it turns to the
  // source's, so the order in the document doesn't decide who keeps the id.
  it('leaves an id and its notes to the block of the target', () => {
    const anchored = (text: string): RichContentNode => ({
      type: 'paragraph',
      attrs: { blockId: 'a' },
      content: [
        {
          type: 'text',
          text,
          marks: [{ type: 'noteAnchor', attrs: { blockId: 'b', anchorId: 1 } }],
        },
      ],
    })
    // Both hunks hold a paragraph with the id a and the note 1. The one in the shared hunk counts
    // as the target's.
    const both: MergeHunk[] = [
      {
        kind: 'difference',
        id: 0,
        base: [],
        source: [anchored('copy')],
        target: [],
        changedBy: 'source',
      },
      { kind: 'same', blocks: [anchored('original')] },
    ]
    // Taking the source for difference 0 puts its block at merged index 0 and records that index
    // as the source's.
    const { merged } = assembleBranchMerge(doc(), both, new Map([[0, 'source']]))
    const [copy, original] = merged.content ?? []
    // The id a was already taken by the original, so the copy gets a fresh one: "block-" and a
    // UUID, 36 characters with its hyphens.
    expect(copy?.attrs?.blockId).toMatch(/^block-[0-9a-f-]{36}$/)
    // The note's id 1 is taken as well, so its mark is filtered out and an empty list stays
    // behind.
    expect(copy?.content?.[0]?.marks).toEqual([])
    expect(original).toEqual(anchored('original'))
  })
})

// A moved paragraph gives two differences, one where it was and one where it is now. Deciding one
// has to settle the other: the target at the old place with the source at the new one would show
// the paragraph twice, and the reverse would lose it.
describe('chooseSide', () => {
  const base = doc('a:The rain fell on the harbour.', 'b:Two', 'c:Three', 'd:Four', 'e:Five')
  const target = doc('a:The rain fell on the harbour!', 'b:Two', 'c:Three', 'd:Four', 'e:Five')

  // In the first row the target corrected the paragraph that the source moved. In the second the
  // moved paragraph has another id and one more word, so neither id nor equal text ties its two
  // places together.
  it.each([
    ['moved', 'a:The rain fell on the harbour.', target],
    ['moved and corrected', 'f:The rain fell on the old harbour.', base],
  ])('keeps a paragraph at one place that the source has %s', (_, moved, target) => {
    const source = doc('b:Two', 'c:Three!', moved, 'd:Four', 'e:Five!')
    const hunks = compareBranchDocuments(base, source, target)
    const differences = hunks.filter(hunk => hunk.kind === 'difference')
    const merge = (id: number, side: MergeSide) => {
      const choices = chooseSide(differences, defaultMergeChoices(hunks, false), id, side)
      return linesOf(assembleBranchMerge(target, hunks, choices).merged.content)
    }
    const [first] = linesOf(target.content)
    // Difference 0 is the place the paragraph left and 2 the place it came to; c:Three! is
    // difference 1 between them. A decision at either place must lead to the same document.
    for (const id of [0, 2]) {
      // The source's edits of c and e aren't part of the move, so they stay when the paragraph
      // goes back to the target's place.
      expect(merge(id, 'target')).toEqual([first, 'b:Two', 'c:Three!', 'd:Four', 'e:Five!'])
      expect(merge(id, 'source')).toEqual(linesOf(source.content))
    }
  })

  it.each([
    ['only the source', doc('a:One.', 'b:Two.', 'c:Three.')],
    ['also the target, into its neighbour,', doc('a:One. Two.', 'c:Three.')],
  ])('keeps a short line at one place that %s has moved', (_, target) => {
    const source = doc('a:One.', 'c:Three.', 'b:Two.')
    const hunks = compareBranchDocuments(doc('a:One.', 'b:Two.', 'c:Three.'), source, target)
    const differences = hunks.filter(hunk => hunk.kind === 'difference')
    // Starts from an empty map, so what is chosen comes from this one call. Whichever difference
    // it begins with, the merged lines must equal the whole chosen version, which shows that the
    // call settles all the differences of the move.
    for (const { id } of differences) {
      for (const [side, text] of Object.entries({ source, target })) {
        const choices = chooseSide(differences, new Map(), id, side as MergeSide)
        const { merged } = assembleBranchMerge(target, hunks, choices)
        expect(linesOf(merged.content)).toEqual(linesOf(text.content))
      }
    }
  })

  // In the target, b has no paragraph of its own: its sentence was joined to a, and e now stands
  // where b was. Taking the source for difference 0 gives up the joined text, so b must come back
  // from the source as well, or its sentence would vanish.
  it('keeps a paragraph that the target joined to a corrected one, with another in its place', () => {
    const [rain, gulls] = ['Rain fell on the old harbour.', 'Nobody saw the white gulls leave.']
    const base = doc(`a:${rain}`, `b:${gulls}`, 'c:Three.', 'd:Four.', 'e:Five.')
    const source = doc(`a:${rain} Hail, too.`, `b:${gulls}`, 'c:Three.', 'd:Four.', 'e:Five.')
    const target = doc(`a:${rain} ${gulls}`, 'e:Five.', 'c:Three.', 'd:Four.')
    const hunks = compareBranchDocuments(base, source, target)
    const differences = hunks.filter(hunk => hunk.kind === 'difference')
    const choices = chooseSide(differences, defaultMergeChoices(hunks, false), 0, 'source')
    const merged = linesOf(assembleBranchMerge(target, hunks, choices).merged.content)
    // Checks this line alone and leaves the order and the other paragraphs open.
    expect(merged).toContain(`b:${gulls}`)
  })

  // The source moved b to the end, and base and target are the same, so by default the move would
  // be taken at both places.
  it('keeps it at one place in a later review, too, when the words beside one place have changed', () => {
    const base = doc('a:Two', 'b:The rain fell on the harbour.', 'c:Three', 'd:Four')
    const source = doc('a:Two', 'c:Three', 'd:Four', 'b:The rain fell on the harbour.')
    const hunks = compareBranchDocuments(base, source, base)
    const differences = hunks.filter(hunk => hunk.kind === 'difference')
    for (const known of [0, 1]) {
      // Only one of the two places has a known side, and the other gives undefined. Left to its
      // default, the other would take the source: with 0 known, b would stand after a and again at
      // the end; with 1 known, it would be gone.
      const sideOf = (id: number) => (id === known ? 'target' : undefined)
      const choices = chooseAgain(differences, defaultMergeChoices(hunks, false), sideOf)
      // Compares the whole nodes, ids included, not just the lines.
      expect(assembleBranchMerge(base, hunks, choices).merged).toEqual(base)
    }
  })

  // The target is also the base, so all changes are the source's: it cut a and b at the top and
  // wrote d and e at the end. b and d share the text "No." but not the id, and that mustn't tie
  // the two places together as a move would.
  it('leaves a new scene alone where one that was cut is kept, though “No.” is said in both', () => {
    const target = doc('a:They talked.', 'b:No.', 'c:Rain fell.')
    const source = doc('c:Rain fell.', 'd:No.', 'e:She left.')
    const hunks = compareBranchDocuments(target, source, target)
    const differences = hunks.filter(hunk => hunk.kind === 'difference')
    const choices = chooseSide(differences, defaultMergeChoices(hunks, false), 0, 'target')
    // Difference 1 is the new scene; it keeps its default although difference 0 went to the
    // target.
    expect(choices.get(1)).toBe('source')
  })
})
