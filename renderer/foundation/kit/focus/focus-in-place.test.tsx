// @vitest-environment happy-dom
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { DeleteConfirmDialog } from '../popups/delete-confirm-dialog'
import { keepFocusSteady } from './steady-focus'

keepFocusSteady()

function Words({ asks = false }) {
  const [words, setWords] = useState(['ebb', 'flood', 'neap'])
  const [spoken, setSpoken] = useState('')
  const [asked, setAsked] = useState('')
  const remove = (word: string) => {
    setWords(words.filter(each => each !== word))
    setAsked('')
  }
  return (
    <main tabIndex={-1}>
      <section data-focus-in-place="li">
        <input aria-label="New word" />
        {words.includes(spoken) && (
          <button type="button" onClick={() => setSpoken('')}>
            Hush
          </button>
        )}
        <ul>
          {words.map(word => (
            <li key={word}>
              {spoken !== word && (
                <button type="button" onClick={() => setSpoken(word)}>
                  Say {word}
                </button>
              )}
              <button type="button" onClick={() => (asks ? setAsked(word) : remove(word))}>
                Remove {word}
              </button>
            </li>
          ))}
        </ul>
      </section>
      <DeleteConfirmDialog
        open={asked !== ''}
        onOpenChange={() => setAsked('')}
        onConfirm={() => remove(asked)}
      />
    </main>
  )
}

const nameOf = (element: Element | null) =>
  element?.getAttribute('aria-label') ?? element?.textContent

const press = (name: string) => {
  const button = screen.getByRole('button', { name })
  button.focus()
  fireEvent.click(button)
}

const expectFocusOn = (name: string) =>
  waitFor(() => expect(nameOf(document.activeElement)).toBe(name))

test('what is pressed and goes leaves the focus to what is in its place', async () => {
  render(<Words />)
  for (const [pressed, focused] of [
    ['Say flood', 'Remove flood'],
    ['Remove flood', 'Remove neap'],
    ['Remove neap', 'Remove ebb'],
    ['Remove ebb', 'New word'],
  ] as const) {
    press(pressed)
    await expectFocusOn(focused)
  }
})

test('what goes in front of the items leads to none of them', async () => {
  render(<Words />)
  press('Say neap')
  await expectFocusOn('Remove neap')
  press('Hush')
  await screen.findByRole('button', { name: 'Say neap' })
  expect(document.activeElement).toBe(screen.getByRole('main'))
})

test('an item that a dialog has asked about leaves the focus to the next', async () => {
  render(<Words asks />)
  press('Remove flood')
  await screen.findByRole('alertdialog')
  press('Delete')
  await expectFocusOn('Remove neap')
})
