// @vitest-environment happy-dom
import { renderWithCalendar } from '@pages/features/dates/testing/render-with-calendar'
import { earthCalendar } from '@shared/calendar/testing/calendars'
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { QuickAddDateDialog } from './quick-add-date-dialog'

it('gives no concept the date twice when adding is tried again after a failure', async () => {
  const added = { attribute_type: 'date' }
  const addAttribute = vi
    .fn()
    .mockResolvedValueOnce(added)
    .mockRejectedValueOnce(new Error('disk full'))
    .mockResolvedValue(added)
  const onClose = vi.fn()
  const concepts = ['Mara', 'Ebb'].map((label, index) => ({
    value: String(index + 1),
    label,
    icon: '',
  }))
  renderWithCalendar(
    <QuickAddDateDialog
      {...{ concepts, onClose }}
      projectId={1}
      initialDate={{ year: 9, month: 2, day: 3, eraId: 4 }}
    />,
    earthCalendar(),
    { addAttribute },
  )
  const picker = screen.getByRole('combobox')
  for (const { label } of concepts) {
    fireEvent.keyDown(picker, { key: 'ArrowDown' })
    fireEvent.click(await screen.findByRole('option', { name: label }))
  }
  fireEvent.change(screen.getByLabelText('Attribute name'), { target: { value: ' Wedding ' } })
  const submit = async () =>
    fireEvent.click(await screen.findByRole('button', { name: 'Add Date' }))

  await submit()
  expect((await screen.findByRole('alert')).textContent).toContain('disk full')
  await submit()
  await waitFor(() => expect(onClose).toHaveBeenCalled())
  expect(addAttribute.mock.calls.map(call => call[1])).toEqual([1, 2, 2])
  expect(addAttribute).toHaveBeenLastCalledWith(
    'concept',
    2,
    'Wedding',
    '',
    expect.objectContaining({ start_year: 9, start_era_id: 4, end_year: null }),
  )
})
