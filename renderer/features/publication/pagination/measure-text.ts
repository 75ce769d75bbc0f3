import {
  layoutNextRichInlineLineRange,
  materializeRichInlineLineRange,
  measureRichInlineStats,
  prepareRichInline,
  type RichInlineLine,
} from '@chenglou/pretext/rich-inline'
import { keepSignsWithWords, WORD_JOINER } from '@shared/typography/signs-with-words'
import { stripSoftHyphens } from '@shared/typography/soft-hyphen'
import { type Font, type InlineRun, runFont } from '../blocks/inline-runs'
import type { Measurer } from './page-records'

/**
 * Text is measured this many times larger than it is drawn. At reading sizes a screen rounds the
 * widths of letters, which paper does not.
 */
const SCALE = 10

/** A tab is drawn as this, since a line that is drawn alone has no tab stops to follow. */
const TAB = '    '

/** Justified text leaves a line that is emptier than this as it is, such as one before a long address. */
const LEAST_FILLED = 3 / 4

const scaledFont = ({ isItalic, fontWeight, fontSizePx, fontFamily }: Font) =>
  `${isItalic ? 'italic ' : ''}${fontWeight} ${fontSizePx * SCALE}px ${fontFamily}`

function prepare(runs: readonly InlineRun[], block: Font, language = '') {
  const items = runs.map((run, index) => {
    const font = runFont(run, block)
    return {
      text: joinToWords(run, language, runs[index - 1]?.text).replaceAll('\t', TAB),
      font: scaledFont(font),
      letterSpacing: font.letterSpacingPx * SCALE,
    }
  })
  return { items, prepared: prepareRichInline(items, { whiteSpace: 'pre-wrap' }) }
}

/** Keeps the mark of a note, a dash without a space beside it, and French signs on the line of their word. */
function joinToWords({ text, marks }: InlineRun, language: string, textBefore = ''): string {
  const isNoteMark = marks.includes('superscript') && /\S$/.test(textBefore)
  return (isNoteMark ? WORD_JOINER : '') + keepSignsWithWords(text, language, textBefore)
}

export const breakLines: Measurer['breakLines'] = (runs, font, widthOf, language) => {
  const { items, prepared } = prepare(runs, font, language)
  const lines: RichInlineLine[] = []
  for (;;) {
    const range = layoutNextRichInlineLineRange(
      prepared,
      Math.max(1, widthOf(lines.length)) * SCALE,
      lines.at(-1)?.end,
    )
    if (!range) break
    lines.push(materializeRichInlineLineRange(prepared, range))
  }
  if (lines.length === 0) return [{ runs: [], isClosed: true }]
  return lines.map(({ fragments, width }, index) => {
    const last = fragments.at(-1)
    const endsInBreak =
      !last || items[last.itemIndex]!.text.slice(last.sourceEnd - 1, last.sourceEnd) === '\n'
    const pieces = fragments.map(({ itemIndex, text }) => ({
      ...runs[itemIndex]!,
      text: stripSoftHyphens(text).replaceAll(WORD_JOINER, '').replaceAll('\n', ''),
    }))
    return {
      runs: withoutTrailingSpace(pieces),
      isClosed:
        endsInBreak || index === lines.length - 1 || width < widthOf(index) * SCALE * LEAST_FILLED,
    }
  })
}

export const widthOf: Measurer['widthOf'] = (run, font) =>
  measureRichInlineStats(prepare([run], font).prepared, Number.MAX_SAFE_INTEGER).maxLineWidth /
  SCALE

export const descentOf: Measurer['descentOf'] = (run, block) => {
  const context = new OffscreenCanvas(1, 1).getContext('2d')!
  context.font = scaledFont(runFont(run, block))
  return context.measureText(run.text).actualBoundingBoxDescent / SCALE
}

/** Removes the space at the end of a line, which would shift centred and justified text. */
function withoutTrailingSpace(runs: readonly InlineRun[]): InlineRun[] {
  const end = runs.findLastIndex(({ text }) => text.trim() !== '')
  return runs
    .slice(0, end + 1)
    .map((run, index) => (index === end ? { ...run, text: run.text.trimEnd() } : run))
}
