// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { InlineNumberField } from './inline-number-field'
import { RangeInput } from './range-input'

it('saves a number once, also when its page closes under it', () => {
  const onSave = vi.fn()
  const page = render(<InlineNumberField value={3} onSave={onSave} />)
  const field = screen.getByRole('spinbutton')
  fireEvent.change(field, { target: { value: '12' } })
  fireEvent.blur(field)
  page.rerender(<InlineNumberField value={12} onSave={onSave} />)
  fireEvent.change(field, { target: { value: '1200' } })
  page.unmount()
  expect(onSave.mock.calls).toEqual([['12'], ['1200']])
})

it('saves the number beside a slider when its page closes under it', () => {
  const onCommit = vi.fn()
  const page = render(
    <RangeInput ariaLabel="Size" value={3} min={0} max={50} step={1} onValueCommit={onCommit} />,
  )
  fireEvent.change(screen.getByRole('spinbutton'), { target: { value: '12' } })
  page.unmount()
  expect(onCommit.mock.calls).toEqual([[12]])
})
