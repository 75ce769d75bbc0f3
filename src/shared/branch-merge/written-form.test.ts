/*
 * Checks that comparing two edited documents with an imported base that has no title or ids tells
 * which side changed what. `savedByEditor` turns the same imported blocks into what each side
 * holds, so a case differs only by the edit it passes in. Each case then checks the sides named by
 * the hunks, and that the hunks still add up to the whole target.
 */
import { expect, it } from 'vitest'
import type { RichContentNode } from '../content/rich-content'
import { parseRichContent } from '../content/schema/rich-content-schema'
import { compareBranchDocuments } from './compare-branch-documents'

const mention = { type: 'entityMention', attrs: { entityType: 'concept', entityId: 1 } }
const speaker = { type: 'dialogueSpeaker', attrs: { speakerConceptId: 1, dialogueId: 'd' } }

/** As an import or the template stores it: no title, no ids, few attributes. */
const imported = (first = 'One', last = 'Three'): RichContentNode[] => [
  { type: 'paragraph', content: [{ type: 'text', text: first }, mention] },
  { type: 'paragraph', content: [{ type: 'text', text: 'Two' }] },
  { type: 'paragraph', content: [{ type: 'text', text: last, marks: [speaker] }] },
]

function savedByEditor(blocks: RichContentNode[], title = 'Ebb'): RichContentNode {
  const heading: RichContentNode = {
    type: 'entityHeading',
    content: [{ type: 'text', text: title }],
  }
  // Ids are drawn anew on each call, so source and target never share one and blocks can't be
  // paired by id. Spreading the old attributes first keeps an alignment.
  const content = [heading, ...blocks].map(block => ({
    ...block,
    attrs: { ...block.attrs, blockId: crypto.randomUUID() },
  }))
  return parseRichContent({ type: 'doc', content }).toJSON()
}

const secondEdited = imported().with(1, {
  type: 'paragraph',
  content: [{ type: 'text', text: 'Two!' }],
})

const centred = imported().map((block, index) =>
  index === 1 ? { ...block, attrs: { textAlign: 'center' } } : block,
)

// The base has no title, so both sides add one: “Ebb” twice counts as no change, but “Flood”
// against “Ebb” is `both`, though only the source departs from the default.
it.each([
  ['nothing', savedByEditor(imported()), savedByEditor(imported()), []],
  [
    'different paragraphs',
    savedByEditor(imported('One!')),
    savedByEditor(imported('One', 'Three!')),
    ['source', 'target'],
  ],
  [
    'neighbouring paragraphs',
    savedByEditor(imported('One!')),
    savedByEditor(secondEdited),
    ['source', 'target'],
  ],
  ['one paragraph', savedByEditor(imported('One!')), savedByEditor(imported('One?')), ['both']],
  ['an alignment', savedByEditor(centred), savedByEditor(imported()), ['source']],
  ['the title', savedByEditor(imported(), 'Flood'), savedByEditor(imported()), ['both']],
])('tells who changed %s in a text that no editor had saved', (_, source, target, expected) => {
  const hunks = compareBranchDocuments({ type: 'doc', content: imported() }, source, target)
  expect(hunks.flatMap(hunk => (hunk.kind === 'same' ? [] : hunk.changedBy))).toEqual(expected)
  // Equality covers the random ids too, so unchanged blocks must be the target's own, in its
  // order.
  const kept = hunks.flatMap(hunk => (hunk.kind === 'same' ? hunk.blocks : hunk.target))
  expect(kept).toEqual(target.content)
})
