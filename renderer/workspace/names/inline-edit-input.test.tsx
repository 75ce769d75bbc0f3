// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { InlineEditInput } from './inline-edit-input'

test('a pasted name stays one line of text, and Enter leads to what it belongs to', () => {
  const onSave = vi.fn()
  render(
    <h1 tabIndex={-1}>
      <InlineEditInput wraps value="Tides" onSave={onSave} />
    </h1>,
  )
  const field = screen.getByRole('textbox')
  field.focus()
  fireEvent.change(field, { target: { value: 'Low\n water' } })
  fireEvent.keyDown(field, { key: 'Enter' })
  expect(onSave).toHaveBeenCalledExactlyOnceWith('Low water')
  expect(document.activeElement).toBe(screen.getByRole('heading'))
})
