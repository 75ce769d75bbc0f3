// @vitest-environment happy-dom

import { earthCalendar } from '@shared/calendar/testing/calendars'
import { screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { renderWithCalendar } from '../dates/testing/render-with-calendar'
import { AttributeDateField } from './attribute-date-field'

it('shows the day of a date that counts from another before it is stored', async () => {
  const date = { start_year: 1412, start_month: 5, start_day: 3 }
  const siege = { id: 7, key: 'Siege', entity_name: 'Ebb', entity_type: 'concept', date }
  renderWithCalendar(
    <AttributeDateField
      projectId={1}
      value={{
        relative_source_attribute_id: 7,
        relative_source_endpoint: 'start',
        relative_direction: 'after',
        relative_duration: { days: 2 },
      }}
      dateType="relative"
      onDateTypeChange={() => {}}
      onChange={() => {}}
    />,
    earthCalendar(),
    { getRelativeDateCandidatesByProject: async () => [siege] },
  )
  expect(await screen.findByRole('button', { name: 'Pick a date: 05 Mon 1412' })).toBeTruthy()
})
