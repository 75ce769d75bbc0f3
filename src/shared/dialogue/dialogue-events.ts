/*
 * Flattens a document into the events that the detectors consume. Paragraphs are split once into
 * speeches and word counts and cached by node; whether a speaker is still live is decided at each
 * pass, outside the cache. Blocks other than paragraphs, a change of parent and a speaker who is
 * gone all yield a boundary. Consumers must keep the order, since a boundary or narration applies
 * to the line that follows it.
 */
import type { Node } from '@tiptap/pm/model'
import { extractDialogueBlock } from '../content/dialogue-attributions'
import { getDialogueRanges } from '../content/dialogue-ranges'
import { countWords } from '../content/word-count'
import type { DialogueLine } from './dialogue-lines'
import { numberedBlocks, toStoredBlock } from './numbered-blocks'

export type DialogueEvent =
  | { readonly type: 'boundary' }
  /** Only a whole paragraph without dialogue has an ordinal. */
  | { readonly type: 'prose'; readonly words: number; readonly blockOrdinal?: number }
  | { readonly type: 'line'; readonly line: DialogueLine }

type Speech = Pick<
  DialogueLine,
  'dialogueId' | 'speakerConceptId' | 'text' | 'startOffset' | 'endOffset'
>

/** A paragraph as its speeches and the word counts of the narration around them. */
type Pieces = readonly (Speech | number)[]

const BOUNDARY = { type: 'boundary' } as const
const NO_GAP = { wordCount: 0, proseParagraphCount: 0, hasUnassignedDialogue: false }

/** A document as speech, narration and breaks. Lazy, so that the consumer can pause. */
export function* dialogueEvents(
  doc: Node,
  liveSpeakers: Pick<ReadonlySet<number>, 'has'>,
): Generator<DialogueEvent> {
  let previousParent: Node | undefined
  for (const { node, parent, ordinal: blockOrdinal } of numberedBlocks(doc)) {
    if (node.type.name !== 'paragraph' || blockOrdinal === undefined) {
      yield BOUNDARY
      continue
    }
    // Paragraphs of different containers don't converse, nor do those inside a quotation with
    // those after it. The first paragraph also yields a boundary, which finds nothing to close.
    if (parent !== previousParent) yield BOUNDARY
    previousParent = parent
    const pieces = piecesOf(node)
    for (const piece of pieces) {
      if (typeof piece === 'number') {
        // A single piece means a paragraph without speech. It is reported even with 0 words,
        // because the detectors count paragraphs as well as words.
        if (pieces.length === 1) yield { type: 'prose', words: piece, blockOrdinal }
        else if (piece > 0) yield { type: 'prose', words: piece }
      } else {
        const { speakerConceptId: id } = piece
        const isGone = id !== null && !liveSpeakers.has(id)
        // who spoke is unknown by now, so nobody answers across the line
        if (isGone) yield BOUNDARY
        // A copy, since the piece belongs to the cache and the speaker may be live in another
        // pass.
        const speech = isGone ? { ...piece, speakerConceptId: null } : piece
        yield { type: 'line', line: toLine(speech, node, blockOrdinal) }
      }
    }
  }
}

const toLine = (speech: Speech, paragraph: Node, blockOrdinal: number): DialogueLine => ({
  ...speech,
  blockId: typeof paragraph.attrs.blockId === 'string' ? paragraph.attrs.blockId : null,
  blockOrdinal,
  sourceBlock: toStoredBlock(paragraph),
  gapBefore: NO_GAP,
})

/**
 * Document nodes are immutable, so an edited paragraph is a new key and its old entry can be
 * collected.
 */
const readParagraphs = new WeakMap<Node, Pieces>()

function piecesOf(paragraph: Node): Pieces {
  const pieces = readParagraphs.get(paragraph) ?? readPieces(paragraph)
  readParagraphs.set(paragraph, pieces)
  return pieces
}

function readPieces(paragraph: Node): Pieces {
  const { text, readText, attributions } = extractDialogueBlock(paragraph)
  const attributed = attributions.map(
    ({ dialogueId, speakerConceptId, dialogueText, startOffset, endOffset }): Speech => ({
      dialogueId,
      speakerConceptId,
      text: dialogueText,
      startOffset,
      endOffset,
    }),
  )
  // Quoted passages that no attribution touches. Ends are exclusive: beside an attribution from 1
  // to 6, a range from 0 to 7 is dropped and one from 6 to 9 stays.
  const unassigned = getDialogueRanges(text)
    .filter(
      ({ from, to }) => !attributed.some(each => each.startOffset < to && each.endOffset > from),
    )
    .map(
      ({ from, to }): Speech => ({
        dialogueId: null,
        speakerConceptId: null,
        text: readText(from, to),
        startOffset: from,
        endOffset: to,
      }),
    )
  // The loop below measures narration from the end of one speech to the start of the next, so it
  // needs them in text order.
  const speeches = [...attributed, ...unassigned].sort(
    (a, b) => a.startOffset - b.startOffset || a.endOffset - b.endOffset,
  )
  const pieces: (Speech | number)[] = []
  let end = 0
  for (const speech of speeches) {
    // Touching speeches pass, overlapping ones stop the whole reading.
    if (speech.startOffset < end) throw new Error('Invalid overlapping dialogue attributions')
    pieces.push(countWords(readText(end, speech.startOffset)), speech)
    end = speech.endOffset
  }
  // The closing count is added even when it is 0, so numbers and speeches alternate and n speeches
  // give 2n + 1 pieces. “Rain. Bob: “Stay” he said.” gives 2, the speech, 2.
  return [...pieces, countWords(readText(end, text.length))]
}
