// @vitest-environment happy-dom
import type { PaneSide } from '@pages/workspace/tabs/workspace-tab'
import { renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { usePaneKeys } from './pane-keys'

test('a page keeps its key on whichever side another is opened and closed, also when both show one text', () => {
  const { result, rerender } = renderHook(usePaneKeys, {
    initialProps: undefined as PaneSide | undefined,
  })
  // The only page starts with the first key. Opening another on the left must move that key to the
  // second place.
  const [page] = result.current
  rerender('left')
  expect(result.current[1]).toBe(page)
  // With the right page focused, closing leaves that one, so its key returns to the first place.
  rerender('right')
  rerender(undefined)
  expect(result.current[0]).toBe(page)
  rerender('right')
  expect(result.current[0]).toBe(page)
  rerender('left')
  rerender(undefined)
  expect(result.current[0]).toBe(page)
})
