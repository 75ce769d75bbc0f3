// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { RenameBookForm } from './rename-book-form'

afterEach(cleanup)

it('keeps a name that could not be stored, to try again', async () => {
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
