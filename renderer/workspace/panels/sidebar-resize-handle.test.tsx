// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { SidebarResizeHandle } from './sidebar-resize-handle'

/**
 * Renders the handle with its default bounds of 320 and 600 and drags it from x 500. Moves and
 * release go to the document, because the separator listens there once it is pressed. The release
 * applies a waiting move itself, so nothing here waits for a frame.
 */
function dragEdge(isOpen: boolean, by: number) {
  const setWidth = vi.fn()
  const onOpenChange = vi.fn()
  const width = isOpen ? 400 : 0
  render(<SidebarResizeHandle {...{ width, isOpen, setWidth, onOpenChange }} defaultWidth={360} />)
  const edge = screen.getByRole('separator')
  edge.setPointerCapture = () => {}
  edge.hasPointerCapture = () => false
  const at = (clientX: number) => ({ clientX, pointerId: 1, button: 0 })
  fireEvent.pointerDown(edge, at(500))
  fireEvent.pointerMove(document, at(500 + by))
  fireEvent.pointerUp(document, at(500 + by))
  return { edge, setWidth, onOpenChange }
}

// An open panel starts at 400: 900 more is cut to 600, 5 stays under the threshold of 6, and 150
// less gives 250, which closes it and stores no width. A closed one starts at 0, so 40 is raised
// to 320.
test.each([
  ['wider', true, 60, [460], []],
  ['far too wide', true, 900, [600], []],
  ['a little', true, 5, [], []],
  ['narrower than it may be', true, -150, [], [false]],
  ['open again', false, 40, [320], [true]],
])('a sidebar is dragged %s', (_, isOpen, by, widths, opened) => {
  const { setWidth, onOpenChange } = dragEdge(isOpen, by)
  expect(setWidth.mock.calls.flat()).toEqual(widths)
  expect(onOpenChange.mock.calls.flat()).toEqual(opened)
})

// The drag of 0 reports nothing, so both widths come from the key and the double click. Home gives
// 320, which is not below the closing limit of 320.
test('keys make an open sidebar narrow, but never close it; a double click brings back its own width', () => {
  const { edge, setWidth, onOpenChange } = dragEdge(true, 0)
  fireEvent.keyDown(edge, { key: 'Home' })
  fireEvent.doubleClick(edge)
  expect(setWidth.mock.calls.flat()).toEqual([320, 360])
  expect(onOpenChange).not.toHaveBeenCalled()
})
