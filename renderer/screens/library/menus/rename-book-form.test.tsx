// @vitest-environment happy-dom
import { toast } from '@pages/foundation/kit/popups/toast'
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { RenameBookForm } from './rename-book-form'

afterEach(() => {
  cleanup()
  // Puts `toast.warning` back after each case, so the count of one case doesn't run on into the
  // next.
  vi.restoreAllMocks()
})

it('keeps a name that could not be stored, to try again', async () => {
  // The first call answers false and later ones true, so the same form goes through a failure and
  // then a success.
  const rename = vi.fn().mockResolvedValueOnce(false).mockResolvedValue(true)
  const close = vi.fn()
  render(<RenameBookForm name="Tide" onRename={rename} onDone={close} />)
  const field = screen.getByRole<HTMLInputElement>('textbox')
  fireEvent.change(field, { target: { value: 'Ebb' } })
  fireEvent.submit(field)
  await waitFor(() => expect(rename).toHaveBeenCalledExactlyOnceWith('Ebb'))
  expect(close).not.toHaveBeenCalled()
  expect(field.value).toBe('Ebb')
  fireEvent.submit(field)
  await waitFor(() => expect(close).toHaveBeenCalledOnce())
})

// Both cases type a new name and then unmount. Only Escape gives the words up beforehand, so it
// expects no warning where the other expects one.
it.each([
  { way: 'a press beside it', leave: () => {}, given: 1 },
  {
    way: 'Escape',
    leave: () => fireEvent.keyDown(screen.getByRole('textbox'), { key: 'Escape' }),
    given: 0,
  },
])('gives a name back $given times that $way leaves unsaved', ({ leave, given }) => {
  const show = vi.spyOn(toast, 'warning')
  // The test unmounts the form itself, in place of a popover that closes around it.
  const { unmount } = render(<RenameBookForm name="Tide" onRename={vi.fn()} onDone={vi.fn()} />)
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Ebb' } })
  leave()
  unmount()
  expect(show).toHaveBeenCalledTimes(given)
})
