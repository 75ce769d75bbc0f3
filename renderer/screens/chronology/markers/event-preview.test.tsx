// @vitest-environment happy-dom
import { renderWithCalendar } from '@pages/features/dates/testing/render-with-calendar'
import { earthCalendar } from '@shared/calendar/testing/calendars'
import { screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { DateSource, TimelineEvent } from '../layout/timeline-events'
import { EventPreview } from './event-preview'

// Only useGoTo is replaced, since the preview calls it while rendering. The entity rows would also
// need PageLink and useOpenTab, but the event below has no concepts or segments, so no row
// renders.
vi.mock('@pages/workspace/navigation', () => ({ useGoTo: () => () => {} }))

function showPreview(relative_source_label: string | null) {
  // Without relative_source_endpoint the preview falls back to the start, hence "the start of" in
  // the expected text.
  const date = {
    start_year: 9,
    relative_duration: { days: 7 },
    relative_direction: 'after',
    relative_source_label,
  }
  const source = { attributeId: 1, label: 'When', date } as unknown as DateSource
  const event = { date, dateSources: [source], concepts: [], segments: [] } as unknown
  const calendar = earthCalendar()
  renderWithCalendar(
    <EventPreview
      projectId={1}
      calendar={calendar}
      event={event as TimelineEvent}
      onRemoveDate={() => {}}
    />,
    calendar,
  )
}

it.each([
  ['The Flood — When', ['7 days after the start of The Flood — When']],
  // what it counts from lies in the trash
  [null, []],
])('says what a date counts from only if that has a name: %s', (name, shown) => {
  showPreview(name)
  // The query returns an empty list instead of throwing, so the null case can be compared with [].
  expect(screen.queryAllByText(/^7 days after/).map(({ textContent }) => textContent)).toEqual(
    shown,
  )
})
