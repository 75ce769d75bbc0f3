import type { Block } from './write-blocks'

/** In points: a line of ordinary text. */
const LINE = 12
const BLANK_LINE: Block = { tag: 'p', html: '' }

/**
 * Some writers part scenes only by the space above a paragraph. It becomes the blank line that it looks like. A passage
 * that has it above each paragraph gets one before it.
 */
export function openSceneGaps(blocks: readonly Block[]): Block[] {
  const gaps = blocks.map((block, at) => gapBetween(blocks[at - 1], block))
  const known = gaps.filter(gap => gap !== undefined).sort((one, other) => one - other)
  const usual = known[Math.floor(known.length / 2)] ?? 0
  const isOpen = (at: number) => (gaps[at] ?? 0) >= usual + LINE
  // two in a row are around a scene of one paragraph
  const isInPassage = (at: number) => isOpen(at - 1) && (isOpen(at - 2) || isOpen(at + 1))
  return blocks.flatMap((block, at) =>
    isOpen(at) && !isInPassage(at) ? [BLANK_LINE, block] : [block],
  )
}

/**
 * Only between two paragraphs of prose: there is room beside everything else. One with as much space below it begins no
 * scene: it was pasted from a web page.
 */
function gapBetween(above: Block | undefined, below: Block): number | undefined {
  if (typeof above !== 'object' || typeof below !== 'object') return undefined
  if (!above.prose || !below.prose) return undefined
  const { spaceAbove, spaceBelow } = below.prose
  return Math.max(0, spaceAbove - Math.max(above.prose.spaceBelow, spaceBelow))
}
