// @vitest-environment happy-dom
import { cleanup, fireEvent, render } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from './dropdown-menu'
import { RenameSubmenu } from './rename-submenu'

// The queries from `render` search the whole document body, so a menu left over from one case
// would turn up in the next.
afterEach(cleanup)

// A case pairs a way to leave the field with the calls expected of `onRename`: `[['The Fog']]` is
// one call with one argument, `[]` is none.
test.each([
  ['a press beside the menu', () => fireEvent.pointerDown(document.body), [['The Fog']]],
  ['Tab', (field: Element) => fireEvent.keyDown(field, { key: 'Tab' }), [['The Fog']]],
  ['Escape', (field: Element) => fireEvent.keyDown(field, { key: 'Escape' }), []],
])('%s saves a typed name, or drops it', async (_, leave, saved) => {
  const onRename = vi.fn()
  const { findByRole, getByRole } = render(
    <DropdownMenu defaultOpen>
      <DropdownMenuTrigger>Fog</DropdownMenuTrigger>
      <DropdownMenuContent>
        <RenameSubmenu label="Rename" placeholder="Name" currentName="Fog" onRename={onRename} />
      </DropdownMenuContent>
    </DropdownMenu>,
  )
  fireEvent.click(getByRole('menuitem', { name: 'Rename' }))
  const field = await findByRole('textbox', { name: 'Name' })
  fireEvent.change(field, { target: { value: 'The Fog' } })
  leave(field)
  // The whole list of calls is compared, so saving the name twice would fail too.
  expect(onRename.mock.calls).toEqual(saved)
})
