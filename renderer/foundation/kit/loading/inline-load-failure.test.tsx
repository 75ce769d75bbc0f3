// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { CommandMenu, CommandMenuItem, CommandMenuList } from '../menus/command-menu'
import { InlineLoadFailure } from './inline-load-failure'

it('leaves Enter to the button that tries again, above a list that would choose by it', () => {
  const choose = vi.fn()
  render(
    <CommandMenu label="Tags">
      <InlineLoadFailure queries={[{ isError: true, refetch: vi.fn() }]} text="No answer." />
      <CommandMenuList>
        <CommandMenuItem onSelect={choose}>Lighthouse</CommandMenuItem>
      </CommandMenuList>
    </CommandMenu>,
  )
  // `fireEvent` returns false once a handler has prevented the default. In a browser that would
  // stop Enter from pressing the button, so true shows that the menu around it has left the key
  // alone.
  const isLeftToButton = fireEvent.keyDown(screen.getByRole('button'), { key: 'Enter' })
  expect(isLeftToButton).toBe(true)
  // The list has an item that Enter could choose, so this would fail if the key still reached the
  // menu.
  expect(choose).not.toHaveBeenCalled()
})
