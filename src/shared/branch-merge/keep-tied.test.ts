/*
 * Checks that a speaker, a mention or a note stays with its words through a merge, or comes off
 * where one side took it off, and when such a tie makes a difference one to ask about. Each case
 * compares a base and two sides that vary in punctuation, wording, ties or place. Some cases stop
 * at the hunks; the others hand them to assembleBranchMerge with the chosen sides and look at the
 * merged document.
 */
import { expect, it } from 'vitest'
import type { RichContentNode } from '../content/rich-content'
import { parseRichContent } from '../content/schema/rich-content-schema'
import { doc, paragraph, text, title, withAttrs } from '../content/testing/documents'
import { assembleBranchMerge } from './assemble-branch-merge'
import { compareBranchDocuments, defaultMergeChoices } from './compare-branch-documents'

const rook = { type: 'entityMention', attrs: { entityId: 1, labelSnapshot: 'Rook' } }
const marks = {
  speaker: { type: 'dialogueSpeaker', attrs: { dialogueId: 'd', speakerConceptId: 1 } },
  note: { type: 'noteAnchor', attrs: { noteId: 1 } },
}
type Tie = keyof typeof marks | 'name'

const ALL = ['speaker', 'name', 'note'] as const

/**
 * Only the end changes the words: write('.') and write('.', 'note') read alike, while write('!')
 * is a correction. The block id is the same in every version, so that the paragraph can be matched
 * by it.
 */
function write(end: string, ...ties: readonly Tie[]) {
  const tied = (words: string, tie: keyof typeof marks) =>
    text(words, ...(ties.includes(tie) ? [marks[tie]] : []))
  const name = ties.includes('name') ? rook : 'Rook'
  const line = paragraph(tied('“Off!”', 'speaker'), ' cried ', name, tied(' rang', 'note'), end)
  return parseRichContent(doc(title('Ebb'), withAttrs({ blockId: 'a' }, line))).toJSON()
}

it.each([
  ['the target ties to them', write('!'), write('.', ...ALL), ['source']],
  ['the source ties to them', write('.', ...ALL), write('!'), ['target']],
  ['both tie to them', write('!', 'note', 'name'), write('.', 'speaker', 'name'), ['source']],
  ['both tie to them, and change', write('!', 'note'), write('?', 'speaker', 'name'), ['both']],
])(
  'words keep what %s, and only those that both changed are asked about',
  (_, source, target, changedBy) => {
    const hunks = compareBranchDocuments(write('.'), source, target)
    expect(hunks.flatMap(hunk => (hunk.kind === 'same' ? [] : hunk.changedBy))).toEqual(changedBy)
    // Later entries win in a Map, so the preset source holds only where both changed the words and
    // there is no default. In the second row the default turns 0 to the target; in the last the
    // source's '!' stays.
    const choices = new Map([[0, 'source'] as const, ...defaultMergeChoices(hunks, false)])
    const { merged } = assembleBranchMerge(target, hunks, choices)
    expect(merged).toEqual(write('!', ...ALL))
  },
)

it('nobody is asked about words that both only tie something to', () => {
  const [source, target] = [write('.', 'note'), write('.', 'speaker', 'name')]
  // Neighbouring blocks without a difference are gathered, so title and paragraph share one hunk,
  // with the ties of both sides.
  const blocks = write('.', ...ALL).content
  expect(compareBranchDocuments(write('.'), source, target)).toEqual([{ kind: 'same', blocks }])
})

it.each([
  ['source', 'target'],
  ['target', 'source'],
])('what the %s takes off stays off words that the %s changes', untying => {
  // The corrected side still has all three ties, so the speaker and the name can only go because
  // the other side dropped them.
  const [base, corrected, untied] = [write('.', ...ALL), write('!', ...ALL), write('.', 'note')]
  const [source, target] = untying === 'source' ? [untied, corrected] : [corrected, untied]
  const hunks = compareBranchDocuments(base, source, target)
  const { merged } = assembleBranchMerge(target, hunks, defaultMergeChoices(hunks, false))
  expect(merged).toEqual(write('!', 'note'))
})

it.each([
  ['a note', 'note', 'both'],
  ['a link', 'name', 'source'],
] as const)(
  'a paragraph that one side removed, and on which the other put %s',
  (_, tie, changedBy) => {
    const [base, target] = [write('.'), write('.', tie)]
    const removed = { ...base, content: base.content.slice(0, 1) }
    // The first hunk is the title. A removal by one side is normally taken by default, but a note
    // added since the base makes it a question.
    const [, hunk] = compareBranchDocuments(base, removed, target)
    expect(hunk).toMatchObject({ source: [], target: target.content.slice(1), changedBy })
  },
)

it.each([
  ['has gone', 'The bell rang twice.', 'both'],
  ['is still there', 'The bell rang twice. Nobody came down.', 'target'],
])(
  'a note on a sentence that %s where the other side corrected its paragraph',
  (_, after, changedBy) => {
    const write = (...content: Parameters<typeof paragraph>) =>
      parseRichContent(doc(withAttrs({ blockId: 'a' }, paragraph(...content)))).toJSON()
    // The note leaves the words as in the base, so only the other side changed them.
    const noted = write('The bell rang. ', text('Nobody came.', marks.note))
    const hunks = compareBranchDocuments(write('The bell rang. Nobody came.'), noted, write(after))
    expect(hunks).toMatchObject([{ changedBy }])
  },
)

it.each([
  ['taken', 'a'],
  ['cut and pasted', 'c'],
])('words keep what one side ties to them where the other has %s them', (_, blockId) => {
  const fog = withAttrs({ blockId: 'b' }, paragraph('Fog rose over the bay.'))
  const [[title, line], [, tied]] = [write('.').content, write('.', ...ALL).content]
  // The base has no 'c', so only the words can tell that this is the same paragraph.
  const move = (block: RichContentNode) => withAttrs({ ...block.attrs, blockId }, block)
  const [source, target] = [doc(title, fog, move(line)), doc(title, tied, fog)]
  const hunks = compareBranchDocuments(doc(title, line, fog), source, target)
  const { merged } = assembleBranchMerge(target, hunks, defaultMergeChoices(hunks, false))
  expect(merged).toEqual(doc(title, fog, move(tied)))
})
