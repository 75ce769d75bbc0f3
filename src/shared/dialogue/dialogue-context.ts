/*
 * Collects the text that surrounds lines of dialogue and trims from it what a speech bubble
 * already shows. `attachDialogueContext` cuts the document between neighbouring lines, and
 * `trimDialogueContext` works on lists of the resulting kind of block. The lines must be in
 * document order and come from the same document, since their block ordinals and offsets are used
 * to cut it.
 */
import type { Node } from '@tiptap/pm/model'
import type { ContextBlock, DialogueLine } from './dialogue-lines'
import { type NumberedBlock, numberedBlocks, toStoredBlock } from './numbered-blocks'
import { cutStoredBlock, storedBlockText } from './stored-inline'

const isRule = (type: string) => type === 'horizontalRule'

/** The lines, in document order, each with the text since the one before; the last with the rest of its block. */
export function attachDialogueContext(doc: Node, lines: readonly DialogueLine[]): DialogueLine[] {
  const blocks = [...numberedBlocks(doc)].filter(
    ({ node }) => node.isTextblock || isRule(node.type.name),
  )
  // The filter can leave gaps in the ordinals, while slicing needs array positions: kept ordinals
  // 0, 2 and 5 map to 0, 1 and 2.
  const indexes = new Map(blocks.map(({ ordinal }, index) => [ordinal, index]))
  return lines.map((line, at) => {
    const previous = lines[at - 1]
    const own = indexes.get(line.blockOrdinal)!
    // The first line has no predecessor, so its context begins at the start of its own block, not
    // of the document. Two lines in one block give a single piece.
    const between = blocks.slice(indexes.get((previous ?? line).blockOrdinal), own + 1)
    // If the previous line ends at 12 in block 3 and this one starts at 4 in block 5, the pieces
    // are block 3 from 12, block 4 whole and block 5 from 0 to 4.
    const contextBefore = between.map((block, index) =>
      pieceOf(
        block,
        index === 0 ? (previous?.endOffset ?? 0) : 0,
        index === between.length - 1 ? line.startOffset : undefined,
      ),
    )
    if (at < lines.length - 1) return { ...line, contextBefore }
    return { ...line, contextBefore, contextAfter: [pieceOf(blocks[own]!, line.endOffset)] }
  })
}

function pieceOf({ node, ordinal }: NumberedBlock, from: number, to?: number): ContextBlock {
  const block = { ...toStoredBlock(node), blockOrdinal: ordinal }
  return node.isTextblock ? cutStoredBlock(block, from, to) : block
}

/**
 * Takes from the text between two lines what their bubbles already say: the quotation marks, and a
 * bare name such as "Anna," after the earlier line or "Bob:" before the later one.
 */
export function trimDialogueContext(
  blocks: readonly ContextBlock[],
  leadingSpeakerName: string | undefined,
  trailingSpeakerName: string | undefined,
  trimStart = true,
  trimEnd = true,
): ContextBlock[] {
  // A text block left blank is dropped by returning an empty list; rules are kept although they
  // have no text.
  return blocks.flatMap((block, index) => {
    if (isRule(block.type)) return block
    const text = storedBlockText(block)
    const start = trimStart && index === 0 ? leadLength(text, leadingSpeakerName) : 0
    const rest = text.slice(start)
    const kept =
      trimEnd && index === blocks.length - 1 ? withoutTail(rest, trailingSpeakerName) : rest
    // `kept` is a prefix of `rest`, so adding `start` gives offsets in the uncut block. For `”
    // Anna, he left. “` the lead is 8 long and `he left.` remains, so the cut runs from 8 to 16.
    return kept.trim() ? cutStoredBlock(block, start, start + kept.length) : []
  })
}

/**
 * Makes a dot or bracket in a name match itself. The hyphen is left alone because escaping it here
 * would be a syntax error under the `u` flag.
 */
const literal = (name: string) => name.replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&')

function leadLength(text: string, name: string | undefined): number {
  // The name must be followed by punctuation or the end of the text, so "Anna, " is removed but
  // "Anna smiled" stays. The whole group is optional, so the pattern matches any text, if need be
  // with length 0.
  const attribution = name ? `(?:${literal(name)}(?:[,.!?;:]+\\s*|$))?` : ''
  return new RegExp(`^[”"—–]?\\s*${attribution}`, 'iu').exec(text)![0].length
}

function withoutTail(text: string, name: string | undefined): string {
  const rest = text.replace(/[“"]$|[—–]\s*$/, '').trimEnd()
  if (!name) return rest
  // The name goes only if it is all that is left or follows the end of a sentence: "He sat. Bob:"
  // becomes "He sat.", while "He looked at Bob" is unchanged.
  return rest.replace(new RegExp(`(?:^|(?<=[.!?])\\s+)${literal(name)}[,:]?$`, 'iu'), '')
}
