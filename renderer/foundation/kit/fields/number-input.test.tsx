// @vitest-environment happy-dom
import { fireEvent, render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { NumberInput } from './number-input'

test('a key on a step button counts also after a press that was released elsewhere', () => {
  const { getByRole } = render(<NumberInput defaultValue={1} />)
  const more = getByRole('button', { name: 'Increase value' })
  fireEvent.pointerDown(more)
  fireEvent.pointerLeave(more)
  fireEvent.click(more, { detail: 0 })
  expect(getByRole('spinbutton')).toHaveProperty('value', '3')
})
