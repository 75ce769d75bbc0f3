import type { Span } from '../lines/fill-line'
import type { Sides } from '../model'
import { TOLERANCE } from '../utils'
import type { PlacedDrawing } from './pass'

/** Word puts no text into a narrower gap. */
const LEAST_SPAN = 18

export const overlap = (a: Sides, b: Sides) =>
  Math.min(a.right, b.right) - Math.max(a.left, b.left) > TOLERANCE &&
  Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top) > TOLERANCE

export type LineRoom = Readonly<{
  /** From left to right, in page positions. None: the line must move down to `below`. */
  spans: readonly Span[]
  /** The drawings that narrow the line, and the nearest of their bottoms. */
  beside: readonly PlacedDrawing[]
  below: number
}>

export function lineSpans(
  drawings: readonly PlacedDrawing[],
  top: number,
  height: number,
  whole: Span,
): LineRoom {
  const band = { left: whole.start, right: whole.end, top, bottom: top + height }
  const beside = drawings.filter(({ keepOut }) => overlap(keepOut, band))
  const below = Math.min(...beside.map(({ keepOut }) => keepOut.bottom))
  if (beside.length === 0) return { spans: [whole], beside, below }
  let spans = [whole]
  for (const drawing of beside) {
    const taken = takenSpan(drawing, whole)
    spans = spans
      .flatMap(({ start, end }) => [
        { start, end: Math.min(end, taken.start) },
        { start: Math.max(start, taken.end), end },
      ])
      .filter(({ start, end }) => end - start >= LEAST_SPAN - TOLERANCE)
  }
  return { spans, beside, below }
}

/** The part of a line that a drawing keeps text out of. */
function takenSpan({ drawing: { wrap, side }, keepOut }: PlacedDrawing, whole: Span): Span {
  if (wrap === 'topAndBottom') return whole
  const widerSide = keepOut.left - whole.start >= whole.end - keepOut.right ? 'left' : 'right'
  const textSide = side === 'largest' ? widerSide : side
  return {
    start: textSide === 'right' ? whole.start : keepOut.left,
    end: textSide === 'left' ? whole.end : keepOut.right,
  }
}
