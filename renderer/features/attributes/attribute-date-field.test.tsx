// @vitest-environment happy-dom

import { earthCalendar } from '@shared/calendar/testing/calendars'
import { fireEvent, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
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
  expect(await screen.findByRole('button', { name: 'Pick a date: 05 Month 5 1412' })).toBeTruthy()
})

it('counts from the start, when it is changed, of a range that has lost its end', async () => {
  const onChange = vi.fn()
  const siege = { id: 7, key: 'Siege', entity_name: 'Ebb', entity_type: 'concept', has_end: 0 }
  const expression = {
    relative_source_attribute_id: 7,
    relative_direction: 'after',
    relative_duration: { days: 2 },
  } as const
  renderWithCalendar(
    <AttributeDateField
      projectId={1}
      attributeId={8}
      value={{ ...expression, relative_source_endpoint: 'end', start_year: 1412 }}
      dateType="relative"
      onDateTypeChange={() => {}}
      onChange={onChange}
    />,
    earthCalendar(),
    { getRelativeDateCandidates: async () => [siege] },
  )
  fireEvent.click(await screen.findByRole('button', { name: 'Pick a date: 1412' }))
  await screen.findByRole('button', { name: 'Ebb: Siege' })
  fireEvent.click(screen.getByRole('button', { name: 'Before' }))
  expect(onChange).toHaveBeenCalledWith({
    ...expression,
    relative_source_endpoint: 'start',
    relative_direction: 'before',
  })
})
