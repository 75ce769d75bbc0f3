// @vitest-environment happy-dom
import { DEFAULT_COVER_PLACEMENT } from '@shared/manuscript/cover'
import { act, renderHook } from '@testing-library/react'
import type { PointerEvent } from 'react'
import { expect, test, vi } from 'vitest'
import { useCoverGestures } from './use-cover-gestures'

test('a drag is stored as far as it went, also when it ends before its last step is drawn', () => {
  const save = vi.fn(async () => true)
  const options = { stored: DEFAULT_COVER_PLACEMENT, save, onClick: vi.fn() }
  const { props } = renderHook(() => useCoverGestures(options)).result.current
  const currentTarget = {
    setPointerCapture: vi.fn(),
    getBoundingClientRect: () => new DOMRect(0, 0, 100, 150),
  }
  const at = (clientX: number) =>
    ({ currentTarget, pointerId: 1, button: 0, clientX, clientY: 0 }) as unknown as PointerEvent
  act(() => {
    props.onPointerDown(at(0))
    props.onPointerMove(at(10))
    props.onPointerMove(at(25))
    props.onLostPointerCapture(at(25))
  })
  expect(save.mock.calls).toEqual([[{ focalX: 0.25, focalY: 0.5, zoom: 1 }]])
})
