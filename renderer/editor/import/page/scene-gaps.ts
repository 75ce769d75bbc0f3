/** In points. Only paragraphs of prose have it. */
type Space = { readonly above: number; readonly below: number } | undefined

/** In points: a line of ordinary text. */
const LINE = 12

/** By unit. Those of web pages count from the size of their text. */
const POINTS: Readonly<Partial<Record<string, number>>> = {
  pt: 1,
  px: 0.75,
  in: 72,
  cm: 72 / 2.54,
  em: 12,
  rem: 12,
}

/** Some writers part scenes only by the space above a paragraph. Adds the blank lines that it looks like. */
export function openSceneGaps(page: Document): void {
  const paragraphs = page.querySelectorAll(':not(li, td, th, blockquote) > p[style*="margin"]')
  for (const parent of new Set([...paragraphs].map(each => each.parentElement!))) {
    const blocks = [...parent.children]
    for (const at of findSceneGaps(blocks.map(spaceAround)))
      blocks[at]!.before(page.createElement('p'))
  }
}

const spaceAround = (block: Element): Space =>
  block instanceof HTMLParagraphElement && /\p{L}/u.test(block.textContent)
    ? { above: toPoints(block.style.marginTop), below: toPoints(block.style.marginBottom) }
    : undefined

const toPoints = (length: string) =>
  (Number.parseFloat(length) || 0) * (POINTS[length.replace(/^[-\d.]+/, '')] ?? 0)

/** A passage that has the space above each paragraph gets one blank line before it. */
function findSceneGaps(spaces: readonly Space[]): Set<number> {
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
function gapBetween(before: Space, next: Space): number | undefined {
  if (!before || !next) return undefined
  return Math.max(0, next.above - Math.max(before.below, next.below))
}
