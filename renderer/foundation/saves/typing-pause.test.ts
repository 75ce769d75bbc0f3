// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { whenTypingPauses } from './typing-pause'

it('waits for the end of what is being typed, but not for an untouched keyboard', async () => {
  vi.useFakeTimers()
  const rest = vi.fn()
  const press = () => window.dispatchEvent(new KeyboardEvent('keydown', { key: 'a' }))

  await whenTypingPauses()
  press()
  void whenTypingPauses().then(rest)
  for (let typed = 0; typed < 10; typed++) {
    await vi.advanceTimersByTimeAsync(200)
    press()
  }
  expect(rest).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(500)
  expect(rest).toHaveBeenCalledOnce()
  vi.useRealTimers()
})

it('waits as long as somebody writes for what can wait', async () => {
  vi.useFakeTimers()
  const rest = vi.fn()
  const press = () => window.dispatchEvent(new KeyboardEvent('keydown', { key: 'a' }))
  press()
  void whenTypingPauses({ pauseMs: 2000, longestWaitMs: Number.POSITIVE_INFINITY }).then(rest)
  for (let typed = 0; typed < 30; typed++) {
    await vi.advanceTimersByTimeAsync(1500)
    press()
  }
  expect(rest).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(2100)
  expect(rest).toHaveBeenCalledOnce()
  vi.useRealTimers()
})
