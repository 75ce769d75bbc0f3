/*
 * Gives date entries their place on the axis and merges those that would coincide, before any
 * pixel is known. placeEventsOnEraRows runs first, because the era rows depend on all dates
 * together. splitConceptRows then shares the placed entries out between the main row and the
 * concept rows, and mergeIdenticalDates turns each share into events. The placed entries are
 * copied and not changed, so they can be split again for other concept rows.
 */
import type { ProjectDateEntry } from '@pages/foundation/data/attributes/attribute-dates'
import type { Calendar, DatePoint } from '@shared/calendar/calendar'
import { TIME_FIELDS } from '@shared/concepts/attribute-dates'
import { groupPairs } from '@shared/utils/group-pairs'
import { decimalYearOfDate } from './decimal-years'
import { buildEraRows, type EraRow, eraRowContains, eraRowRenderPosition } from './era-rows'

export type EntryDate = ProjectDateEntry['date']
export type DateSource = ProjectDateEntry['dateSources'][number]

/** An entry at its place on the axis. Nothing here depends on the zoom. */
export type PlacedEntry = Pick<
  ProjectDateEntry,
  'date' | 'concepts' | 'segments' | 'dateSources'
> & {
  readonly decimalYear: number
  readonly eraRowIndex: number
  readonly endEraRowIndex: number
  /**
   * In years from the start of the first row, without the pixel gaps between rows. If the rows are
   * -15 up to 0 and 1 up to 41, year 1 lies at 15.
   */
  readonly renderYear: number
  readonly renderEndYear: number
}

/** All entries of one row and side that have the same date. */
export type TimelineEvent = PlacedEntry & {
  readonly label: string
  readonly belowAxis: boolean
  /**
   * One pinned label among the merged sources is enough.
   */
  readonly isPinned: boolean
}

/**
 * Only the year decides whether there is a date. The month and the day may still be null in the
 * result.
 */
export function pointOf(date: EntryDate, side: 'start' | 'end'): DatePoint | null {
  const year = date[`${side}_year`]
  return year === null ? null : { year, month: date[`${side}_month`], day: date[`${side}_day`] }
}

/** Builds the era rows around the entries and puts each entry on them, in the order of time. */
export function placeEventsOnEraRows(entries: readonly ProjectDateEntry[], calendar: Calendar) {
  const dated = entries.flatMap(entry => {
    const [start, end] = [pointOf(entry.date, 'start'), pointOf(entry.date, 'end')]
    if (!start) return []
    const from = decimalYearOfDate(start, calendar)
    // An end before the start is moved to the start, so a range never has a negative length.
    return { entry, from, to: end ? Math.max(from, decimalYearOfDate(end, calendar)) : from }
  })
  // Both ends go in, so the rows also cover a range that reaches beyond the last start.
  const eraRows = buildEraRows(
    dated.flatMap(({ from, to }) => [from, to]),
    calendar,
  )
  // The id settles equal starts, which keeps the order the same whatever order the entries came
  // in.
  const placed = dated
    .sort((a, b) => a.from - b.from || a.entry.date.id - b.entry.date.id)
    .map(({ entry, from, to }): PlacedEntry => {
      const [start, end] = [placeOf(from, eraRows), placeOf(to, eraRows)]
      return {
        ...entry,
        decimalYear: from,
        eraRowIndex: start.row,
        endEraRowIndex: end.row,
        renderYear: start.render,
        renderEndYear: end.render,
      }
    })
  return { eraRows, placed }
}

/** The rows were built around the dates, so only a year beyond all precision misses them. */
function placeOf(value: number, rows: readonly EraRow[]) {
  // findIndex gives -1 for a miss, which becomes the first row. eraRowRenderPosition then limits
  // the value to that row.
  const row = Math.max(
    0,
    rows.findIndex(each => eraRowContains(each, value)),
  )
  return { row, render: eraRowRenderPosition(rows[row]!, value) }
}

/** Moves the chosen concepts out of the main row into rows of their own. */
export function splitConceptRows(
  entries: readonly PlacedEntry[],
  conceptRowIds: readonly number[],
) {
  const hasOwnRow = (id: number) => conceptRowIds.includes(id)
  // The type is checked beside the id because a segment may have the same number as a concept. An
  // entry whose sources have all moved away leaves the main row.
  const main = entries
    .map(entry => ({
      ...entry,
      concepts: entry.concepts.filter(({ id }) => !hasOwnRow(id)),
      dateSources: entry.dateSources.filter(
        source => source.entityType !== 'concept' || !hasOwnRow(source.entityId),
      ),
    }))
    .filter(entry => entry.dateSources.length > 0)
  // An entry shared by two chosen concepts appears in both of their rows, each time with only that
  // concept's sources. The segments are emptied, so events of these rows are always above the
  // axis.
  const rows = conceptRowIds.map(conceptId => {
    const isOwn = (source: DateSource) =>
      source.entityType === 'concept' && source.entityId === conceptId
    const own = entries
      .filter(entry => entry.dateSources.some(isOwn))
      .map(entry => ({
        ...entry,
        concepts: entry.concepts.filter(({ id }) => id === conceptId),
        segments: [],
        dateSources: entry.dateSources.filter(isOwn),
      }))
    return { conceptId, events: mergeIdenticalDates(own) }
  })
  return { main: mergeIdenticalDates(main), rows }
}

/**
 * An entry with both kinds of owner stays above the axis.
 */
const isBelowAxis = ({ concepts, segments }: PlacedEntry) =>
  concepts.length === 0 && segments.length > 0

const distinct = <Item extends { readonly id: number }>(items: readonly Item[]) => [
  ...new Map(items.map(item => [item.id, item])).values(),
]

export const labelsOf = (sources: readonly DateSource[]) =>
  [...new Set(sources.map(source => source.label))].join(', ')

function mergeIdenticalDates(entries: readonly PlacedEntry[]): TimelineEvent[] {
  // The side is part of the key, so a concept and a segment with the same date stay two events.
  const keyOf = (entry: PlacedEntry) =>
    [isBelowAxis(entry), ...TIME_FIELDS.map(field => entry.date[field])].join()
  return [...groupPairs(entries.map(entry => [keyOf(entry), entry] as const)).values()].map(
    group => {
      const concepts = distinct(group.flatMap(entry => entry.concepts))
      const segments = distinct(group.flatMap(entry => entry.segments))
      const dateSources = group.flatMap(entry => entry.dateSources)
      // Segments are named only when there is no concept, so an event of concept 1 and segment 101
      // reads "#1 - Born".
      const names = (concepts.length > 0 ? concepts : segments).map(owner => owner.name).join(', ')
      return {
        ...group[0]!,
        // A shared date may stand in several rows; in each it goes by an attribute of that row.
        date: dateSources[0]!.date,
        concepts,
        segments,
        dateSources,
        label: [names, labelsOf(dateSources)].filter(Boolean).join(' - '),
        belowAxis: isBelowAxis(group[0]!),
        isPinned: dateSources.some(source => source.labelPinned),
      }
    },
  )
}
