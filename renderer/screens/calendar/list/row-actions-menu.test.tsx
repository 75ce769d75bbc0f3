// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, test } from 'vitest'
import { RowActionsMenu } from './row-actions-menu'

// Removes the first case's rows, which the second case's queries would otherwise find too.
afterEach(cleanup)

function Rows() {
  const [names, setNames] = useState(['Frost', 'Thaw', 'Seed'])
  return names.map(name => (
    <RowActionsMenu
      key={name}
      name={name}
      onDelete={() => setNames(now => now.filter(other => other !== name))}
    />
  ))
}

// Thaw, in the middle, passes the focus to the row after it; Seed, the last, to the one before.
test.each([
  ['Thaw', 'Seed'],
  ['Seed', 'Thaw'],
])('the focus goes from the deleted row of %s to that of %s', async (deleted, next) => {
  render(<Rows />)
  // Gives null for a missing row instead of throwing, as the wait for the removal needs.
  const menu = (name: string) => screen.queryByRole('button', { name: `Actions for ${name}` })
  fireEvent.click(menu(deleted)!)
  fireEvent.click(await screen.findByRole('menuitem', { name: 'Delete' }))
  await waitFor(() => expect(menu(deleted)).toBeNull())
  await waitFor(() => expect(document.activeElement).toBe(menu(next)))
})
