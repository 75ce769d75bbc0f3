/**
 * Puts back a database that an interrupted replacement left moved aside, before anything opens its
 * path. Nothing replaces database files yet, so there is none to put back.
 */
export function recoverInterruptedDatabaseSwap(_databasePath: string): void {}
