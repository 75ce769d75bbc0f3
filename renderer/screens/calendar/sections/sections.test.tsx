// @vitest-environment happy-dom
import { renderWithCalendar } from '@pages/features/dates/testing/render-with-calendar'
import { toast } from '@pages/foundation/kit/popups/toast'
import { createCalendar } from '@shared/calendar/calendar'
import { era, month, settings } from '@shared/calendar/testing/calendars'
import { cleanup, fireEvent, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { ErasSection } from './eras-section'
import { MonthsSection } from './months-section'
import { OverviewSection } from './overview-section'
import { TimeSection } from './time-section'

// Unmounts what a test has rendered and takes the spy off toast.error, so that no test sees the
// reports of an earlier one.
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

/**
 * A single month with the number 2, 28 days long and 29 in a leap year. Its id is 102, which the
 * expected writes below refer to.
 */
const february = createCalendar({
  months: [month(2, 28, { name: 'February', days_in_leap_month: 29 })],
})

/**
 * Waits for the field, so a test need not wait for its section to load. Leaving the field is the
 * default because names are written on blur; with leaves set to false the text stays typed but
 * unsent.
 */
async function enter(label: string, value: string, { leaves = true } = {}) {
  const field = await screen.findByLabelText<HTMLInputElement>(label)
  fireEvent.change(field, { target: { value } })
  if (leaves) fireEvent.blur(field)
  return field
}

it('keeps a name whose write failed, says so, and sends it again on the next blur', async () => {
  const report = vi.spyOn(toast, 'error')
  // Only the first write fails. Later calls return undefined, which counts as success, so the
  // second blur goes through.
  const updateMonth = vi.fn().mockRejectedValueOnce(new Error('disk full'))
  renderWithCalendar(<MonthsSection projectId={1} />, february, { updateMonth })
  const field = await enter('Month', ' Thaw ')
  await waitFor(() =>
    expect(report).toHaveBeenCalledWith(expect.any(String), { description: 'disk full' }),
  )
  // The menu is named after the stored month, so it still says February, while the field keeps the
  // typed text with its spaces. Only the write trims them.
  await screen.findByRole('button', { name: 'Actions for February' })
  expect(field.value).toBe(' Thaw ')
  fireEvent.blur(field)
  await waitFor(() => expect(updateMonth).toHaveBeenCalledTimes(2))
  expect(updateMonth).toHaveBeenLastCalledWith({ id: 102, name: 'Thaw' })
})

it('writes a name that is still being typed when its section closes', async () => {
  const updateMonth = vi.fn()
  renderWithCalendar(<MonthsSection projectId={1} />, february, { updateMonth })
  await enter('Month', 'Thaw', { leaves: false })
  // The field has had no blur, so unmounting alone has to cause the write.
  cleanup()
  await waitFor(() =>
    expect(updateMonth).toHaveBeenCalledExactlyOnceWith({ id: 102, name: 'Thaw' }),
  )
})

// The distance between the two lengths is kept: 29 - 28 = 1, so a length of 35 gives a leap length
// of 36.
it('moves the leap length of a month along with its length', async () => {
  const updateMonth = vi.fn()
  renderWithCalendar(<MonthsSection projectId={1} />, february, { updateMonth })
  await enter('Days', '35')
  await waitFor(() =>
    expect(updateMonth).toHaveBeenCalledWith({ id: 102, daysInMonth: 35, daysInLeapMonth: 36 }),
  )
})

it('creates the settings once when two changes follow each other at once', async () => {
  const writes: string[] = []
  const write = (kind: string) => async (fields: { hoursPerDay: number }) => {
    // Records the write a moment late, so the second change arrives while the first is still under
    // way.
    await Promise.resolve()
    writes.push(`${kind} ${fields.hoursPerDay}`)
  }
  renderWithCalendar(<TimeSection projectId={1} />, createCalendar(), {
    // Settings exist only once a write has been recorded. The expected order therefore shows that
    // the second change waits for the first and then updates instead of creating again.
    getTimeSystemSettings: async () => (writes.length > 0 ? settings({}) : null),
    createTimeSystemSettings: write('create'),
    updateTimeSystemSettings: write('update'),
  })
  const field = await screen.findByLabelText('Hours per day')
  for (const value of ['3', '31']) fireEvent.change(field, { target: { value } })
  await waitFor(() => expect(writes).toEqual(['create 3', 'update 31']))
})

it('counts the hours of a calendar whose clock nobody has changed', async () => {
  renderWithCalendar(<OverviewSection projectId={1} />, february, {
    calculateTimeSystemMetrics: async () => null,
    calculateEarliestLatestDates: async () => null,
  })
  const hours = await screen.findByText('Hours per year')
  // 28 days of 24 hours make 672; the 24 is the usual length of a day, as this calendar has no
  // settings.
  expect(hours.nextElementSibling?.textContent).toBe('672')
})

it('gives a typed start year the sign of its era, and refuses one beyond the limits', async () => {
  const report = vi.spyOn(toast, 'error')
  const updateEra = vi.fn()
  const calendar = {
    ...february,
    eras: [era(-1)],
    settings: settings({ earliest_date_year: -100 }),
  }
  renderWithCalendar(<ErasSection projectId={1} />, calendar, { updateEra })
  // In this era a typed 101 means the year -101, which lies beyond the limit of -100. A typed 100
  // means -100, which is still allowed.
  await enter('Start year', '101')
  expect(report).toHaveBeenCalledWith('Era start year cannot be earlier than -100.')
  await enter('Start year', '100')
  const start = { startsAtYear: -100, startDateYear: -100, startDateMonth: 102, startDateDay: 1 }
  // Exactly one call also proves that the refused year was not written. The start month is given
  // by its id, 102, not by its number, 2.
  await waitFor(() => expect(updateEra).toHaveBeenCalledExactlyOnceWith({ id: -1, ...start }))
})
