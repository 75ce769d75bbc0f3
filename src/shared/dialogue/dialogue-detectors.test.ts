/*
 * Runs small made-up documents through the real parser, the event stream and a detector, then
 * checks which conversations come out. The interaction detector covers the limits of a gap, the
 * evidence levels and the split at a third speaker; the group detector shows where the two differ.
 * The last test carries a conversation's lines on into the context helpers.
 */
import { expect, test } from 'vitest'
import type { RichContentNode } from '../content/rich-content'
import { parseRichContent } from '../content/schema/rich-content-schema'
import { doc, node, paragraph, title } from '../content/testing/documents'
import { attachDialogueContext, trimDialogueContext } from './dialogue-context'
import { DialogueGroupDetector, DialogueInteractionDetector } from './dialogue-detectors'
import { dialogueEvents } from './dialogue-events'
import { storedBlockText } from './stored-inline'
import { speech } from './testing/speeches'

const source = { segmentId: 1, segmentName: 'Ebb', sourceContentHash: '' }
const words = (count: number) => paragraph('word '.repeat(count))

/**
 * Speakers 1, 2 and 3 count as live, so an id such as 9 stands for a speaker in the trash. The
 * detector comes back unfinished, and the caller's `finish` closes the last conversation.
 */
function feed<Detector extends DialogueGroupDetector>(
  detector: Detector,
  blocks: RichContentNode[],
) {
  const parsed = parseRichContent(doc(title('Ebb'), ...blocks))
  for (const event of dialogueEvents(parsed, new Set([1, 2, 3]))) detector.accept(event)
  return detector
}

const pairs = (...blocks: RichContentNode[]) =>
  feed(new DialogueInteractionDetector(source), blocks).finish()

// The word limit is inclusive: 100 words keep the pair, 101 cut it. Two empty paragraphs add no
// words but exceed the limit of one whole paragraph.
test.each([
  ['100 words', [words(100)], 1],
  ['101 words', [words(101)], 0],
  ['two empty paragraphs', [paragraph(), paragraph()], 0],
  ['a divider', [node('horizontalRule')], 0],
  ['a block quote', [node('blockquote', paragraph('So'))], 0],
  ['a speaker in the trash', [speech(9)], 0],
  ['a long line without a speaker', [speech(null, 'word '.repeat(101))], 0],
])('two lines with %s between them', (_, between, count) => {
  expect(pairs(speech(1), ...between, speech(2))).toHaveLength(count)
})

// The boundary before the second line makes two conversations, [1] and [null, 2], which `flatMap`
// joins again.
test('the lines of a speaker in the trash are unassigned', () => {
  const blocks = [speech(1), speech(9, 'Who goes there?'), speech(2)]
  const found = feed(new DialogueGroupDetector(source, true), blocks).finish()
  const lines = found.flatMap(({ lines }) => lines)
  expect(lines.map(({ speakerConceptId }) => speakerConceptId)).toEqual([1, null, 2])
})

// A leading null is dropped, as no conversation is open yet. In 1, null, 2, 1 just the step from 2
// to 1 is a direct change.
test.each([
  [[1, 2], 'adjacency', 2, 1, 0],
  [[1, 2, 1], 'repeated-alternation', 3, 2, 0],
  [[null, 1, 1, 2], 'adjacency', 2, 1, 0],
  [[1, null, 2, 1], 'interrupted-alternation', 3, 1, 1],
])('speakers %j are %s', (speakers, level, knownTurnCount, speakerChangeCount, unknownGapCount) => {
  expect(pairs(...speakers.map(id => speech(id)))).toMatchObject([
    { level, knownTurnCount, speakerChangeCount, unknownGapCount },
  ])
})

test('a third speaker starts a new pair with the last turn, but joins a group', () => {
  const blocks = [speech(2), speech(1), speech(1), speech(null, 'Who'), words(5), speech(3)]
  const [first, second] = pairs(...blocks)
  expect(first!.lines.map(line => line.speakerConceptId)).toEqual([2, 1, 1, null])
  expect(second!.lines.map(line => line.speakerConceptId)).toEqual([1, 1, null, 3])
  // One word of “Who” and five of narration. The gap has to survive the replay of the last turn
  // into the new pair.
  expect(second!.lines.at(-1)!.gapBefore).toEqual({
    wordCount: 6,
    proseParagraphCount: 1,
    hasUnassignedDialogue: true,
  })
  expect(feed(new DialogueGroupDetector(source), blocks).finish()).toMatchObject([
    { conceptIds: [1, 2, 3] },
  ])
})

test('the context of a line is the text since the previous one, without quotes and bare names', () => {
  const blocks = [speech(1, 'Go', ' A. (Jr), she said.'), paragraph('Rain. Bob: “Stay” he said.')]
  const [conversation] = feed(new DialogueGroupDetector(source, true), blocks).finish()
  const [, last] = attachDialogueContext(parseRichContent(doc(...blocks)), conversation!.lines)
  const trimmed = trimDialogueContext(last!.contextBefore!, 'a. (jr)', 'Bob')
  expect(trimmed.map(storedBlockText)).toEqual(['she said.', 'Rain.'])
  expect(last!.contextAfter!.map(storedBlockText)).toEqual(['” he said.'])
  expect(trimDialogueContext([paragraph('— ')], undefined, undefined)).toEqual([])
})
