// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useSidebarHoverPeek } from './use-sidebar-hover-peek'

/**
 * The preview is a bare input marked as such, so focus on it satisfies the hook's preview selector
 * without rendering a real panel.
 */
function Frame({ path }: { readonly path: string }) {
  const { rootRef, section, handlers } = useSidebarHoverPeek(path, 1, false)
  return (
    <div ref={rootRef} data-testid="frame" {...handlers}>
      <button type="button" data-sidebar-section="settings" />
      {section && <input data-sidebar-preview="true" />}
    </div>
  )
}

beforeEach(() => {
  vi.useFakeTimers()
  // Makes the hook's hover check pass whatever the test environment would report, so the pointer
  // type decides in these tests.
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/**
 * 100 ms covers the opening and the closing delay alike, but not the 300 ms of a switch between
 * peeks.
 */
const wait = () => act(() => vi.advanceTimersByTime(100))
const preview = () => screen.queryByRole('textbox')

function restOnSettings(pointerType = 'mouse') {
  const view = render(<Frame path="/segments/1" />)
  fireEvent.pointerOver(screen.getByRole('button'), { pointerType, buttons: 0 })
  wait()
  return view
}

test('a finger opens no peek', () => {
  restOnSettings('touch')
  expect(preview()).toBeNull()
})

test('a peek in which the writer types stays without the pointer, until Escape leads back', () => {
  restOnSettings()
  // Focus is what holds the peek here: the close timer runs out in the wait below, finds focus in
  // the preview and leaves it open.
  act(() => preview()!.focus())
  fireEvent.pointerLeave(screen.getByTestId('frame'))
  wait()
  fireEvent.keyDown(preview()!, { key: 'Escape' })
  expect(preview()).toBeNull()
  expect(document.activeElement).toBe(screen.getByRole('button'))
})

test('a peek that ended with its page is not there again on the way back', () => {
  const { rerender } = restOnSettings()
  expect(preview()).not.toBeNull()
  // The new path no longer matches the one stored with the peek, so the hook drops it.
  rerender(<Frame path="/settings" />)
  rerender(<Frame path="/segments/1" />)
  expect(preview()).toBeNull()
})
