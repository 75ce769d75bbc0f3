/*
 * Breaks a paragraph into lines beside drawings and gathers the lines into rows. Line breaks
 * depend on the room each line has, and that room depends on how tall and how far down the lines
 * are, so layRows goes round: it breaks lines with the rooms it knows, lets rowsOf walk them down
 * the column, and starts again with the rooms found there. The result carries lines, rows and
 * rooms together with the reasons why it may be inexact.
 */
import type { Span } from '../lines/fill-line'
import type { Line, Measuring } from '../lines/measuring'
import { indentedSpan, paragraphLines, type Rooms, type Widths } from '../lines/paragraph-lines'
import type { Column, LayoutParagraph, Reason } from '../model'
import { largest, TOLERANCE } from '../utils'
import { type LineRoom, lineSpans } from './line-spans'
import type { PlacedDrawing } from './pass'

/** A paragraph, or its rest from line `first`, that is to start at `top` in a column. */
export type Flow = Readonly<{
  paragraph: LayoutParagraph
  column: Column
  widths: Widths
  /** Those of the lines before `first`. */
  rooms: Rooms
  first: number
  top: number
  /** Lines below this are left for the next column, and get no room beside drawings. */
  bottom: number
}>

/** Lines that stand side by side where a drawing splits the room; one line elsewhere. */
export type Row = Readonly<{ first: number; count: number; top: number; height: number }>

export type Laid = Readonly<{
  lines: readonly Line[]
  /**
   * A row's `first` is an index into `lines`, and `count` says how many lines share its top.
   */
  rows: readonly Row[]
  /**
   * Keyed by line index, with starts and ends measured from the column's left edge rather than the
   * page's.
   */
  rooms: Rooms
  reasons: readonly Reason[]
}>

/**
 * Breaks and rooms can swing between two answers without end, so the rounds are limited.
 */
const MOST_TRIES = 24

/** Rooms change where lines break, and lines change which room they meet: repeats until both agree. */
export function layRows(
  flow: Flow,
  drawings: readonly PlacedDrawing[],
  measuring: Measuring,
): Laid {
  // A drawing that ends at or above the first line can't narrow a line further down.
  const near = drawings.filter(({ keepOut }) => keepOut.bottom > flow.top)
  let rooms = flow.rooms
  for (let tries = 1; ; tries++) {
    const lines = paragraphLines(flow.paragraph, flow.widths, measuring, rooms)
    const laid = rowsOf(lines, flow, near, measuring)
    if (agree(laid.rooms, rooms, lines.length)) return laid
    // Gives back the rooms that these lines were broken with, not the newer ones, so that lines
    // and rooms still belong together.
    if (tries === MOST_TRIES)
      return { ...laid, rooms, reasons: ["lines beside a drawing that don't settle"] }
    rooms = laid.rooms
  }
}

function agree(a: Rooms, b: Rooms, lineCount: number): boolean {
  const isSame = (line: number) =>
    line >= lineCount ||
    (a.get(line)?.start === b.get(line)?.start && a.get(line)?.end === b.get(line)?.end)
  return [...a.keys(), ...b.keys()].every(isSame)
}

function rowsOf(
  lines: readonly Line[],
  flow: Flow,
  drawings: readonly PlacedDrawing[],
  measuring: Measuring,
): Laid {
  // A copy, so that the rooms of lines before `first` are kept and the flow's own map stays
  // unchanged for the next round.
  const rooms = new Map(flow.rooms)
  const rows: Row[] = []
  const reasons: Reason[] = []
  let top = flow.top
  let hasMovedEmptyLines = false
  for (let first = flow.first; first < lines.length; ) {
    const isOnPage = top + lines[first]!.height <= flow.bottom
    const { spans, beside, below, height, reason } = roomOfRow(
      lines,
      first,
      top,
      flow,
      isOnPage ? drawings : [],
      measuring,
    )
    if (reason) reasons.push(reason)
    // An empty line beside a drawing goes below it if more lines follow its row. This happens once
    // per walk; a later empty line may stay beside a drawing. Moving down because no span was left
    // doesn't use up that one time.
    const movesEmptyLines =
      beside.length > 0 &&
      !hasMovedEmptyLines &&
      lines[first]!.text === '' &&
      first + spans.length < lines.length
    if (spans.length === 0 || movesEmptyLines) {
      hasMovedEmptyLines ||= spans.length > 0
      top = below
      continue
    }
    // The last row may have more spans than lines left: with two spans and one line, the second
    // span stays empty.
    const used = spans.slice(0, lines.length - first)
    if (beside.length > 0)
      for (const [index, span] of used.entries())
        rooms.set(first + index, shifted(span, -flow.column.start))
    rows.push({ first, count: used.length, top, height })
    first += used.length
    top += height
  }
  if (rooms.size > 0 && flow.paragraph.grid?.characterRoom) {
    reasons.push(
      'a line beside a drawing on a grid that snaps to characters in columns of different widths',
    )
  }
  return { lines, rows, rooms, reasons }
}

const shifted = ({ start, end }: Span, by: number): Span => ({ start: start + by, end: end + by })

/** A row is as tall as its tallest line, and a taller row may meet more drawings. */
function roomOfRow(
  lines: readonly Line[],
  first: number,
  top: number,
  { paragraph, column }: Flow,
  drawings: readonly PlacedDrawing[],
  { settings }: Measuring,
) {
  const whole = shifted(indentedSpan(paragraph, first, column.width), column.start)
  // If the first line is 12 tall and its neighbour 20, the search is repeated with 20, which may
  // reach another drawing and change the spans. The height never shrinks again, so this ends.
  for (let height = lines[first]!.height; ; ) {
    const found = lineSpans(drawings, top, height, whole)
    const room = settings.compatibilityMode < 15 ? byOlderRules(found) : found
    const tallest = largest(lines.slice(first, first + room.spans.length).map(line => line.height))
    if (tallest <= height + TOLERANCE) return { reason: undefined, ...room, height }
    height = tallest
  }
}

const LEAST_GAP_BESIDE_OLD_FRAMES = 72
const LEAST_KNOWN_OLD_GAP = 36

/**
 * Beside a frame, gaps under 72 are dropped, and a row left with no span is moved down by rowsOf.
 * Beside other drawings each gap stays, but one under 36 adds a reason: a gap of 50 is used
 * silently, one of 30 is used and reported.
 */
function byOlderRules(room: LineRoom): LineRoom & { reason?: Reason } {
  if (room.beside.length === 0 || room.spans.length === 0) return room
  const least = room.beside.some(({ drawing }) => drawing.frame) ? LEAST_GAP_BESIDE_OLD_FRAMES : 0
  const spans = room.spans.filter(({ start, end }) => end - start >= least)
  const reason =
    spans.length === 0
      ? 'a line whose only room is a gap beside a frame that Word 2010 and before leave empty, in a document in compatibility mode'
      : spans.some(({ start, end }) => end - start < LEAST_KNOWN_OLD_GAP)
        ? 'a line beside a drawing or frame in a gap narrower than Word was seen putting text in, in a document in compatibility mode'
        : undefined
  return { ...room, spans, reason }
}
