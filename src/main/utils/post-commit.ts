import { debugLogger } from './logger'

/**
 * Work that follows a commit. It can no longer change whether the save succeeded, so a failure is
 * logged and goes no further: raised, it would have the page save again what is already stored.
 */
export async function runPostCommitSideEffects(
  context: string,
  tasks: readonly (() => unknown)[],
): Promise<void> {
  const outcomes = await Promise.allSettled(tasks.map(async task => task()))
  for (const outcome of outcomes) {
    if (outcome.status === 'fulfilled') continue
    const { message = String(outcome.reason) } = outcome.reason ?? {}
    debugLogger.database('error', `${context} post-commit side effect failed`, message)
  }
}
