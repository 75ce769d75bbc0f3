import type { Calendar, Era } from '@shared/calendar/calendar'
import { computeEraRanges, findEra } from '@shared/calendar/eras'
import { clamp } from '@shared/utils/clamp'

/** One stretch of the axis: the absolute years from `start` up to, but not including, `valueEnd`. */
export type EraRow = {
  readonly era: Era | undefined
  readonly start: number
  readonly valueEnd: number
  /** Where the row lies on the render coordinate, which is in years and starts at 0. */
  readonly renderStart: number
  readonly renderEnd: number
}

const PADDING_SHARE = 0.05
const YEARS_WITHOUT_DATES = 100

/**
 * The rows cover the dated years with some room around them, cut where the era changes: a long era
 * without dates must not squeeze the story into a corner. Without dates they cover the eras.
 */
export function buildEraRows(datedYears: readonly number[], calendar: Calendar): EraRow[] {
  const eraEdges = computeEraRanges(calendar)
    .flatMap(({ start, end }) => [start, end === null ? null : end + 1])
    .filter(year => year !== null)
  const [first, last] =
    datedYears.length > 0 ? paddedSpan(datedYears, calendar) : spanOfEras(eraEdges)
  const skipsZero =
    !calendar.settings?.year_zero_exists && !datedYears.some(year => Math.floor(year) === 0)
  const cuts = [...new Set([first, last, ...eraEdges, ...(skipsZero ? [0, 1] : [])])]
    .filter(year => first <= year && year <= last)
    .sort((a, b) => a - b)

  const rows: EraRow[] = []
  for (const [index, valueEnd] of cuts.slice(1).entries()) {
    const start = cuts[index]!
    if (start === 0 && skipsZero) continue
    const era = findEra(start, calendar)
    const previous = rows.at(-1)
    const renderStart = previous?.renderEnd ?? 0
    const renderEnd = renderStart + valueEnd - start
    const continues = previous && previous.era === era && previous.valueEnd === start
    if (continues) rows[rows.length - 1] = { ...previous, valueEnd, renderEnd }
    else rows.push({ era, start, valueEnd, renderStart, renderEnd })
  }
  return rows
}

/** The room on each side ends where the era of the outermost date ends. */
function paddedSpan(years: readonly number[], calendar: Calendar): [number, number] {
  const first = Math.floor(years.reduce((a, b) => Math.min(a, b)))
  const last = Math.floor(years.reduce((a, b) => Math.max(a, b)))
  const room = Math.ceil((last - first + 1) * PADDING_SHARE)
  const eraOf = (year: number) =>
    computeEraRanges(calendar).find(({ era }) => era === findEra(year, calendar))
  const floor = eraOf(first)?.start ?? (first > 0 ? 1 : first - room)
  return [Math.max(first - room, floor), Math.min(last + room, eraOf(last)?.end ?? last + room) + 1]
}

function spanOfEras(edges: readonly number[]): [number, number] {
  const first = Math.min(1, ...edges)
  return [first < 1 ? first - YEARS_WITHOUT_DATES : 1, Math.max(1, ...edges) + YEARS_WITHOUT_DATES]
}

export const eraRowContains = (row: EraRow, value: number) =>
  row.start <= value && value < row.valueEnd

export const eraRowRenderPosition = (row: EraRow, value: number) =>
  row.renderStart + clamp(value, row.start, row.valueEnd) - row.start

export const eraRowValueAt = (row: EraRow, render: number) =>
  row.start + clamp(render, row.renderStart, row.renderEnd) - row.renderStart
