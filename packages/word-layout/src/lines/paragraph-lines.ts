/*
 * Turns a paragraph into lines with their height, text, markers and drawings. paragraphLines
 * answers from the cache where it can; otherwise breakIntoLines makes the tokens, lets fillLine
 * take what fits on each line, and has heightOfLine measure what was taken. Lines are made in
 * order from the first, because the room, the line spacing and the starting token of a line depend
 * on those before it.
 */
import type { LayoutParagraph, LineSpacing, RunFont } from '../model'
import { remember } from '../utils'
import { fillLine, type Span } from './fill-line'
import { addBoxMetrics, addPieceMetrics, lineHeight, NO_METRICS } from './line-height'
import type { Line, Measuring } from './measuring'
import { isPageItem, type Token, tokenize } from './tokens'

/** Each applies from its line on: a paragraph may go on in a column of another width. */
export type Widths = readonly { readonly from: number; readonly width: number }[]

/** The room of lines beside drawings, by line index. */
export type Rooms = ReadonlyMap<number, Span>

const NO_ROOMS: Rooms = new Map()

/**
 * The cache knows a paragraph by identity and its lines by widths and rooms alone. A paragraph
 * changed in place, or another measurer with the same cache, would get the old lines back.
 */
export function paragraphLines(
  paragraph: LayoutParagraph,
  width: number | Widths,
  measuring: Measuring,
  rooms = NO_ROOMS,
): readonly Line[] {
  const widths = typeof width === 'number' ? [{ from: 0, width }] : width
  const roomOf = (line: number) =>
    rooms.get(line) ??
    indentedSpan(paragraph, line, widths.findLast(({ from }) => from <= line)!.width)
  const breakLines = () => breakIntoLines(paragraph, roomOf, measuring)
  // The cache outlives a pass, while the text of a page item can differ between passes.
  if (paragraph.items.some(item => isPageItem(item) || item.type === 'textBox')) return breakLines()
  const key = [
    ...widths.map(entry => `${entry.from}:${entry.width}`),
    ...[...rooms].map(([line, { start, end }]) => `${line}:${start}-${end}`),
  ].join(' ')
  return remember(
    remember(measuring.lineCache, paragraph, () => new Map<string, readonly Line[]>()),
    key,
    breakLines,
  )
}

/**
 * A negative first-line indent hangs: with a left indent of 36 and -18 for the first line, that
 * line starts at 18 and the others at 36.
 */
export function indentedSpan({ format }: LayoutParagraph, line: number, width: number): Span {
  const first = line === 0 ? (format.firstLineIndent ?? 0) : 0
  return { start: (format.indentLeft ?? 0) + first, end: width - (format.indentRight ?? 0) }
}

function breakIntoLines(
  paragraph: LayoutParagraph,
  roomOf: (line: number) => Span,
  measuring: Measuring,
): Line[] {
  const tokenized = tokenize(paragraph, measuring)
  const reasons = paragraph.unsupported
    ? [paragraph.unsupported, ...tokenized.reasons]
    : tokenized.reasons
  // A copy, because fillLine replaces a word that is too long with its two parts in this list.
  const tokens = [...tokenized.tokens]
  const lines: Line[] = []
  let spacing = paragraph.format.lineSpacing
  // Runs at least once, so a paragraph without tokens still gets a line.
  for (let from = 0, goesOn = true; goesOn; ) {
    const room = roomOf(lines.length)
    const { next, end } = fillLine({ paragraph, measuring, tokens }, from, room)
    const taken = tokens.slice(from, next)
    const last = taken.at(-1)
    // the paragraph's mark stays on the page of a page break before it, but gets a line after any other break
    goesOn = next < tokens.length || (last?.kind === 'break' && last.breaks !== 'page')
    const markers = taken.flatMap(token => (token.kind === 'marker' ? [token.name] : []))
    // The spacing found here stays for later lines. The wrapping object lets a marker set the
    // spacing back to undefined, which a plain ?? on the spacing would ignore.
    spacing = (
      paragraph.format.lineSpacingFrom?.findLast(({ marker }) => markers.includes(marker)) ?? {
        lineSpacing: spacing,
      }
    ).lineSpacing
    const {
      height,
      spacingBelow = 0,
      unsupported,
    } = heightOfLine(taken, paragraph, spacing, measuring)
    lines.push({
      height,
      spacingBelow,
      markers,
      reasons: unsupported ? [...reasons, unsupported] : reasons,
      text: taken
        .map(token => ('text' in token ? token.text : token.kind === 'box' ? '\ufffc' : ''))
        .join(''),
      textWidth: end - room.start,
      drawings: taken.flatMap(token => (token.kind === 'drawing' ? [token.item] : [])),
      breakAfter: last?.kind === 'break' && last.breaks !== 'line' ? last.breaks : undefined,
    })
    from = next
  }
  return lines
}

/** Spaces and tabs do not make a line taller. A line without text is as tall as its break or the paragraph's mark. */
function heightOfLine(
  tokens: readonly Token[],
  paragraph: LayoutParagraph,
  spacing: LineSpacing | undefined,
  { measurer }: Measuring,
) {
  let metrics = NO_METRICS
  let measured: RunFont | undefined
  for (const token of tokens) {
    if (token.kind === 'box') metrics = addBoxMetrics(metrics, token.ascent, token.descent)
    // Neighbouring words that share a font object add nothing new, as the font's own text is
    // measured, not the token's.
    if (token.kind !== 'word' || token.font === measured) continue
    measured = token.font
    metrics = addPieceMetrics(metrics, token.font, measurer, token.font.text)
  }
  if (metrics.tallest === 0) {
    const last = tokens.at(-1)
    const empty = addPieceMetrics(
      metrics,
      last?.kind === 'break' ? last.font : paragraph.markFont,
      measurer,
    )
    // Beside a picture without text, the mark may raise the line but not deepen it.
    metrics = metrics.picture > 0 ? { ...empty, descent: metrics.descent } : empty
  }
  return lineHeight(metrics, spacing, paragraph.grid?.linePitch)
}
