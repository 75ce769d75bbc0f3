/*
 * Finds how narrow and how wide a paragraph can usefully be, from one list of tokens. The minimum
 * comes from the widest stretch that may not be broken, the maximum from filling lines with no
 * limit on their width. The maximum starts at the minimum, so it is never the smaller one.
 */
import type { LayoutParagraph } from '../model'
import { fillLine } from './fill-line'
import type { Measuring } from './measuring'
import { indentedSpan } from './paragraph-lines'
import { type Token, tokenize } from './tokens'

/** `min` is the least width at which no word overflows, `max` the width at which nothing wraps. */
export type WidthRange = { readonly min: number; readonly max: number }

export function paragraphWidthRange(paragraph: LayoutParagraph, measuring: Measuring): WidthRange {
  const tokens = [...tokenize(paragraph, measuring).tokens]
  const right = paragraph.format.indentRight ?? 0
  const min = widestWord(tokens, paragraph) + right
  let max = min
  for (let from = 0; from < tokens.length; ) {
    const { next, end } = fillLine(
      { paragraph, measuring, tokens },
      from,
      indentedSpan(paragraph, from, Number.POSITIVE_INFINITY),
    )
    max = Math.max(max, end + right)
    from = next
  }
  return { min, max }
}

/** Where the widest word ends when each starts a line. */
function widestWord(tokens: readonly Token[], paragraph: LayoutParagraph): number {
  let widest = 0
  let end: number | undefined
  for (const token of tokens) {
    if (token.kind !== 'word' && token.kind !== 'box') continue
    // A border of unknown width has a `room` of NaN, which `||` turns into 0.
    const border = (token.kind === 'word' && token.font.border?.room) || 0
    const goesOn = end !== undefined && token.kind === 'word' && !token.mayBreakBefore
    // Parts that may not be separated add up: 20 and then 15 end at 35. The 0 or 1 tells the first
    // line, with its own indent, from later ones.
    const start = goesOn
      ? end!
      : indentedSpan(paragraph, end === undefined ? 0 : 1, 0).start + border
    end = start + token.width
    widest = Math.max(widest, end + border)
  }
  return widest
}
