// @vitest-environment happy-dom

import type { RelativeDateCandidate } from '@pages/foundation/data/attributes/attribute-dates'
import type { RelativeDuration } from '@shared/calendar/shift-date'
import { earthCalendar } from '@shared/calendar/testing/calendars'
import { cleanup, fireEvent, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { RelativeDateEditor } from './relative-date-editor'
import { renderWithCalendar } from './testing/render-with-calendar'

/**
 * The ids are the indexes 0, 1 and 2. Only Siege, id 1, has an end.
 */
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

/**
 * Edits the date with id 0, "Own", counted from the end of Siege. Tests pass a duration when they
 * need other units than 3 days.
 */
function showEditor(duration: RelativeDuration = { days: 3 }) {
  const onSave = vi.fn()
  renderWithCalendar(
    <RelativeDateEditor
      {...{ candidates, onSave, duration }}
      projectId={1}
      attributeId={0}
      sourceAttributeId={1}
      sourceEndpoint="end"
      direction="after"
      onDateTypeChange={() => {}}
    />,
    earthCalendar(),
  )
  return onSave
}

const field = (unit: string) => screen.getByLabelText<HTMLInputElement>(`${unit} duration`)
/**
 * Typing alone doesn't save; the blur does, so both are needed here.
 */
function enter(unit: string, value: string) {
  fireEvent.change(field(unit), { target: { value } })
  fireEvent.blur(field(unit))
}

// Each row holds a name, the duration at first, the text typed into the day field, and the
// durations expected to be saved. An empty list means that the input is refused.
it.each<[string, RelativeDuration, string, RelativeDuration[]]>([
  ['a whole amount', { days: 3 }, '12', [{ days: 12 }]],
  ['a part of a day', { days: 3 }, '1.5', []],
  ['nothing, beside another unit', { years: 2, days: 3 }, '', [{ years: 2 }]],
  ['nothing, in the only unit', { days: 3 }, '0', []],
])('saves %s', (_, duration, typed, saved) => {
  const onSave = showEditor(duration)
  enter('Day', typed)
  // `flat` turns the list of calls into a list of their arguments, so a second save would fail the
  // comparison too.
  expect(onSave.mock.calls.flat()).toEqual(saved.map(each => ({ relative_duration: each })))
  // A refused input puts the old amount back into the field.
  if (saved.length === 0) expect(field('Day').value).toBe('3')
})

// The first editor has already saved on blur, so unmounting must not save again. The second is
// unmounted with its field still focused and no blur fired by the test, and its 4 weeks must be
// saved next to the 3 days.
it('saves the field that the writer is in when its page goes, and none a second time', () => {
  const onSave = showEditor()
  enter('Year', '2')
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
  // The menu's button is named after the current anchor.
  fireEvent.click(screen.getByRole('button', { name: 'Ebb: Siege' }))
  const items = await screen.findAllByRole('menuitem')
  expect(items.map(item => item.textContent)).toEqual(['Ebb: Siege', 'Ebb: Birth'])
  // Picks Birth, id 2. It has no end, so the endpoint falls from 'end' to 'start', while the
  // direction and the duration are sent along unchanged.
  fireEvent.click(items[1]!)
  expect(onSave).toHaveBeenCalledWith({
    relative_source_attribute_id: 2,
    relative_source_endpoint: 'start',
    relative_direction: 'after',
    relative_duration: { days: 3 },
  })
})
