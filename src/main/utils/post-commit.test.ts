/*
 * Checks that a task that throws at once and one that rejects with null neither stop the task
 * after them nor reach the caller, and that each failure is logged.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { runPostCommitSideEffects } from './post-commit'

it('runs every task and lets no failure reach the caller', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  onTestFinished(() => log.mockRestore())
  const last = vi.fn()
  const throwing = () => {
    throw new Error('at once')
  }
  await runPostCommitSideEffects('Saved segment 1', [throwing, () => Promise.reject(null), last])
  expect(last).toHaveBeenCalledOnce()
  expect(log).toHaveBeenCalledTimes(2)
})
