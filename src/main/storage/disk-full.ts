/** SQLite and the file system each have a code of their own; both survive the way from a thread. */
export const isDiskFull = (error: unknown) =>
  error instanceof Error &&
  'code' in error &&
  /^(?:ENOSPC|EDQUOT|SQLITE_FULL)$/.test(`${error.code}`)
