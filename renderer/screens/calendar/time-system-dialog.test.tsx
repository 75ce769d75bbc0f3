// @vitest-environment happy-dom
import { renderWithCalendar } from '@pages/features/dates/testing/render-with-calendar'
import { createCalendar } from '@shared/calendar/calendar'
import { month } from '@shared/calendar/testing/calendars'
import { cleanup, fireEvent, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { TimeSystemDialog } from './time-system-dialog'

afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

// Two presses of the same key have to be told apart: the first belongs to the drag, the next to
// the dialog.
it('ends a drag by Escape, and closes only by the next one', async () => {
  // As in a narrow window, which has no preview.
  vi.spyOn(window, 'matchMedia').mockReturnValue(window.matchMedia('not all'))
  const onClose = vi.fn()
  const calendar = createCalendar({ months: [month(1, 30, { name: 'Thaw' }), month(2, 30)] })
  renderWithCalendar(<TimeSystemDialog projectId={1} onClose={onClose} />, calendar, {
    getProjectById: async () => ({ projects: { id: 1, name: 'Ebb' } }),
    calculateTimeSystemMetrics: async () => null,
    calculateEarliestLatestDates: async () => null,
    getProjectConceptDates: async () => [],
  })
  fireEvent.click(await screen.findByTestId('time-system-section-months'))
  const handle = await screen.findByRole('button', { name: 'Move Thaw' })
  // The dialog looks at the same attribute to recognise a drag.
  const isDragged = () => handle.getAttribute('aria-pressed') === 'true'
  const pressEscape = () => fireEvent.keyDown(handle, { key: 'Escape', code: 'Escape' })

  // Space starts a drag by keyboard, so the test needs no pointer positions or layout.
  fireEvent.keyDown(handle, { key: ' ', code: 'Space' })
  await waitFor(() => expect(isDragged()).toBe(true))
  // dnd-kit begins to listen a moment after the drag has started.
  await waitFor(() => {
    // The block repeats until a press has ended the drag, so Escape may be sent several times. It
    // stops there, as one more press would close the dialog.
    pressEscape()
    expect(isDragged()).toBe(false)
  })
  // None of the presses during the drag may have reached the dialog.
  expect(onClose).not.toHaveBeenCalled()
  pressEscape()
  expect(onClose).toHaveBeenCalled()
})
