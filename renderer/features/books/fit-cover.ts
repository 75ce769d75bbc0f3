import type { BookShape } from './book-shape'

export const HINGE_PX = 9
const GAP_PX = 8
const TITLE_LINE_PX = 22.5
const CAPTION_PX = 12
const MOST_TITLE_LINES = 5
const TITLE_SIZES = [18, 17, 16, 15, 14, 13, 12, 11]
const SMALLEST_TITLE = 11
const LINE_HEIGHT = TITLE_LINE_PX / 18
const LETTER_WIDTH_EM = 0.55

type Pieces = {
  readonly hasEmblem: boolean
  readonly hasRule: boolean
  readonly isInSeries: boolean
}

/** Sizes of a drawn cover. Where the title has no line left, the emblem gives way, then the rule. */
export function fitBookCoverContent(shape: BookShape, { hasEmblem, hasRule, isInSeries }: Pieces) {
  const innerWidth = shape.width - HINGE_PX
  const inset = 0.14 * innerWidth
  const emblemSize = Math.min(44, 0.28 * innerWidth)
  const ruleWidth = 0.57 * innerWidth
  const ruleHeight = Math.min(18, 0.2 * ruleWidth)
  const room = shape.height - 2 * inset - (isInSeries ? 2 * (CAPTION_PX + GAP_PX) : 0)
  const attempt = (showsEmblem: boolean, showsRule: boolean) => {
    const taken = (showsEmblem ? emblemSize + GAP_PX : 0) + (showsRule ? ruleHeight + GAP_PX : 0)
    const titleHeight = Math.min(MOST_TITLE_LINES * TITLE_LINE_PX, room - taken)
    return { showsEmblem, showsRule, titleHeight }
  }
  const fit = [attempt(hasEmblem, hasRule), attempt(false, hasRule), attempt(false, false)].find(
    ({ titleHeight }) => titleHeight >= TITLE_LINE_PX,
  ) ?? { showsEmblem: false, showsRule: false, titleHeight: TITLE_LINE_PX }
  return { innerWidth, inset, emblemSize, ruleWidth, ruleHeight, ...fit }
}

/** The largest size at which the whole title fits, if possible without breaking a word. */
export function fitCoverTitle(title: string, width: number, height: number) {
  const words = title.split(/\s+/).map(word => word.length)
  const fits = (size: number, mayBreakWords: boolean) => {
    const letters = Math.floor(width / (size * LETTER_WIDTH_EM))
    return (
      (mayBreakWords || Math.max(...words) <= letters) &&
      countLines(words, letters) * size * LINE_HEIGHT <= height
    )
  }
  const fontSize =
    TITLE_SIZES.find(size => fits(size, false)) ??
    TITLE_SIZES.find(size => fits(size, true)) ??
    SMALLEST_TITLE
  return { fontSize, lines: Math.max(1, Math.floor(height / (fontSize * LINE_HEIGHT))) }
}

function countLines(words: readonly number[], letters: number): number {
  let lines = 0
  let free = 0
  for (const word of words) {
    if (word < free) {
      free -= word + 1
      continue
    }
    const needed = Math.ceil(word / letters)
    lines += needed
    free = needed * letters - word
  }
  return lines
}
