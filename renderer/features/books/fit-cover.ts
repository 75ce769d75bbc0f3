import type { BookShape } from './book-shape'

export const HINGE_PX = 9
const GAP_PX = 8
const TITLE_LINE_PX = 22.5
const CAPTION_PX = 12
const MOST_TITLE_LINES = 5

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
    const titleLines = Math.min(MOST_TITLE_LINES, Math.floor((room - taken) / TITLE_LINE_PX))
    return { showsEmblem, showsRule, titleLines }
  }
  const fit = [attempt(hasEmblem, hasRule), attempt(false, hasRule), attempt(false, false)].find(
    ({ titleLines }) => titleLines >= 1,
  ) ?? { showsEmblem: false, showsRule: false, titleLines: 1 }
  return { innerWidth, inset, emblemSize, ruleWidth, ruleHeight, ...fit }
}

const LETTER_WIDTH_EM = 0.55

/** 18 px, or less where that keeps the title's longest word on one line. */
export function coverTitleSize(title: string, width: number): number {
  const longest = Math.max(...title.split(/[\s-]/).map(word => word.length))
  const fitting = width / (longest * LETTER_WIDTH_EM)
  return fitting < 11 ? 16 : Math.min(18, fitting)
}
