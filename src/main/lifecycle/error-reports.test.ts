/*
 * Checks that an error on the output streams is neither thrown nor reported.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { reportUncaughtErrors } from './error-reports'

const events = ['uncaughtException', 'unhandledRejection'] as const
const before = events.map(event => process.listeners(event as 'uncaughtException'))

// Takes off only the listeners a test added to the process, not those of the test runner.
afterEach(() => {
  for (const [at, event] of events.entries())
    for (const listener of process.listeners(event as 'uncaughtException'))
      if (!before[at]!.includes(listener)) process.off(event, listener)
})

test('a closed terminal is no error', () => {
  const report = vi.fn()
  reportUncaughtErrors(report)
  // Emitting 'error' without a listener throws.
  for (const output of [process.stdout, process.stderr])
    expect(() => output.emit('error', new Error('write EPIPE'))).not.toThrow()
  expect(report).not.toHaveBeenCalled()
})
