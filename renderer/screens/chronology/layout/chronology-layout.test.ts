/*
 * Follows dates through the layout: onto era rows, into a main row and concept rows, then into
 * lanes, and finally through a scale and its ruler. The helper entry builds the input, and split
 * runs the two steps that come before the lanes. Many expected numbers follow from the sizes in
 * measures and from CROWDING_DISTANCE, so a change to one of those moves them.
 */
import type { ProjectDateEntry } from '@pages/foundation/data/attributes/attribute-dates'
import { type Calendar, createCalendar } from '@shared/calendar/calendar'
import { earthCalendar, era, month, specialDay } from '@shared/calendar/testing/calendars'
import { seededIntegers } from '@shared/calendar/testing/seeded-integers'
import { NO_DATE } from '@shared/concepts/attribute-dates'
import { describe, expect, it } from 'vitest'
import { decimalYearOfDate, worldDateOfDecimalYear } from './decimal-years'
import { buildEraRows } from './era-rows'
import { layoutTimelineEvents } from './event-lanes'
import { placeEventsOnEraRows, splitConceptRows } from './timeline-events'
import { createScale, separatingScale } from './timeline-scale'
import { buildTimelineTicks } from './timeline-ticks'

/**
 * Shared by all tests of the file, so no two dates get the same id. Tests may compare ids but must
 * not expect a certain number.
 */
let lastId = 0

/** Owners with a number above 100 are segments. */
function entry(
  year: number | null,
  {
    owners = [1],
    label = 'Born',
    labelPinned = false,
    ...fields
  }: Record<string, unknown> & { owners?: number[] } = {},
) {
  // Each owner gets a date with an id of its own, although all of them hold the same day. The
  // extra fields are spread last, so they can set an end year, month or day and even replace the
  // start year.
  const dateSources = owners.map(entityId => {
    const date = { ...NO_DATE, id: ++lastId, label, start_year: year, ...fields }
    return {
      date,
      attributeId: date.id,
      entityId,
      entityType: entityId > 100 ? 'segment' : 'concept',
      label,
      labelPinned,
    }
  })
  const named = owners.map(id => ({ id, name: `#${id}` }))
  return {
    date: dateSources[0]!.date,
    dateSources,
    concepts: named.filter(({ id }) => id <= 100),
    segments: named.filter(({ id }) => id > 100),
  } as unknown as ProjectDateEntry
}

/**
 * Gives the main row and the concept rows. Without rowIds every concept stays in the main row.
 */
const split = (
  entries: readonly ProjectDateEntry[],
  rowIds: number[] = [],
  calendar: Calendar = earthCalendar(),
) => splitConceptRows(placeEventsOnEraRows(entries, calendar).placed, rowIds)

it('keeps every day of a year with special days inside that year, and finds it again', () => {
  const intercalaryDays = [null, 2, 2, 2, 1].map(place => specialDay(place))
  const calendar = createCalendar({
    months: [month(1, 3), month(2, 4, { position: 0 })],
    intercalaryDays,
  })
  // Month 2 stands first because its position is 0, so the days are listed in the order in which
  // the year runs.
  const days = [...[1, 2, 3, 4].map(day => [2, day]), ...[1, 2, 3].map(day => [1, day])]
  // So far from zero a double keeps the fraction of a year only to about 1e-10. The start of a day
  // can come back slightly too low, which the 1e-3 in worldDateOfDecimalYear makes up for.
  const dates = days.map(([month, day]) => ({ year: -1_000_000, month: month!, day: day! }))
  const values = dates.map(date => decimalYearOfDate(date, calendar))
  // Sorting alone would accept two days with the same value. The way back to the dates in the next
  // check rules that out.
  expect(values).toEqual(values.toSorted((a, b) => a - b))
  expect(values.map(value => worldDateOfDecimalYear(value, calendar))).toEqual(dates)
})

describe('era rows', () => {
  // Each row is reduced to its era's id, its first year, the year it stops before, and its place
  // on the render coordinate.
  const rowsOf = (years: number[], eras = [era(-1), era(1, { end_year: 40 }), era(60)]) =>
    buildEraRows(years, createCalendar({ eras })).map(row => [
      row.era?.id,
      row.start,
      row.valueEnd,
      row.renderStart,
    ])

  // The dates span 81 years, so 5 years of room are added on each side: -15 up to 76. Year zero is
  // left out and takes no room, so year 1 starts at render 15. The 40 years of the next era end at
  // 55, and the 19 years without an era end at 74.
  it('cuts the dated years where the era changes, and leaves out a missing year zero', () => {
    expect(rowsOf([-10, 70])).toEqual([
      [-1, -15, 0, 0],
      [1, 1, 41, 15],
      [undefined, 41, 60, 55],
      [60, 60, 76, 74],
    ])
  })

  // A date at 0.5 counts as year 0 and gets one year of room on each side, hence -1 up to 2. With
  // neither dates nor eras the row starts at year 1 and runs for 100 years.
  it('shows year zero when a date lies in it, and some years when there is no date', () => {
    expect(rowsOf([0.5], [])).toEqual([[undefined, -1, 2, 0]])
    expect(rowsOf([], [])).toEqual([[undefined, 1, 101, 0]])
  })
})

describe('events', () => {
  // Owner 1 appears in two of the merged entries but is named once. The segment has the same date,
  // yet stays apart because the side of the axis is part of the merge key.
  it('merges equal dates of one side and drops entries without a year', () => {
    const { main } = split([
      entry(5),
      entry(5, { owners: [2, 1], label: 'Wed' }),
      entry(5, { owners: [101] }),
      entry(null),
    ])
    expect(main.map(event => [event.label, event.belowAxis])).toEqual([
      ['#1, #2 - Born, Wed', false],
      ['#101 - Born', true],
    ])
  })

  it('moves a concept into its own row, and the segment that shares its date below the axis', () => {
    // The first entry keeps only its segment in the main row, and the second loses its only owner
    // and disappears from it. Concept 2 has no dates but still gets an empty row.
    const { main, rows } = split([entry(5, { owners: [1, 101] }), entry(6)], [1, 2])
    expect(main.map(event => [event.label, event.belowAxis])).toEqual([['#101 - Born', true]])
    expect(rows.map(row => row.events.length)).toEqual([2, 0])
    // Each row must go by the date of an owner it shows, not by the first date of the shared
    // entry.
    expect(rows[0]!.events[0]!.date.id).not.toBe(main[0]!.date.id)
  })
})

describe('lanes', () => {
  // The layout returns each side sorted by left edge. A wide card can start before a dot that is
  // further left by its center, so the items are put back in the order of time.
  const lanesOf = (entries: ProjectDateEntry[], pixelsPerYear: number) =>
    layoutTimelineEvents(split(entries).main, pixelsPerYear, 'compact')
      .sort((a, b) => a.center - b.center)
      .map(item => `${item.dotOnly ? 'dot' : 'card'} ${item.lane}`)

  it('turns crowded events into dots, and stacks a pinned card over them', () => {
    const entries = [entry(10), entry(11, { labelPinned: true }), entry(12)]
    // A distance of exactly 110 px isn't crowded yet. The cards are 80 px wide with 8 px of margin
    // on each side, so they don't overlap and share lane 0.
    expect(lanesOf(entries, 110)).toEqual(['card 0', 'card 0', 'card 0'])
    expect(lanesOf(entries, 100)).toEqual(['dot 0', 'card 0', 'dot 0'])
    // At 2 px a year the three dots overlap and take lanes 0 to 2. They are 3 * 14 = 42 px high,
    // which is more than one card step of 40, so the pinned card starts at lane 2.
    expect(lanesOf([...entries, entry(13)], 2)).toEqual(['dot 0', 'card 2', 'dot 1', 'dot 2'])
    // A dot takes 20 px and two margins of 8, which is 36 in all. Two dots this far apart only
    // touch, and a lane is free again at the point where its last item ends.
    expect(lanesOf([entry(10), entry(11)], 36)).toEqual(['dot 0', 'dot 0'])
  })

  it('never lets two dots overlap, and uses no more lanes than it must', () => {
    const between = seededIntegers(3)
    const entries = Array.from({ length: 400 }, () => between(1, 900)).map(year =>
      entry(year, { end_year: year + between(0, 40) }),
    )
    // No event is pinned, so overview mode makes all of them dots and a single set of lanes is
    // tested.
    const items = layoutTimelineEvents(split(entries).main, 2, 'overview')
    // For each left edge, the lanes of all items that cover it. The number of overlapping items
    // can only rise at a left edge, so the largest stack found here is the fewest lanes that can
    // work.
    const stacks = items.map(({ layoutLeft: x }) =>
      items.filter(item => item.layoutLeft <= x && x < item.layoutRight).map(item => item.lane),
    )
    expect(stacks.filter(lanes => new Set(lanes).size < lanes.length)).toEqual([])
    expect(Math.max(...items.map(item => item.lane)) + 1).toBe(
      Math.max(...stacks.map(lanes => lanes.length)),
    )
  })
})

describe('zoom', () => {
  // The 1001 dated years get 51 years of room on each side. This gives two rows, -551 up to 0 and
  // 1 up to 552.
  const rows = buildEraRows([-500, 500], createCalendar({ eras: [era(-1), era(1)] }))

  it('keeps the time under the pointer in place, and stays within its limits', () => {
    const before = createScale(rows, 1000, { zoom: 3, start: -100 }, 0)
    const after = createScale(rows, 1000, before.zoomed(5, 700), 0)
    expect(after.valueAt(700, 1)).toBeCloseTo(before.valueAt(700, 1))
    // Zooming out stops at 1 with the view at the start of the first row, and zooming in stops at
    // 80 when the last argument of createScale is 0.
    expect([before.zoomed(0.01), before.zoomed(999).zoom, before.panned(-9999).start]).toEqual([
      { zoom: 1, start: rows[0]!.start },
      80,
      rows[0]!.start,
    ])
  })

  it.each([10, 1e9])('shows the same time in a wider viewport at zoom %i', zoom => {
    const view = createScale(rows, 1000, { zoom: 1, start: 0 }, 5000).zoomed(zoom, 800)
    const middleAt = (width: number) => createScale(rows, width, view, 5000).valueAt(width / 2, 1)
    // The tolerance is a quarter of the years in view, so it shrinks as the pixels per year grow
    // and means 250 px at either zoom.
    const visibleYears = 1000 / createScale(rows, 1000, view, 5000).pixelsPerYear
    expect(Math.abs(middleAt(1400) - middleAt(1000))).toBeLessThan(visibleYears / 4)
  })

  it('stays at its time when an earlier date comes', () => {
    const view = createScale(rows, 1000, { zoom: 1, start: 0 }, 0).zoomed(40, 700)
    const calendar = createCalendar({ eras: [era(-1), era(1)] })
    const longer = createScale(buildEraRows([-900, 500], calendar), 1000, view, 0)
    // Zero digits allow a difference of up to half a year.
    expect(longer.valueAt(80, 1)).toBeCloseTo(createScale(rows, 1000, view, 0).valueAt(80, 1), 0)
  })

  it('fits the weeks of a story, not the years around them, and a single date among its years', () => {
    const placesOf = (days: readonly number[]) => {
      const calendar = earthCalendar()
      const dates = days.map(start_day => entry(1812, { start_month: 3, start_day }))
      const { eraRows, placed } = placeEventsOnEraRows(dates, calendar)
      const separating = separatingScale(splitConceptRows(placed, []).main)
      const whole = createScale(eraRows, 1000, { zoom: 1, start: 0 }, separating)
      const fitted = createScale(eraRows, 1000, whole.fitted(placed), separating)
      return placed.map(({ renderYear }) => Math.round(fitted.screenX(renderYear, 0)))
    }
    // The outer dates land on the side margins, 80 and 920. Their 22 days share 840 px, about 38
    // px a day, which puts the second date at 118.
    expect(placesOf([2, 3, 24])).toEqual([80, 118, 920])
    // A single date shows its padded years, 1811 up to 1814, at 840 / 3 = 280 px a year. The
    // second of March lies about 1.17 years in, at 407.
    expect(placesOf([2])).toEqual([407])
  })

  it('goes far enough to show two dates a day apart as cards', () => {
    const { main } = split([1, 2].map(start_day => entry(100, { start_month: 1, start_day })))
    // The huge zoom asks for the closest view the scale allows. Cards need 110 px between two
    // days, so a year must be at least about 40,000 px wide.
    const scale = createScale(rows, 1000, { zoom: 1e12, start: 0 }, separatingScale(main))
    expect(
      layoutTimelineEvents(main, scale.pixelsPerYear, 'detail').map(item => item.dotOnly),
    ).toEqual([false, false])
  })
})

// One pixel more, from 219 to 220, brings in labels between the years. The calendar with one month
// of 100 days is cut every ten days, and the one without months in fifths of a year. The range
// ends at 1200.21, yet 1201 and 1200.4 are expected, so ticks may lie past its end.
it.each([
  [219, earthCalendar(), '1200 1201'],
  [220, earthCalendar(), '1200 Mon Mar Mon'],
  [1800, createCalendar({ months: [month(1, 100)] }), '1200 11 21'],
  [1000, createCalendar(), '1200 1200.2 1200.4'],
])('at %i px a year the ruler reads case %#', (pixelsPerYear, calendar, labels) => {
  const ticks = buildTimelineTicks(
    { start: 1200, end: 1200.21, era: undefined },
    pixelsPerYear,
    calendar,
  )
  expect(ticks.map(tick => tick.label).join(' ')).toBe(labels)
})
