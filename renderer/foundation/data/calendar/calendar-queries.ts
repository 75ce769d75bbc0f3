/*
 * Reads the parts of a project's calendar, each as a query of its own, and joins six of them into
 * one calendar object. The single hooks differ only in their key and request; `useProjectQuery`
 * does the rest.
 */
import { createCalendar } from '@shared/calendar/calendar'
import { type QueryKey, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { dateKeys } from '../dates/date-keys'
import type { Id } from '../keys-under'
import { calendarKeys } from './calendar-keys'

/** Idle without a project. */
const useProjectQuery = <Data>(
  keyOf: (projectId: Id) => QueryKey,
  projectId: Id,
  read: (projectId: number) => Promise<Data>,
) =>
  useQuery({
    queryKey: keyOf(projectId),
    // Runs only while the query is enabled, so the id is neither null nor undefined here.
    queryFn: () => read(projectId!),
    enabled: Boolean(projectId),
  })

export const useMonths = (projectId: Id) =>
  useProjectQuery(calendarKeys.months, projectId, window.api.getMonthsByProject)

export const useWeekdays = (projectId: Id) =>
  useProjectQuery(calendarKeys.weekdays, projectId, window.api.getWeekdaysByProject)

export const useEras = (projectId: Id) =>
  useProjectQuery(calendarKeys.eras, projectId, window.api.getErasByProject)

export const useMoons = (projectId: Id) =>
  useProjectQuery(calendarKeys.moons, projectId, window.api.getMoonsByProject)

export const useSeasons = (projectId: Id) =>
  useProjectQuery(calendarKeys.seasons, projectId, window.api.getSeasonsByProject)

export const useIntercalaryDays = (projectId: Id) =>
  useProjectQuery(calendarKeys.intercalaryDays, projectId, window.api.getIntercalaryDaysByProject)

export const useMonthLeapDays = (projectId: Id) =>
  useProjectQuery(calendarKeys.monthLeapDays, projectId, window.api.getMonthLeapDaysByProject)

export const useCustomDays = (projectId: Id) =>
  useProjectQuery(calendarKeys.customDays, projectId, window.api.getDaysByProject)

export const useTimeSystemSettings = (projectId: Id) =>
  useProjectQuery(calendarKeys.timeSystemSettings, projectId, window.api.getTimeSystemSettings)

export const useTimeSystemMetrics = (projectId: Id) =>
  useProjectQuery(calendarKeys.timeSystemMetrics, projectId, window.api.calculateTimeSystemMetrics)

/**
 * Its key comes from `dateKeys`, not `calendarKeys`, so it is not a `CalendarPart`.
 */
export const useYearSpan = (projectId: Id) =>
  useProjectQuery(dateKeys.earliestLatestDates, projectId, window.api.calculateEarliestLatestDates)

/** The project's calendar for `@shared/calendar`; empty until it has loaded. */
export function useCalendar(projectId: Id) {
  // `as const` makes this a tuple, so each position keeps its own data type. The order must match
  // the two destructurings below.
  const queries = [
    useMonths(projectId),
    useWeekdays(projectId),
    useEras(projectId),
    useMonthLeapDays(projectId),
    useIntercalaryDays(projectId),
    useTimeSystemSettings(projectId),
  ] as const
  const [{ data: months }, { data: weekdays }, { data: eras }] = queries
  const [, , , { data: monthLeapDays }, { data: intercalaryDays }, { data: settings }] = queries
  // Rebuilds the calendar only when one of the parts changes. The parts arrive separately, so
  // until `isLoading` is false it may be built from some of them.
  const calendar = useMemo(
    () => createCalendar({ months, weekdays, eras, monthLeapDays, intercalaryDays, settings }),
    [months, weekdays, eras, monthLeapDays, intercalaryDays, settings],
  )
  // One loading query is enough for `isLoading`. If several have failed, the error is that of the
  // first in the list: weekdays before eras, for example.
  return {
    calendar,
    isLoading: queries.some(query => query.isLoading),
    error: queries.find(query => query.error)?.error ?? null,
    // Asks for all six parts again, and resolves when the last one is done.
    refetch: () => Promise.all(queries.map(query => query.refetch())),
  }
}
