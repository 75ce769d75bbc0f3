// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { guardUnsavedText } from '../../saves/unload-guard'
import { waitForEditorSaves } from '../../saves/wait-for-saves'
import { toast } from '../popups/toast'
import { readName, type StoredFieldOptions, useStoredField } from './use-stored-field'

afterEach(() => void vi.restoreAllMocks())

type Options = Partial<StoredFieldOptions<string>>

function Field({ store, ...options }: Options) {
  const [value, setValue] = useState('Tides')
  const field = useStoredField({
    value,
    read: readName,
    store: async name => {
      if ((await store?.(name)) === false) return false
      setValue(name)
      return true
    },
    ...options,
  })
  return (
    <>
      <textarea {...field} />
      <button type="button" onClick={() => setValue('From elsewhere')} />
    </>
  )
}

function show(options: Options = {}) {
  const store = vi.fn()
  const page = render(<Field store={store} {...options} />)
  const field = screen.getByRole<HTMLTextAreaElement>('textbox')
  field.focus()
  const type = (value: string) => fireEvent.change(field, { target: { value } })
  return { store, page, field, type, stored: () => store.mock.calls.flat() }
}

const leave = (field: HTMLElement) => field.blur()
const leaveWindow = (field: HTMLElement) => {
  vi.spyOn(document, 'hasFocus').mockReturnValue(false)
  fireEvent.blur(field)
}
const press =
  (key: string, more = {}) =>
  (field: HTMLElement) =>
    void fireEvent.keyDown(field, { key, ...more })
const composing = { isComposing: true }

it.each<[string, string, (field: HTMLElement) => unknown, string[], string, Options?]>([
  ['leaving it', ' Low water ', leave, ['Low water'], 'Low water'],
  ['Enter', 'Low water', press('Enter'), ['Low water'], 'Low water'],
  ['Enter, which leads on', 'Low', press('Enter'), ['Low'], 'Low', { leave }],
  ['Escape', 'Low water', press('Escape'), [], 'Tides'],
  ['Escape, which leads on', 'Low water', press('Escape'), [], 'Tides', { leave }],
  ['the Enter of a composed word', '低い', press('Enter', composing), [], '低い', { leave }],
  ['the Escape of a composed word', '低い', press('Escape', composing), [], '低い', { leave }],
  ['Enter in several lines', 'Low', press('Enter'), [], 'Low', { hasLines: true }],
  ['Mod+Enter', 'Low', press('Enter', { ctrlKey: true }), ['Low'], 'Low', { hasLines: true }],
  ['leaving it empty', '  ', leave, [], 'Tides'],
  ['leaving it as it was', 'Tides ', leave, [], 'Tides'],
  ['closing its page', 'Low water', cleanup, ['Low water'], 'Low water'],
  // what it shows stays: the space belongs to the next word
  ['closing the window', 'Low ', () => waitForEditorSaves(), ['Low'], 'Low '],
  ['a look at another program', 'Low ', leaveWindow, ['Low'], 'Low '],
])('after %s, "%s"', async (_, text, end, stored, shown, options) => {
  const { store, field, type } = show(options)
  type(text)
  await end(field)
  await waitFor(() => expect(field.value).toBe(shown))
  expect(store.mock.calls.flat()).toEqual(stored)
})

it('shows a value from elsewhere, but not to somebody who types', async () => {
  const { field, type, stored } = show()
  fireEvent.click(screen.getByRole('button'))
  expect(field.value).toBe('From elsewhere')
  type('Low water')
  fireEvent.click(screen.getByRole('button'))
  expect(field.value).toBe('Low water')
  leave(field)
  expect(stored()).toEqual(['Low water'])
})

it('keeps what could not be stored, says so, and holds the window open', async () => {
  const report = vi.spyOn(toast, 'error')
  const stopGuarding = guardUnsavedText()
  const mayClose = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
  const store = vi.fn().mockRejectedValueOnce(new Error('disk full')).mockResolvedValueOnce(false)
  const { field, type } = show({ store })
  type('Low water')
  leave(field)
  await waitFor(() => expect(field.getAttribute('aria-invalid')).toBe('true'))
  expect(field.value).toBe('Low water')
  expect(report.mock.calls).toEqual([['disk full']])
  expect(await waitForEditorSaves()).toBe('failed')
  expect(mayClose()).toBe(false)
  expect(await waitForEditorSaves()).toBe('saved')
  expect(mayClose()).toBe(true)
  stopGuarding()
})

it('hands back what could not be stored when its page has gone', async () => {
  const notice = vi.spyOn(toast, 'warning')
  const { page, type } = show({ store: () => false })
  type('Low water')
  page.unmount()
  await waitFor(() =>
    expect(notice).toHaveBeenCalledWith(
      expect.any(String),
      expect.objectContaining({ description: 'Low water' }),
    ),
  )
})

it('with a pause of 0 stores each letter, and at Escape the value from before', async () => {
  const { field, type, stored } = show({ pauseMs: 0 })
  type('L')
  await waitFor(() => expect(stored()).toEqual(['L']))
  type('Lo ')
  expect(field.value).toBe('Lo ')
  press('Escape')(field)
  await waitFor(() => expect(field.value).toBe('Tides'))
  expect(stored()).toEqual(['L', 'Lo', 'Tides'])
})
