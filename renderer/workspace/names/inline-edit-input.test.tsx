// @vitest-environment happy-dom
import { guardUnsavedText } from '@pages/foundation/saves/unload-guard'
import { waitForEditorSaves } from '@pages/foundation/saves/wait-for-saves'
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { InlineEditInput } from './inline-edit-input'

function typeName(onSave: () => unknown) {
  const page = render(<InlineEditInput value="Tides" onSave={onSave} />)
  const field = screen.getByRole('textbox')
  field.focus()
  fireEvent.change(field, { target: { value: 'Low water' } })
  return page
}

test('a name is saved when its page closes under it', () => {
  const onSave = vi.fn()
  typeName(onSave).unmount()
  expect(onSave.mock.calls).toEqual([['Low water']])
})

test('Enter leaves the name, but not while it confirms a composed word', () => {
  const onSave = vi.fn()
  typeName(onSave)
  const field = screen.getByRole('textbox')
  fireEvent.keyDown(field, { key: 'Enter', isComposing: true })
  expect(document.activeElement).toBe(field)
  fireEvent.keyDown(field, { key: 'Enter' })
  expect(onSave).toHaveBeenCalledExactlyOnceWith('Low water')
})

test('after Enter the keyboard is at what the name belongs to', () => {
  render(
    <h1 tabIndex={-1}>
      <InlineEditInput value="Tides" onSave={vi.fn()} />
    </h1>,
  )
  const field = screen.getByRole('textbox')
  field.focus()
  fireEvent.keyDown(field, { key: 'Enter' })
  expect(document.activeElement).toBe(screen.getByRole('heading'))
})

test.each([
  ['untouched', undefined, 'From elsewhere'],
  ['half typed', 'Low wa', 'Low wa'],
])('a name that changes elsewhere while its field is %s', (_, typed, expected) => {
  const onSave = vi.fn()
  const { rerender } = render(<InlineEditInput value="Tides" onSave={onSave} />)
  const field = screen.getByRole('textbox')
  field.focus()
  if (typed) fireEvent.change(field, { target: { value: typed } })
  rerender(<InlineEditInput value="From elsewhere" onSave={onSave} />)
  fireEvent.blur(field)
  expect(onSave.mock.calls).toEqual([[expected]])
})

test('a name that wraps stays one line of text', () => {
  const onSave = vi.fn()
  render(<InlineEditInput wraps value="Tides" onSave={onSave} />)
  const field = screen.getByRole('textbox')
  field.focus()
  fireEvent.change(field, { target: { value: 'Low\n water' } })
  fireEvent.keyDown(field, { key: 'Enter' })
  expect(onSave).toHaveBeenCalledExactlyOnceWith('Low water')
})

test('a name that cannot be saved keeps the window open until it is', async () => {
  const stopGuarding = guardUnsavedText()
  const mayLeave = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
  let isStored = false
  typeName(async () => isStored)
  expect(await waitForEditorSaves()).toBe('failed')
  expect(mayLeave()).toBe(false)
  isStored = true
  expect(await waitForEditorSaves()).toBe('saved')
  expect(mayLeave()).toBe(true)
  stopGuarding()
})
