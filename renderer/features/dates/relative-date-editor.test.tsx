// @vitest-environment happy-dom
import type { RelativeDateCandidate } from '@pages/foundation/data/attributes/attribute-dates'
import { earthCalendar } from '@shared/calendar/testing/calendars'
import { cleanup, fireEvent, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { RelativeDateEditor } from './relative-date-editor'
import { renderWithCalendar } from './testing/render-with-calendar'

const candidates = ['Own', 'Siege', 'Birth'].map(
  (key, id) =>
    ({
      id,
      key,
      entity_name: 'Ebb',
      entity_type: 'segment',
      has_end: Number(key === 'Siege'),
    }) as RelativeDateCandidate,
)

function showEditor() {
  const onSave = vi.fn()
  renderWithCalendar(
    <RelativeDateEditor
      {...{ candidates, onSave }}
      projectId={1}
      attributeId={0}
      sourceAttributeId={1}
      sourceEndpoint="end"
      direction="after"
      duration={{ days: 3 }}
      onDateTypeChange={() => {}}
    />,
    earthCalendar(),
  )
  return onSave
}

const field = (unit: string) => screen.getByLabelText<HTMLInputElement>(`${unit} duration`)
function enter(entries: Record<string, string>) {
  for (const [unit, value] of Object.entries(entries))
    fireEvent.change(field(unit), { target: { value } })
  fireEvent.blur(field('Day'))
}

it('saves only whole amounts above zero, and never an empty duration', () => {
  const onSave = showEditor()
  enter({ Day: '' })
  expect(field('Day').value).toBe('3')
  enter({ Year: '2', Week: '0', Day: '1.5' })
  expect(onSave).toHaveBeenCalledExactlyOnceWith({ relative_duration: { years: 2 } })
})

it('saves the field that the writer is in when its page goes, and none a second time', () => {
  const onSave = showEditor()
  enter({ Year: '2' })
  cleanup()
  expect(onSave).toHaveBeenCalledOnce()

  const onSaveInField = showEditor()
  field('Week').focus()
  fireEvent.change(field('Week'), { target: { value: '4' } })
  cleanup()
  expect(onSaveInField).toHaveBeenCalledExactlyOnceWith({
    relative_duration: { weeks: 4, days: 3 },
  })
})

it('leaves the own date out of the anchors, and counts from the start of one without an end', async () => {
  const onSave = showEditor()
  fireEvent.click(screen.getByRole('button', { name: 'Ebb: Siege' }))
  const items = await screen.findAllByRole('menuitem')
  expect(items.map(item => item.textContent)).toEqual(['Ebb: Siege', 'Ebb: Birth'])
  fireEvent.click(items[1]!)
  expect(onSave).toHaveBeenCalledWith({
    relative_source_attribute_id: 2,
    relative_source_endpoint: 'start',
    relative_direction: 'after',
    relative_duration: { days: 3 },
  })
})
