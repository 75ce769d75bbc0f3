// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getHoverPreviewPosition } from './hover-preview-position'
import { usePreviewState } from './use-preview-state'

const anchor = { left: 50, right: 350, top: 200, height: 26 }
const target = (id: number) => ({ entityType: 'segment', id, name: `${id}` }) as const

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  document.body.className = ''
})

function openSidebar() {
  const { result } = renderHook(() => usePreviewState())
  const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms))
  return {
    wait,
    shown: () => (result.current.state.open ? result.current.state.target?.id : undefined),
    isGliding: () => result.current.state.animatePosition,
    enter: (id: number) => act(() => result.current.controls.showPreview(target(id), anchor)),
    leave: () => act(() => result.current.controls.scheduleHidePreview()),
  }
}

test('the card opens after a rest, follows to the next row at once, and closes when nobody is there', () => {
  const { enter, leave, wait, shown, isGliding } = openSidebar()
  enter(1)
  wait(399)
  expect(shown()).toBeUndefined()
  wait(1)
  expect([shown(), isGliding()]).toEqual([1, false])
  leave()
  wait(149)
  enter(2)
  expect([shown(), isGliding()]).toEqual([2, true])
  leave()
  wait(150)
  expect(shown()).toBeUndefined()
  enter(3)
  wait(399)
  expect(shown()).toBeUndefined()
})

test('it closes when the tree scrolls, and does not open during a drag', () => {
  const { enter, wait, shown } = openSidebar()
  enter(1)
  wait(400)
  act(() => void window.dispatchEvent(new Event('scroll')))
  expect(shown()).toBeUndefined()
  document.body.className = 'sidebar-dragging'
  enter(2)
  wait(400)
  expect(shown()).toBeUndefined()
})

test.each([
  ['a drop has moved', () => new PointerEvent('pointerdown')],
  ['a menu closed by a key has left', () => new KeyboardEvent('keydown')],
])('it does not open for a row that %s under the pointer', (_, makeEvent) => {
  const { enter, wait, shown } = openSidebar()
  const move = (buttons: number) =>
    window.dispatchEvent(new PointerEvent('pointermove', { buttons }))
  window.dispatchEvent(makeEvent())
  move(1)
  enter(1)
  wait(400)
  expect(shown()).toBeUndefined()
  move(0)
  enter(2)
  wait(400)
  expect(shown()).toBe(2)
})

test('it neither stays nor comes while the writer types', () => {
  const { enter, wait, shown } = openSidebar()
  for (const rest of [400, 399]) {
    window.dispatchEvent(new PointerEvent('pointermove'))
    enter(1)
    wait(rest)
    act(() => void window.dispatchEvent(new KeyboardEvent('keydown')))
    wait(400)
    expect(shown()).toBeUndefined()
  }
})

test.each([
  ['beside the row', anchor, { x: 360, y: 213 }],
  ['where there is just room', { ...anchor, right: 690 }, { x: 700, y: 213 }],
  ['on the left of a row without room', { ...anchor, left: 400, right: 691 }, { x: 102, y: 213 }],
  ['within the window', { ...anchor, left: 100, right: 950, top: 2000 }, { x: 12, y: 688 }],
])('the card stands %s', (_, place, expected) => {
  Object.assign(window, { innerWidth: 1000, innerHeight: 700 })
  expect(getHoverPreviewPosition(place)).toEqual(expected)
})
