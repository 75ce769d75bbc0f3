/** The space around a paragraph, in points. */
export type ParagraphSpace = { readonly spaceAbove: number; readonly spaceBelow: number }

/** In points: a line of ordinary text. */
const LINE = 12

/**
 * Some writers part scenes only by the space above a paragraph. Returns the indexes of the blocks above which it looks
 * like a blank line; only paragraphs of prose have a space here. A passage that has it above each paragraph gets one
 * before it.
 */
export function findSceneGaps(spaces: readonly (ParagraphSpace | undefined)[]): Set<number> {
  const gaps = spaces.map((space, at) => gapBetween(spaces[at - 1], space))
  const known = gaps.filter(gap => gap !== undefined).sort((one, other) => one - other)
  const usual = known[Math.floor(known.length / 2)] ?? 0
  const isOpen = (at: number) => (gaps[at] ?? 0) >= usual + LINE
  // two in a row are around a scene of one paragraph
  const isInPassage = (at: number) => isOpen(at - 1) && (isOpen(at - 2) || isOpen(at + 1))
  return new Set([...gaps.keys()].filter(at => isOpen(at) && !isInPassage(at)))
}

/**
 * Nothing beside anything but prose: there is room anyway. A paragraph with as much space below it begins no scene: it
 * was pasted from a web page.
 */
function gapBetween(above?: ParagraphSpace, below?: ParagraphSpace): number | undefined {
  if (!above || !below) return undefined
  return Math.max(0, below.spaceAbove - Math.max(above.spaceBelow, below.spaceBelow))
}
