// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { TimerPanel } from './timer-panel'
import { useWritingTimerState } from './timer-state'
import { useCountdown } from './use-countdown'

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test('a countdown completes once per run', () => {
  vi.useFakeTimers({ now: 0 })
  const [setTimeLeft, onComplete] = [vi.fn(), vi.fn()]
  const { rerender } = renderHook(
    timerEndsAt => useCountdown({ timerEndsAt, setTimeLeft, onComplete }),
    { initialProps: 2000 },
  )
  vi.advanceTimersByTime(1999)
  expect([setTimeLeft.mock.lastCall, onComplete.mock.calls.length]).toEqual([[1], 0])
  vi.advanceTimersByTime(1000)
  expect(onComplete).toHaveBeenCalledTimes(1)
  rerender(4000)
  vi.advanceTimersByTime(2000)
  expect(onComplete).toHaveBeenCalledTimes(2)
})

test.each([
  ['7x5', 'Enter', [75 * 60 + 30]],
  ['7519', 'Enter', [7200]],
  ['', 'Enter', undefined],
  ['40', 'Escape', undefined],
  ['40', 'ArrowUp', [26 * 60 + 30]],
])('at 25:30, typing "%s" into the minutes and %s', (value, key, expected) => {
  const onTimeLeftChange = vi.fn()
  render(
    <TimerPanel
      timeLeft={25 * 60 + 30}
      isRunning={false}
      onTimeLeftChange={onTimeLeftChange}
      onStart={vi.fn()}
      onPause={vi.fn()}
    />,
  )
  fireEvent.click(screen.getByRole('button', { name: 'Minutes: 25. Click to edit' }))
  const field = screen.getByRole('textbox', { name: 'Minutes' })
  fireEvent.change(field, { target: { value } })
  fireEvent.keyDown(field, { key })
  expect(onTimeLeftChange.mock.lastCall).toEqual(expected)
})

test('a session that is given more time keeps its runs, and one without time is over', () => {
  vi.useFakeTimers({ now: 1000 })
  const { result } = renderHook(useWritingTimerState)
  const at = (now: number, change: () => void) => {
    vi.setSystemTime(now)
    act(change)
  }
  at(1000, () => result.current.setDuration(25 * 60))
  at(2000, () => result.current.startTimer())
  at(3000, () => result.current.pauseTimer())
  at(4000, () => result.current.setDuration(10 * 60))
  at(5000, () => result.current.startTimer())
  expect(result.current).toMatchObject({ runs: [[2000, 3000], [5000]], timerEndsAt: 605_000 })
  at(6000, () => result.current.pauseTimer())
  at(7000, () => result.current.setDuration(0))
  expect(result.current.runs).toEqual([])
})
