// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import { CommandMenu, CommandMenuInput, CommandMenuItem, CommandMenuList } from './command-menu'

const PAGES = ['Study', 'Gallery', 'Chronology']

/**
 * Filters the pages itself, with cmdk's own filter off, so the rows change from outside the menu.
 * Only the names are lowercased: a query with a capital would find nothing.
 */
function Palette() {
  const [query, setQuery] = useState('')
  const found = PAGES.filter(name => name.toLowerCase().includes(query))
  return (
    <CommandMenu label="Pages" shouldFilter={false}>
      <CommandMenuInput value={query} onValueChange={setQuery} />
      <CommandMenuList>
        {found.map(name => (
          <CommandMenuItem key={name} value={name}>
            {name}
          </CommandMenuItem>
        ))}
      </CommandMenuList>
    </CommandMenu>
  )
}

it('tells at every step which option Enter will choose', async () => {
  // cmdk's list watches its own size, so rendering it needs this class to exist; the test needs no
  // measurements.
  vi.stubGlobal(
    'ResizeObserver',
    class {
      observe() {}
      unobserve() {}
      disconnect() {}
    },
  )
  // cmdk scrolls the selected item into view, which would throw without this method.
  Element.prototype.scrollIntoView ??= () => {}
  render(<Palette />)
  const field = screen.getByRole('combobox')
  const expectAnnounced = (name: string) =>
    vi.waitFor(() => {
      // Both must agree: the option marked as selected, and the one the field points to by its id.
      // The wait is needed because the mark and the id may settle only after the event.
      expect(screen.getByRole('option', { selected: true }).textContent).toBe(name)
      const told = document.getElementById(field.getAttribute('aria-activedescendant') ?? '')
      expect(told?.textContent).toBe(name)
    })

  field.focus()
  await expectAnnounced('Study')
  fireEvent.keyDown(field, { key: 'ArrowDown' })
  await expectAnnounced('Gallery')
  // Removes the selected row, Gallery, so the selection has to move to the only one left.
  fireEvent.change(field, { target: { value: 'chron' } })
  await expectAnnounced('Chronology')
  // All three rows return, and the selection must go back to the first instead of staying on
  // Chronology.
  fireEvent.change(field, { target: { value: '' } })
  await expectAnnounced('Study')
})
