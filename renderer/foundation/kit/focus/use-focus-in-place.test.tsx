// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, test } from 'vitest'
import { useFocusInPlace } from './use-focus-in-place'

afterEach(cleanup)

function Words() {
  const [words, setWords] = useState(['ebb', 'flood', 'neap'])
  const [spoken, setSpoken] = useState('')
  return (
    <section {...useFocusInPlace('li')}>
      <input aria-label="New word" />
      <ul>
        {words.map(word => (
          <li key={word}>
            {spoken !== word && (
              <button type="button" onClick={() => setSpoken(word)}>
                Say {word}
              </button>
            )}
            <button type="button" onClick={() => setWords(words.filter(each => each !== word))}>
              Remove {word}
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}

const nameOf = (element: Element | null) =>
  element?.getAttribute('aria-label') ?? element?.textContent

test('what is pressed and goes leaves the focus in its place', async () => {
  render(<Words />)
  for (const [pressed, focused] of [
    ['Say flood', 'Remove flood'],
    ['Remove flood', 'Remove neap'],
    ['Remove neap', 'Remove ebb'],
    ['Remove ebb', 'New word'],
  ] as const) {
    const button = screen.getByRole('button', { name: pressed })
    button.focus()
    fireEvent.click(button)
    await waitFor(() => expect(nameOf(document.activeElement)).toBe(focused))
  }
})
