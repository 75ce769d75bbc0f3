/*
 * Renders a component for a test with its calendar requests answered from a `Calendar` object. The
 * stubbed `window.api` is put in place before the render, since components may ask for data as
 * soon as they mount.
 */
import { createQueryClient } from '@pages/foundation/data/query-client'
import type { WindowApi } from '@pages/foundation/data/window-api'
import type { Calendar } from '@shared/calendar/calendar'
import { QueryClientProvider } from '@tanstack/react-query'
import { render } from '@testing-library/react'
import type { ReactNode } from 'react'

/** Renders with a `window.api` that serves this calendar; `requests` adds to it or replaces parts. */
export function renderWithCalendar(
  ui: ReactNode,
  calendar: Calendar,
  requests: Partial<Record<keyof WindowApi, unknown>> = {},
) {
  // `requests` is spread last, so an entry there wins over the default of the same name. The
  // object stays on `window` after the test, until the next call replaces it as a whole.
  const api = {
    getMonthsByProject: async () => calendar.months,
    getWeekdaysByProject: async () => calendar.weekdays,
    getErasByProject: async () => calendar.eras,
    getMonthLeapDaysByProject: async () => calendar.monthLeapDays,
    getIntercalaryDaysByProject: async () => calendar.intercalaryDays,
    getTimeSystemSettings: async () => calendar.settings,
    getMoonsByProject: async () => [],
    getSeasonsByProject: async () => [],
    getDaysByProject: async () => [],
    getProjectConceptDates: async () => [],
    ...requests,
  }
  Object.assign(window, { api })
  return render(<QueryClientProvider client={createQueryClient()}>{ui}</QueryClientProvider>)
}
