// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { EditableTitle } from './editable-title'

// The last column lists what is reported: trimmed text that differs from the old name, or nothing.
it.each([
  ['  New <b> & old ', 'blur', ['New <b> & old']],
  ['   ', 'blur', []],
  ['Old name', 'blur', []],
  ['Typed', 'Escape', []],
  ['Typed', 'closing the page', ['Typed']],
])('"%s" ended by %s gives %j', (typed, end, expected) => {
  const onTitleChange = vi.fn()
  const { unmount } = render(
    <EditableTitle title="Old name" entityType="folder" onTitleChange={onTitleChange} />,
  )
  const title = screen.getByRole('textbox')
  title.focus()
  title.textContent = typed
  // The title still has the focus here, and the component saves on leaving only then.
  if (end === 'closing the page') unmount()
  else if (end === 'blur') fireEvent.blur(title)
  else fireEvent.keyDown(title, { key: end })
  // Flattened, so that an empty list means no call at all.
  expect(onTitleChange.mock.calls.flat()).toEqual(expected)
  if (expected.length === 0) expect(title.textContent).toBe('Old name')
})

it('keeps what is being typed when the name changes elsewhere, and takes that name where nothing is', () => {
  const onTitleChange = vi.fn()
  const titled = (title: string) => (
    <EditableTitle title={title} entityType="folder" onTitleChange={onTitleChange} />
  )
  const { rerender } = render(titled('Old name'))
  screen.getByRole('textbox').focus()
  rerender(titled('From elsewhere'))
  const title = screen.getByRole('textbox')
  expect([title.textContent, title === document.activeElement]).toEqual(['From elsewhere', true])
  // Focus alone didn't hold back the first new name. This input event marks the field as being
  // typed in, so the second one leaves it alone.
  fireEvent.input(title, { target: { textContent: 'Half a na' } })
  rerender(titled('Once more'))
  expect(title.textContent).toBe('Half a na')
  // The typed text is compared with the newest name, "Once more", and reported a single time.
  fireEvent.blur(title)
  expect(onTitleChange.mock.calls).toEqual([['Half a na']])
})
