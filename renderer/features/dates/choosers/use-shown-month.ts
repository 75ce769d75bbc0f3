import { type Calendar, type Era, MAX_WORLD_YEAR, type Month } from '@shared/calendar/calendar'
import { shiftYear } from '@shared/calendar/era-years'
import { eraOfDate, eraYearBounds } from '@shared/calendar/eras'
import { findMonthByNumber } from '@shared/calendar/months'
import type { DateValue } from '@shared/concepts/date-values'
import { clamp } from '@shared/utils/clamp'
import { useState } from 'react'

export type ShownMonth = ReturnType<typeof useShownMonth>

/** The years that the settings allow. */
export const calendarYearBounds = ({ settings }: Calendar) => ({
  min: settings?.earliest_date_year ?? -MAX_WORLD_YEAR,
  max: settings?.latest_date_year ?? MAX_WORLD_YEAR,
})

/**
 * The month, year and era that a calendar view shows. Choosing an era moves the year into it; moving
 * the year out of the chosen era shows the era that holds the year.
 */
export function useShownMonth(calendar: Calendar, initial: DateValue | null) {
  const { months, settings } = calendar
  const { min, max } = calendarYearBounds(calendar)
  const [year, storeYear] = useState(initial?.year ?? clamp(settings?.epoch_year ?? 1, min, max))
  const [monthNumber, setMonthNumber] = useState(initial?.month)
  const [eraId, setEraId] = useState(initial?.eraId)

  const month = findMonthByNumber(months, monthNumber) ?? months[0]
  const setYear = (wanted: number) => storeYear(clamp(wanted, min, max))
  const stepYear = (delta: number) => setYear(shiftYear(year, delta, settings))

  return {
    year,
    month,
    era: eraOfDate({ year, eraId }, calendar),
    setYear,
    stepYear,
    setMonth: (chosen: Month) => setMonthNumber(chosen.number),
    setEra(chosen: Era) {
      const { start, end } = eraYearBounds(chosen, calendar)
      setEraId(chosen.id)
      setYear(clamp(year, start ?? min, end ?? max))
    },
    stepMonth(delta: 1 | -1) {
      const neighbor = month && months[months.indexOf(month) + delta]
      if (!neighbor && year === (delta > 0 ? max : min)) return
      if (!neighbor) stepYear(delta)
      setMonthNumber((neighbor ?? months.at(delta > 0 ? 0 : -1))?.number)
    },
  }
}
