/*
 * Reads the place and size of text frames and moves framed paragraphs and floating tables out of
 * the flow. They wait in a list until an ordinary block comes, which then receives them as leading
 * drawing items. Neighbouring paragraphs with equal frame attributes share one drawing. Entries
 * left waiting at the end return to the flow, so the caller passes one section at a time.
 */
import { markersIn, withLeadingItems } from '../markers'
import {
  type DrawingPosition,
  type FloatingDrawing,
  type LayoutBlock,
  type LayoutItem,
  type LayoutParagraph,
  NO_SIDES,
  type Reason,
  type TextFrame,
} from '../model'
import { twips, type XmlElement } from '../package/xml'
import { isReason } from '../utils'
import { borderRoom } from './borders'

const HEIGHT_RULES = ['exact', 'atLeast', 'auto']

/** Frames and floating tables name their place alike, in attributes of different names. */
export function readFramePosition(
  text: 'column' | 'paragraph',
  anchor = 'text',
  align?: string,
  offset = 0,
): DrawingPosition | Reason {
  // The anchor `text` means the column across and the paragraph down, which is why the caller
  // names it.
  const from = anchor === 'text' ? text : anchor
  if (![text, 'margin', 'page'].includes(from))
    return "a text frame placed against what isn't followed yet"
  // An alignment is passed over when it is `inline` or measured from the paragraph; the offset
  // then decides.
  const isAligned = align !== undefined && align !== 'inline' && from !== 'paragraph'
  return isAligned ? { from, align } : { from, offset }
}

export function readTextFrameProperties(element: XmlElement): TextFrame | Reason {
  const { attributes } = element
  const heightRule = attributes['w:hRule'] ?? 'atLeast'
  if (!HEIGHT_RULES.includes(heightRule)) return 'a text frame of a height rule not yet followed'
  const horizontal = readFramePosition(
    'column',
    attributes['w:hAnchor'],
    attributes['w:xAlign'],
    twips(element, 'w:x'),
  )
  if (isReason(horizontal)) return horizontal
  const vertical = readFramePosition(
    'paragraph',
    attributes['w:vAnchor'],
    attributes['w:yAlign'],
    twips(element, 'w:y'),
  )
  if (isReason(vertical)) return vertical
  // A drop cap in the margin overrules the horizontal place, which must still be one that can be
  // read.
  const isInMargin = attributes['w:dropCap'] === 'margin'
  // Sorting makes the key independent of the order of attributes, so equal frames compare equal. A
  // width of 0 becomes undefined, which later makes the frame fit its content.
  return {
    key: JSON.stringify(Object.entries(attributes).sort()),
    width: twips(element, 'w:w') || undefined,
    height: twips(element, 'w:h') ?? 0,
    heightRule,
    horizontal: isInMargin ? { from: 'leftMargin', align: 'right' } : horizontal,
    vertical,
    wrap: attributes['w:wrap'],
    across: twips(element, 'w:hSpace') ?? 0,
    down: twips(element, 'w:vSpace') ?? 0,
  }
}

type Entry = { readonly block: LayoutBlock }

/**
 * A framed paragraph that already has a reason against it counts as an ordinary block, so it stays
 * in the flow and can take the waiting ones.
 */
const frameOf = (block: LayoutBlock) =>
  block.type === 'paragraph' && !block.unsupported ? block.frame : undefined
const floatOf = (block: LayoutBlock) => (block.type === 'table' ? block.float : undefined)

/**
 * Turns framed paragraphs and floating tables into drawings of the block after them, within one
 * section. Those that have no block to hold on to stay in the flow.
 */
export function anchorTextFrames<Listed extends Entry>(entries: readonly Listed[]): Listed[] {
  const result: Listed[] = []
  let waiting: Listed[] = []
  for (const entry of entries) {
    const { block } = entry
    // Everything that waits goes back into the flow with a reason, and the floating table then
    // starts waiting on its own.
    if (floatOf(block) && waiting.some(each => frameOf(each.block))) {
      const unsupported = 'a text frame before a table that text flows around'
      result.push(...waiting.map(each => ({ ...each, block: { ...each.block, unsupported } })))
      waiting = []
    }
    if (frameOf(block) || floatOf(block)) waiting.push(entry)
    else {
      result.push(
        waiting.length > 0
          ? {
              ...entry,
              block: anchor(
                waiting.map(each => each.block),
                block,
              ),
            }
          : entry,
      )
      waiting = []
    }
  }
  return [...result, ...waiting]
}

/**
 * Only neighbours are grouped: frames with keys A, A, B, A make three drawings. A table has no
 * frame, so it always gets a group of its own.
 */
function anchor(floating: readonly LayoutBlock[], block: LayoutBlock): LayoutBlock {
  const groups: LayoutBlock[][] = []
  for (const each of floating) {
    const group = groups.at(-1)
    if (group && frameOf(each) && frameOf(each)?.key === frameOf(group[0]!)?.key) group.push(each)
    else groups.push([each])
  }
  const drawings = groups.map((group): LayoutItem => {
    const first = group[0]!
    const drawing =
      first.type === 'table' ? { ...first.float!, table: first } : frameDrawing(first, group)
    return { type: 'drawing', drawing }
  })
  // Markers inside the floating blocks are put on the block as well, ahead of the drawings.
  return withLeadingItems(block, [...markersIn(floating), ...drawings])
}

function frameDrawing(
  { frame, format }: LayoutParagraph,
  blocks: readonly LayoutBlock[],
): FloatingDrawing {
  // The frame is there because a group that doesn't start with a table starts with a paragraph
  // that `frameOf` accepted.
  const { width, height, heightRule, horizontal, vertical, wrap, across, down } = frame!
  // The borders of the first paragraph decide the inset for the whole group.
  const inset = {
    ...NO_SIDES,
    left: borderRoom(format.borderLeft) || 0,
    right: borderRoom(format.borderRight) || 0,
  }
  // Any other wrap, also a missing one, lets text flow beside the frame.
  return {
    wrap: wrap === 'notBeside' || wrap === 'none' ? 'topAndBottom' : 'square',
    side: 'bothSides',
    width: width ?? 0,
    height,
    horizontal,
    vertical,
    effects: NO_SIDES,
    distances: { top: down, bottom: down, left: across, right: across },
    mayOverlap: true,
    frame: { blocks, inset, fitsWidth: width === undefined, heightRule },
  }
}
