// @vitest-environment happy-dom
import { fireEvent, render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { Link } from './link'

test('Enter follows a link as a click does, with the keys that are held', () => {
  const held: boolean[] = []
  const { getByRole } = render(<Link onClick={({ ctrlKey }) => held.push(ctrlKey)}>Ebb</Link>)
  // Three presses, two clicks: the letter must add nothing, and the last Enter must hand its Ctrl
  // on to the click.
  for (const press of [{ key: 'Enter' }, { key: 'a' }, { key: 'Enter', ctrlKey: true }]) {
    fireEvent.keyDown(getByRole('link'), press)
  }
  expect(held).toEqual([false, true])
})
