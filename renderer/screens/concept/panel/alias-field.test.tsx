// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { AliasField } from './alias-field'

afterEach(cleanup)

it.each([
  ['nothing more', undefined, ['Old Ben']],
  ['Enter', () => fireEvent.submit(screen.getByRole('textbox')), ['Old Ben']],
  ['Escape', () => fireEvent.keyDown(screen.getByRole('textbox'), { key: 'Escape' }), []],
])('an alias whose page closes after %s', (_, act, stored) => {
  const onSave = vi.fn(async () => {})
  const page = render(<AliasField name="" onSave={onSave} onClose={() => {}} />)
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Old  Ben ' } })
  act?.()
  page.unmount()
  expect(onSave.mock.calls.flat()).toEqual(stored)
})
