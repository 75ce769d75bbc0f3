// @vitest-environment happy-dom
import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { MultiCombobox } from './multi-combobox'

test('Escape on a closed list leaves what is chosen, and its name in the field', async () => {
  const onChange = vi.fn()
  const options = [{ value: 1, label: 'Ship' }]
  render(<MultiCombobox aria-label="Type" value={1} options={options} onChange={onChange} />)
  const field = screen.getByRole<HTMLInputElement>('combobox', { name: 'Type' })
  await act(async () => field.focus())
  await act(async () => fireEvent.keyDown(field, { key: 'Escape' }))
  expect(field.value).toBe('Ship')
  expect(onChange).not.toHaveBeenCalled()
})
