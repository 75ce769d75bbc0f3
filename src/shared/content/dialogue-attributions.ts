/*
 * Finds who speaks which words in rich text, both in a stored document and in a live editor block.
 * Each source is first flattened into pieces, which are then laid end to end as one block text
 * with spans for the speaker marks. Each span is widened to the quotation or dash speech around
 * it, found by the range helpers in that same text. For a stored document, results from several
 * blocks are then merged by dialogue id in reading order.
 */
import type { Node } from '@tiptap/pm/model'
import {
  getDashDialogueHighlightRanges,
  getQuoteDialogueHighlightRanges,
  type TextRange,
} from './dialogue-ranges'
import { getEntityMentionLabel } from './entity-mentions'
import {
  attributesOf,
  childrenOf,
  hasMark,
  invalidDocument,
  isLooseNode,
  type LooseNode,
  type RichContentAttributes,
} from './rich-content'

/** Spoken words and who speaks them. Offsets are positions inside the block. */
export type DialogueAttribution = {
  readonly dialogueId: string
  readonly speakerConceptId: number
  readonly blockId: string | null
  readonly dialogueText: string
  /**
   * Counts runs of non-space characters after mentions are read as names, so "Come, Alice Grey,
   * now!" has 4.
   */
  readonly wordCount: number
  /**
   * Counted in the block's text, where a mention takes one unit however long its name is. The
   * distance to `endOffset` can therefore differ from the length of `dialogueText`.
   */
  readonly startOffset: number
  readonly endOffset: number
}

export type DialogueBlock = {
  readonly text: string
  /** Part of the text with mentions as the names they show. */
  readonly readText: (from: number, to: number) => string
  readonly attributions: readonly DialogueAttribution[]
}

/** One inline node of a block: its text is as long as the node is in the editor. */
type Piece = {
  readonly text: string
  readonly speaker: Speaker | null
  readonly mentionLabel?: string
}

type Speaker = { readonly dialogueId: string; readonly speakerConceptId: number }

type SpeakerSpan = TextRange & Speaker

const SPEAKER_MARK = 'dialogueSpeaker'

const PLACEHOLDER = '\uFFFC'

/** The attributions of a stored document, one for each dialogue id. */
export function extractDialogueAttributions(content: unknown): DialogueAttribution[] {
  // A string is taken as JSON and throws if it does not parse; other values without blocks, such
  // as null, give an empty list.
  const document = typeof content === 'string' ? parseDocument(content) : content
  const byDialogue = new Map<string, DialogueAttribution>()
  for (const { attributions } of spokenBlocksIn(document)) {
    for (const attribution of attributions) {
      const first = byDialogue.get(attribution.dialogueId)
      // Setting an existing key keeps its place in the map, so the result stays in the order in
      // which dialogues begin.
      byDialogue.set(attribution.dialogueId, first ? joined(first, attribution) : attribution)
    }
  }
  return [...byDialogue.values()]
}

/** One text block of the editor's document. */
export function extractDialogueBlock(block: Node): DialogueBlock {
  return resolveBlock(block.children.map(pieceOfEditorNode), block.attrs.blockId)
}

function* spokenBlocksIn(value: unknown): Generator<DialogueBlock> {
  if (Array.isArray(value)) {
    for (const element of value) yield* spokenBlocksIn(element)
  } else if (isLooseNode(value)) {
    // Other types count as containers and are searched for blocks further down. Marked text
    // directly inside a code block is thus passed over.
    if (!isDialogueBlock(value)) yield* spokenBlocksIn(childrenOf(value))
    else if (hasMark(value, SPEAKER_MARK)) {
      yield resolveBlock(childrenOf(value).flatMap(piecesOfStoredNode), attributesOf(value).blockId)
    }
  }
}

function isDialogueBlock({ type }: LooseNode): boolean {
  return type === 'paragraph' || type === 'heading' || type === 'detailsSummary'
}

function piecesOfStoredNode(node: unknown): Piece[] {
  if (!isLooseNode(node)) return []
  const attributes = attributesOf(node)
  const marks = Array.isArray(node.marks) ? node.marks.filter(isLooseNode) : []
  const mark = marks.find(each => each.type === SPEAKER_MARK)
  const speaker = mark ? speakerOf(attributesOf(mark)) : null
  // The node comes before its children, which keeps reading order. Size 0 means that a node of
  // unknown type adds no text of its own, only that of its children.
  return [
    { speaker, ...textOfInlineNode(String(node.type), node.text, attributes, 0) },
    ...childrenOf(node).flatMap(piecesOfStoredNode),
  ]
}

function pieceOfEditorNode(node: Node): Piece {
  const mark = node.marks.find(each => each.type.name === SPEAKER_MARK)
  const speaker = mark ? speakerOf(mark.attrs) : null
  return { speaker, ...textOfInlineNode(node.type.name, node.text, node.attrs, node.nodeSize) }
}

function textOfInlineNode(
  type: string,
  text: unknown,
  attributes: RichContentAttributes,
  size: number,
): Omit<Piece, 'speaker'> {
  if (type === 'text') return { text: typeof text === 'string' ? text : '' }
  // One unit long, and also where the dash rules start a new line, so a dash after a hard break
  // can open a speech.
  if (type === 'hardBreak') return { text: '\n' }
  // Fills every position that an unknown node takes up in the editor, so the offsets after it
  // still match.
  if (type !== 'entityMention') return { text: PLACEHOLDER.repeat(size) }
  return { text: PLACEHOLDER, mentionLabel: getEntityMentionLabel(attributes) }
}

function speakerOf({ dialogueId, speakerConceptId }: RichContentAttributes): Speaker | null {
  if (typeof dialogueId !== 'string' || !dialogueId.trim()) return null
  // Numbers in strings fail too: '7' is not an integer here, and the mark counts as having no
  // speaker.
  if (!Number.isSafeInteger(speakerConceptId) || Number(speakerConceptId) <= 0) return null
  return { dialogueId, speakerConceptId: Number(speakerConceptId) }
}

function resolveBlock(pieces: readonly Piece[], blockId: unknown): DialogueBlock {
  const labels = new Map<number, string>()
  const spans: SpeakerSpan[] = []
  let text = ''
  for (const piece of pieces) {
    // Must run before the piece is appended: the length so far is the offset at which the
    // mention's placeholder will stand.
    if (piece.mentionLabel !== undefined) labels.set(text.length, piece.mentionLabel)
    const from = text.length
    text += piece.text
    if (piece.speaker && piece.text) appendSpan(spans, { ...piece.speaker, from, to: text.length })
  }
  // The callback's offset counts from the start of the slice, hence `from + offset`. With a
  // mention at 7, `readText(7, 8)` finds its placeholder at 0 and looks up label 7. A placeholder
  // without a label stays as it is.
  const readText = (from: number, to: number) =>
    text
      .slice(from, to)
      .replaceAll(PLACEHOLDER, (placeholder, offset) => labels.get(from + offset) ?? placeholder)
  const attributions = resolveAttributions(spans, text, readText).map(attribution => ({
    ...attribution,
    blockId: typeof blockId === 'string' ? blockId : null,
  }))
  return { text, readText, attributions }
}

/** Words set apart by other marks only, such as a bold one, belong to one speech. */
function appendSpan(spans: SpeakerSpan[], span: SpeakerSpan): void {
  const last = spans.at(-1)
  // Only touching spans merge: a mention at 7–8, a comma and space at 8–10 and a bold word at
  // 10–13 become 7–13. An unmarked gap or another speaker starts a new span.
  const isSame =
    last?.to === span.from &&
    last.dialogueId === span.dialogueId &&
    last.speakerConceptId === span.speakerConceptId
  if (isSame) spans[spans.length - 1] = { ...last, to: span.to }
  else spans.push(span)
}

function resolveAttributions(
  spans: readonly SpeakerSpan[],
  text: string,
  readText: DialogueBlock['readText'],
): Omit<DialogueAttribution, 'blockId'>[] {
  if (spans.length === 0) return []
  const ranges = [...getQuoteDialogueHighlightRanges(text), ...getDashDialogueHighlightRanges(text)]
  const resolved = new Map<string, Omit<DialogueAttribution, 'blockId'>>()
  for (const span of spans) {
    // The first span of an id decides its speaker and its range in this block; later ones are
    // ignored, even if they lie in another speech.
    if (resolved.has(span.dialogueId)) continue
    const { from, to } = getContainingRange(ranges, span)
    const dialogueText = readText(from, to)
    if (!dialogueText) continue
    resolved.set(span.dialogueId, {
      dialogueId: span.dialogueId,
      speakerConceptId: span.speakerConceptId,
      dialogueText,
      wordCount: dialogueText.split(/\s+/).filter(Boolean).length,
      startOffset: from,
      endOffset: to,
    })
  }
  return [...resolved.values()]
}

/** The shortest speech around the marked words, else the words themselves. */
function getContainingRange(ranges: readonly TextRange[], span: TextRange): TextRange {
  let shortest: TextRange | null = null
  for (const range of ranges) {
    // The range must hold the whole span. Marked words that reach past a speech on either side do
    // not match it.
    if (range.from > span.from || range.to < span.to) continue
    // Nested quotations give nested ranges, and the innermost wins. On equal length the earlier
    // one stays, so quotations go before dash speeches.
    if (!shortest || range.to - range.from < shortest.to - shortest.from) shortest = range
  }
  return shortest ?? span
}

/** One speech may run over several paragraphs: it stands where it begins. */
function joined(first: DialogueAttribution, later: DialogueAttribution): DialogueAttribution {
  // Speaker, block and offsets remain those of the first part, so the offsets do not cover the
  // text added here.
  return {
    ...first,
    dialogueText: `${first.dialogueText}\n${later.dialogueText}`,
    wordCount: first.wordCount + later.wordCount,
  }
}

function parseDocument(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch (cause) {
    throw invalidDocument(cause)
  }
}
