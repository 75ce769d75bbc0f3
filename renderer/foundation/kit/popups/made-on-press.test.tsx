// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { StrictMode } from 'react'
import { expect, it, vi } from 'vitest'
import { MadeOnPress } from './made-on-press'

it('hands the first press and the focus to the real button', () => {
  const press = vi.fn()
  const made = <button type="button" aria-label="Real" onClick={({ detail }) => press(detail)} />
  render(<MadeOnPress aria-haspopup="menu" aria-label="Plain" made={made} />, {
    wrapper: StrictMode,
  })
  // A `detail` of 1 is a click by mouse. It has to arrive at the real button unchanged, since 0
  // would pass for a click by keyboard; `StrictMode` must not make it arrive twice.
  fireEvent.click(screen.getByRole('button', { name: 'Plain' }), { detail: 1 })
  expect(press).toHaveBeenCalledExactlyOnceWith(1)
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Real' }))
})
