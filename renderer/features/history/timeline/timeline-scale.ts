import type { Revision } from '@pages/foundation/data/history/document-history'
import { formatMediumDate } from '@pages/foundation/format/dates'
import type { HistorySession } from './sessions'

/** In percent of the track's width. Saves are spaced by their order, not by their time. */
export const timelinePosition = (index: number, count: number) =>
  count > 1 ? (index / (count - 1)) * 100 : 0

/** In a box of 100 by 100, with y growing downwards. */
export type GraphPoint = { readonly x: number; readonly y: number }

/** About one for every two pixels of the widest track. */
const GRAPH_COLUMNS = 500

export function wordCountGraph(revisions: readonly Pick<Revision, 'wordCount'>[]) {
  const counts = revisions.map(({ wordCount }) => wordCount)
  const maxWords = roundUp(counts.reduce((most, count) => Math.max(most, count), 10))
  const points = indexesToDraw(counts).map(
    (index): GraphPoint => ({
      x: timelinePosition(index, counts.length),
      y: 100 - (counts[index]! / maxWords) * 100,
    }),
  )
  return { maxWords, points }
}

/** To two significant digits. */
function roundUp(count: number) {
  const unit = 10 ** (String(count).length - 2)
  return Math.ceil(count / unit) * unit
}

/** Of saves that share a column, the lowest and the highest: one save that lost a chapter must show. */
function indexesToDraw(counts: readonly number[]): number[] {
  if (counts.length === 0) return []
  const perColumn = Math.ceil(counts.length / GRAPH_COLUMNS)
  const indexes = new Set([0, counts.length - 1])
  for (let start = 0; start < counts.length; start += perColumn) {
    const column = counts.slice(start, start + perColumn)
    indexes.add(start + column.indexOf(Math.min(...column)))
    indexes.add(start + column.indexOf(Math.max(...column)))
  }
  return [...indexes].sort((a, b) => a - b)
}

/** In percent of the track's width: room for one date. */
const DATE_MARKER_MIN_GAP = 21

export function dateMarkers(
  revisions: readonly Pick<Revision, 'createdAt'>[],
  sessions: readonly HistorySession[],
) {
  const markers: { readonly position: number; readonly text: string }[] = []
  for (const { startIndex } of sessions) {
    const position = timelinePosition(startIndex, revisions.length)
    const last = markers.at(-1)
    if (last && position - last.position < DATE_MARKER_MIN_GAP) continue
    const text = formatMediumDate(revisions[startIndex]!.createdAt)
    if (text !== last?.text) markers.push({ position, text })
  }
  return markers
}
