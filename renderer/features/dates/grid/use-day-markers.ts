/*
 * Works out which moon phases and season changes fall on the days of a month grid. The project's
 * moons and seasons are queried, turned into lookups once, and read through the returned function
 * for each cell.
 */
import { useMoons, useSeasons } from '@pages/foundation/data/calendar/calendar-queries'
import type { Calendar, Month } from '@shared/calendar/calendar'
import { daysSinceEpoch } from '@shared/calendar/day-count'
import type { MonthGridCell } from '@shared/calendar/month-grid'
import { daysInMonth } from '@shared/calendar/months'
import { computeMoonPhaseMarkers, type MoonPhaseMarker } from '@shared/calendar/moon-phases'
import { computeSeasonMarkers, dayKey, type SeasonMarkers } from '@shared/calendar/seasons'
import { useMemo } from 'react'

export type DayMarkers = {
  readonly moons?: readonly MoonPhaseMarker[]
  readonly seasons?: SeasonMarkers
}

/** Returns a function that gives a cell's markers. Only days of the shown month have moon phases. */
export function useDayMarkers(projectId: number, calendar: Calendar, year: number, month: Month) {
  const moons = useMoons(projectId).data
  const seasons = useSeasons(projectId).data
  // The returned function keeps its identity until one of these inputs changes, and the lookups
  // are not rebuilt on each render.
  return useMemo(() => {
    // Phases are counted from the month's first day and keyed by the day's number alone. That is
    // why cells of neighbouring months are skipped below: their day 3 would otherwise show the
    // phase of this month's day 3.
    const phases = computeMoonPhaseMarkers(
      moons?.filter(moon => moon.is_visible !== 0) ?? [],
      daysSinceEpoch(year, month.id, 1, calendar),
      daysInMonth(year, month, calendar),
    )
    // Needs no year: season days are keyed by month and day, so cells of neighbouring months can
    // be looked up too. Until the seasons have loaded, the list is empty.
    const seasonDays = computeSeasonMarkers(seasons ?? [], calendar)
    return (cell: MonthGridCell): DayMarkers => ({
      moons: cell.isCurrentMonth ? phases.get(cell.day) : undefined,
      seasons: seasonDays.get(dayKey(cell.monthId, cell.day)),
    })
  }, [moons, seasons, calendar, year, month])
}
