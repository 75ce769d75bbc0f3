import { createSerialQueue } from './serial-queue'

/**
 * Backups, restores, storage clean-up and sync run one at a time, in the order in which they were
 * asked for. What runs in here never waits for another queued operation: that one would only start
 * afterwards. It calls the steps whose names end in `Unsafe`.
 */
export const runBackupOperation = createSerialQueue()
