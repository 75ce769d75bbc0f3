// @vitest-environment happy-dom
import { cleanup, fireEvent, render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { toast } from '../popups/toast'
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from './dropdown-menu'
import { RenameSubmenu } from './rename-submenu'

async function typeName(typed: string, onRename: (name: string) => void) {
  const checkName = (name: string) => (name === 'Taken' ? 'There is one already' : null)
  const { findByRole, getByRole } = render(
    <DropdownMenu defaultOpen>
      <DropdownMenuTrigger>Fog</DropdownMenuTrigger>
      <DropdownMenuContent>
        <RenameSubmenu
          label="Rename"
          placeholder="Name"
          currentName="Fog"
          checkName={checkName}
          onRename={onRename}
        />
      </DropdownMenuContent>
    </DropdownMenu>,
  )
  fireEvent.click(getByRole('menuitem', { name: 'Rename' }))
  const field = await findByRole('textbox', { name: 'Name' })
  fireEvent.change(field, { target: { value: typed } })
  return field
}

test.each([
  ['a press beside the menu', () => fireEvent.pointerDown(document.body), [['The Fog']]],
  ['another page', cleanup, [['The Fog']]],
  ['Escape', (field: Element) => fireEvent.keyDown(field, { key: 'Escape' }), []],
])('%s saves a typed name, or drops it', async (_, leave, saved) => {
  const onRename = vi.fn()
  const field = await typeName('The Fog', onRename)
  leave(field)
  cleanup()
  expect(onRename.mock.calls).toEqual(saved)
})

test('Enter on an unchanged name closes the whole menu, which would take the next words for a new one', async () => {
  const field = await typeName('Fog', vi.fn())
  const goesOn = fireEvent.keyDown(field, { key: 'Enter' })
  // into the text below, as a new paragraph
  expect(goesOn).toBe(false)
  await vi.waitFor(() => expect(document.querySelector('.menu')).toBeNull())
})

test('a refused name is given back with the reason when its menu goes', async () => {
  const show = vi.spyOn(toast, 'error')
  const onRename = vi.fn()
  await typeName('Taken', onRename)
  fireEvent.pointerDown(document.body)
  cleanup()
  const notice = ['There is one already', { description: 'Taken' }]
  await vi.waitFor(() => expect(show.mock.calls).toEqual([notice]))
  expect(onRename).not.toHaveBeenCalled()
})
