// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { HISTORY_PLAYBACK_STEP_MS, useHistoryPlayback } from './use-history-playback'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const waitSteps = (steps: number) =>
  act(() => void vi.advanceTimersByTime(steps * HISTORY_PLAYBACK_STEP_MS))

test('a replay from the end starts over, waits for each text, and stops on the newest', () => {
  const { result, rerender } = renderHook(
    (ready: boolean) => {
      const [index, showIndex] = useState(2)
      return { index, ...useHistoryPlayback({ index, count: 3, ready, showIndex }) }
    },
    { initialProps: false },
  )
  act(() => result.current.play())
  waitSteps(5)
  expect(result.current).toMatchObject({ index: 0, playing: true })
  rerender(true)
  waitSteps(1)
  waitSteps(0.9)
  act(() => result.current.setSpeed(2))
  waitSteps(0.4)
  expect(result.current.index).toBe(1)
  waitSteps(0.1)
  expect(result.current).toMatchObject({ index: 2, playing: false })
})
