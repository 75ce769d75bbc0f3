import type { BookShape } from './book-shape'

export const HINGE_PX = 9
const GAP_PX = 8
const TITLE_LINE_PX = 22.5
const CAPTION_PX = 12
const MOST_TITLE_LINES = 5
const TITLE_SIZES = [18, 17, 16, 15, 14, 13, 12, 11]
const SMALLEST_TITLE = 11
const LINE_HEIGHT = TITLE_LINE_PX / 18
const SPACE_EM = 0.3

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
  const words = title.split(/\s+/).map(widthInEm)
  const fits = (size: number, mayBreakWords: boolean) => {
    const line = width / size
    return (
      (mayBreakWords || Math.max(...words) <= line) &&
      countLines(words, line) * size * LINE_HEIGHT <= height
    )
  }
  const fontSize =
    TITLE_SIZES.find(size => fits(size, false)) ??
    TITLE_SIZES.find(size => fits(size, true)) ??
    SMALLEST_TITLE
  return { fontSize, lines: Math.max(1, Math.floor(height / (fontSize * LINE_HEIGHT))) }
}

/** Rather too much than too little: a word that is wider than its line is broken in the middle. */
function widthInEm(word: string): number {
  const count = (letters: RegExp) => word.match(letters)?.length ?? 0
  const wide = 0.16 * count(/[w\p{Lu}]/gu) + 0.25 * count(/[mMW]/g)
  return 0.57 * word.length + wide - 0.17 * count(/[fijlrst'’-]/g)
}

function countLines(words: readonly number[], line: number): number {
  let lines = 0
  let free = 0
  for (const word of words) {
    if (word <= free) {
      free -= word + SPACE_EM
      continue
    }
    const needed = Math.ceil(word / line)
    lines += needed
    free = needed * line - word - SPACE_EM
  }
  return lines
}
