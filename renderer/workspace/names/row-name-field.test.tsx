// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import { RowNameField } from './row-name-field'

function Row({ onRename }: { readonly onRename: (name: string) => Promise<void> }) {
  const [isOpen, setIsOpen] = useState(true)
  const close = () => setIsOpen(false)
  return (
    <div role="treeitem" tabIndex={0}>
      {isOpen && <RowNameField name="Tides" label="Name" onRename={onRename} onClose={close} />}
    </div>
  )
}

it.each([
  ['Escape', []],
  ['Enter', ['Low water']],
])('after %s, a new name is stored as %j', async (key, stored) => {
  const onRename = vi.fn(async () => {})
  render(<Row onRename={onRename} />)
  const field = screen.getByRole('textbox')
  await vi.waitFor(() => expect(document.activeElement).toBe(field))
  fireEvent.change(field, { target: { value: 'Low water' } })
  fireEvent.keyDown(field, { key })
  await vi.waitFor(() => expect(screen.queryByRole('textbox')).toBeNull(), 30_000)
  expect(onRename.mock.calls.flat()).toEqual(stored)
})

it('stays open while its writer looks something up in another program', async () => {
  const onRename = vi.fn(async () => {})
  render(<Row onRename={onRename} />)
  const field = screen.getByRole('textbox')
  fireEvent.change(field, { target: { value: 'Low ' } })
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(false)
  fireEvent.blur(field)
  hasFocus.mockRestore()
  fireEvent.change(field, { target: { value: 'Low water' } })
  fireEvent.blur(field)
  await vi.waitFor(() => expect(screen.queryByRole('textbox')).toBeNull())
  expect(onRename.mock.calls.flat()).toEqual(['Low', 'Low water'])
})
