// @vitest-environment happy-dom
import { type Calendar, createCalendar } from '@shared/calendar/calendar'
import { earthCalendar, era, month, settings, week } from '@shared/calendar/testing/calendars'
import { fireEvent, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { isDateOutsideBounds } from './picker/date-bounds'
import { renderWithCalendar } from './testing/render-with-calendar'
import { TimelineDatePicker } from './timeline-date-picker'

/**
 * Builds a date in the shape that the picker takes and reports. A null month or day stands for a
 * date that is known less exactly.
 */
const date = (
  year: number,
  month: number | null,
  day: number | null,
  eraId: number | null = null,
) => ({ year, month, day, eraId })
const click = (name: string) => fireEvent.click(screen.getByRole('button', { name }))
/**
 * The grid may also show days of the neighbouring months, so a number can occur twice. Cells
 * marked as outside are passed over.
 */
const day = (number: number) =>
  screen
    .getAllByRole<HTMLButtonElement>('gridcell', { name: `Day ${number}` })
    .find(cell => !cell.dataset.outside)!

/**
 * Renders the picker, opens it and gives back the spy for its value. `props` comes after the
 * defaults, so a test can replace the project id too.
 */
async function open(calendar: Calendar, props: object, requests = {}) {
  const onValueChange = vi.fn()
  renderWithCalendar(
    <TimelineDatePicker
      projectId={1}
      buttonTestId="picker"
      onValueChange={onValueChange}
      {...props}
    />,
    calendar,
    requests,
  )
  fireEvent.click(screen.getByTestId('picker'))
  // The popover appears only once the calendar has loaded, so the days can't be clicked before
  // this wait is over.
  await screen.findByRole('dialog')
  return onValueChange
}

it('orders the ends of a range by the calendar, not by month numbers', async () => {
  // Month 2 has position 1 and so comes first in the year. From month 1 of year 5, "Previous
  // month" therefore leads to month 2 of the same year, and its day 20 is the start although it
  // was clicked second.
  const months = [month(1, 30, { position: 2 }), month(2, 30, { position: 1 })]
  const value = { start: date(5, 1, 1), end: null }
  const onChange = await open(createCalendar({ months, weekdays: week(5) }), {
    selectionMode: 'range',
    value,
  })
  fireEvent.click(day(3))
  expect(onChange).not.toHaveBeenCalled()
  click('Previous month')
  fireEvent.click(day(20))
  expect(onChange).toHaveBeenCalledExactlyOnceWith({ start: date(5, 2, 20), end: date(5, 1, 3) })
})

it('takes a single day for the whole range when the writer clicks elsewhere, but not after Escape', async () => {
  const onChange = await open(earthCalendar(), { selectionMode: 'range', value: null })
  // Day 3 is still pending when Escape comes, so it is dropped. Day 4 is pending when the button
  // is clicked, which closes the popover for another reason and reports it with an open end.
  fireEvent.click(day(3))
  fireEvent.keyDown(document.activeElement!, { key: 'Escape' })
  expect(onChange).not.toHaveBeenCalled()
  fireEvent.click(screen.getByTestId('picker'))
  await screen.findByRole('dialog')
  fireEvent.click(day(4))
  fireEvent.click(screen.getByTestId('picker'))
  expect(onChange).toHaveBeenCalledExactlyOnceWith({
    start: expect.objectContaining({ day: 4 }),
    end: null,
  })
})

it('opens an empty picker in the midst of the dates of the book', async () => {
  // The known years are -3000, 211 and 212, and the picker opens at 211, the middle one. A mean
  // would be -859, so one very early event would pull it far away. The event without a year has no
  // month either, because `null && 3` is null.
  const events = [212, null, -3000, 211].map(start_year => ({
    date: { start_year, start_month: start_year && 3, start_day: null, era_id: null },
  }))
  const onChange = await open(
    earthCalendar(),
    { projectId: 2, value: null },
    {
      getProjectConceptDates: async () => events,
    },
  )
  fireEvent.click(day(9))
  expect(onChange).toHaveBeenCalledExactlyOnceWith(date(211, 3, 9))
})

it('steps over the missing year zero into the era before', async () => {
  // The month before the first of year 1 is the twelfth of year -1, and the reported date carries
  // the id of the earlier era.
  const onChange = await open(earthCalendar({ eras: [era(-1), era(1)] }), {
    value: date(1, 1, 1, 1),
  })
  click('Previous month')
  fireEvent.click(day(31))
  expect(onChange).toHaveBeenCalledWith(date(-1, 12, 31, -1))
})

it('takes a typed year in its era, and picks a year without month and day', async () => {
  const onChange = await open(earthCalendar({ eras: [era(1001)] }), {
    value: date(1005, null, null),
  })
  const field = screen.getByRole('textbox', { name: 'Jump to year' })
  // Words after the number are ignored. The era begins at 1001, so its year 10000000 is 1001 +
  // 10000000 - 1 = 10001000 of the world, and the arrow key goes one further to 10001001.
  fireEvent.change(field, { target: { value: '10000000 or so' } })
  fireEvent.keyDown(field, { key: 'Enter' })
  const years = screen.getByRole('listbox', { name: 'Year' })
  fireEvent.keyDown(years, { key: 'ArrowDown' })
  fireEvent.keyDown(years, { key: 'Enter' })
  expect(onChange).toHaveBeenCalledExactlyOnceWith(date(10_001_001, null, null, 1001))
})

// Each row holds the typed text, the expected year of the world, the year shown at first (5 if
// left out) and the era display. A bare number is read in the era of the shown year: "433" typed
// at 1250 falls in 3E, so it means 1001 + 433 - 1 = 1433.
it.each<[string, number, number?, 'none'?]>([
  ['44 BC', -44],
  ['44', 44],
  ['bc 44', -44],
  ['44 before the Common Era', -44],
  ['3E 433', 1433],
  ['433', 1433, 1250],
  // without eras in its dates, a calendar counts the years of the world
  ['1300', 1300, 1250, 'none'],
  ['-50', -50, -44, 'none'],
  ['44 BC', -44, 1250, 'none'],
] as const)('opens the year that is meant by “%s”', async (typed, year, shown = 5, display) => {
  const eras = [
    era(-1, { name: 'Before the Common Era', abbreviation: 'BC' }),
    era(1, { abbreviation: 'AD' }),
    era(1001, { abbreviation: '3E' }),
  ]
  const calendar = earthCalendar({ eras, settings: settings({ era_display: display ?? 'suffix' }) })
  const onChange = await open(calendar, { value: date(shown, null, null) })
  const field = screen.getByRole('textbox', { name: 'Jump to year' })
  fireEvent.change(field, { target: { value: typed } })
  fireEvent.keyDown(field, { key: 'Enter' })
  fireEvent.keyDown(screen.getByRole('listbox', { name: 'Year' }), { key: 'Enter' })
  expect(onChange).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ year }))
})

it('reports a yearly day by month id, and offers no leap day for it', async () => {
  const calendar = earthCalendar({ settings: settings({ epoch_year: 4 }) })
  const onChange = await open(calendar, {
    selectionMode: 'monthDay',
    value: { month: 102, day: 1 },
  })
  // Day 29 has a cell but can't be picked, since a yearly day has to exist in each year. The
  // report holds just the month id and the day, without year or era.
  expect(day(29).disabled).toBe(true)
  fireEvent.click(day(28))
  expect(onChange).toHaveBeenCalledWith({ month: 102, day: 28 })
})

it.each([
  [date(99, 12, 31), true],
  [date(100, 2, 28), true],
  [date(100, 3, 9), true],
  [date(100, 3, 10), false],
  [date(100, 3, null), false],
  [date(200, 12, 31), false],
  [date(201, null, null), true],
])('%j lies outside the bounds: %s', (point, isOutside) => {
  // The first bound is the day 100-3-10, which itself lies inside. The last one is a year alone,
  // so all of 200 is inside up to 12-31. Month 3 of 100 without a day counts as inside, because
  // part of it is.
  const bounds = {
    earliest_date_year: 100,
    earliest_date_month: 3,
    earliest_date_day: 10,
    latest_date_year: 200,
  }
  expect(isDateOutsideBounds(point, earthCalendar({ settings: settings(bounds) }))).toBe(isOutside)
})
