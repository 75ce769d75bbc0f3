let tail: Promise<unknown> = Promise.resolve()

/**
 * Backups, restores, storage clean-up and sync run one at a time, in the order in which they were
 * asked for. What runs in here never waits for another queued operation: that one would only start
 * afterwards. It calls the steps whose names end in `Unsafe`.
 */
export function runBackupOperation<T>(operation: () => T | Promise<T>): Promise<T> {
  const outcome = tail.then(() => operation())
  tail = outcome.catch(() => {})
  return outcome
}
