// @vitest-environment happy-dom
import { render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { KeyboardShortcut } from './keyboard-shortcut'

test.each([
  ['⌘⇧Z / Ctrl+Y', ['⌘', '⇧', 'Z', 'Ctrl', 'Y']],
  ['Ctrl++', ['Ctrl', '+']],
])('the key caps of %s', (shortcut, caps) => {
  const { container } = render(<KeyboardShortcut>{shortcut}</KeyboardShortcut>)
  expect(Array.from(container.querySelectorAll('kbd'), key => key.textContent)).toEqual(caps)
})
