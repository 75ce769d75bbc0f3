import { createSerialQueue } from './serial-queue'

/**
 * Backups, restores, storage clean-up and sync run one at a time, in the order in which they were
 * asked for. What runs in here never waits for another queued operation: that one would only start
 * afterwards. It calls the steps whose names end in `Unsafe`.
 */
export const runBackupOperation = createSerialQueue()

let lastWork: Promise<unknown> = Promise.resolve()

/** The same for work on thousands of rows, which the end of the program must not cut short. */
export function runToTheEnd<Result>(work: () => Promise<Result>): Promise<Result> {
  const outcome = runBackupOperation(work)
  lastWork = outcome.catch(() => {})
  return outcome
}

/** For the end of the program: who closes the window while a book is copied still wants the copy. */
export const finishOperations = () => lastWork
