// @vitest-environment happy-dom

import { followUntakenWords } from '@pages/workspace/untaken-words'
import { fireEvent, render } from '@testing-library/react'
import { expect, onTestFinished, test } from 'vitest'
import { SidebarDisclosureSection } from './sidebar-disclosure-section'

test.each(['Add', /section/])('words typed on the button %s of a header do not press it', name => {
  onTestFinished(followUntakenWords())
  const { getByRole, unmount } = render(
    <SidebarDisclosureSection
      title="Aliases"
      onToggleCollapsed={() => {}}
      headerAction={<button type="button">Add</button>}
    />,
  )
  onTestFinished(unmount)
  const button = getByRole('button', { name })
  button.focus()
  const press = (key: string) => fireEvent.keyDown(button, { key })
  for (const letter of 'The') press(letter)
  expect(press(' ')).toBe(false)
})
