import { useCalendar } from '@pages/foundation/data/calendar/calendar-queries'
import type { Id } from '@pages/foundation/data/keys-under'
import type { WorldDate } from '@shared/calendar/calendar'
import { formatWorldDate, type WorldDateStyle } from '@shared/calendar/format-date'
import { useCallback } from 'react'

/** Formats dates in a project's calendar. A date is written in the `era` that the caller puts on it. */
export function useWorldDateFormatter(projectId: Id) {
  const { calendar, isLoading } = useCalendar(projectId)
  const format = useCallback(
    (date: WorldDate, style: WorldDateStyle) => formatWorldDate(date, calendar)[style],
    [calendar],
  )
  return { calendar, isLoading, format }
}
