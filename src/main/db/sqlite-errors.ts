/** What SQLite and its driver throw, or anything else that was thrown; others number their codes. */
type SqliteErrorLike = {
  readonly code?: string | number
  readonly message?: string
  readonly name?: string
  readonly cause?: unknown
}

export type SqliteErrorKind =
  | 'unique'
  | 'notNull'
  | 'foreignKey'
  | 'check'
  | 'primaryKey'
  | 'busy'
  | 'locked'
  | 'readonly'
  | 'cantOpen'
  | 'full'
  | 'corrupt'
  | 'io'
  | 'unknown'

const kindsByCode = new Map<string, SqliteErrorKind>([
  ['SQLITE_CONSTRAINT_UNIQUE', 'unique'],
  ['SQLITE_CONSTRAINT_NOTNULL', 'notNull'],
  ['SQLITE_CONSTRAINT_FOREIGNKEY', 'foreignKey'],
  ['SQLITE_CONSTRAINT_CHECK', 'check'],
  ['SQLITE_CONSTRAINT_PRIMARYKEY', 'primaryKey'],
  ['SQLITE_BUSY', 'busy'],
  ['SQLITE_LOCKED', 'locked'],
  ['SQLITE_READONLY', 'readonly'],
  ['SQLITE_CANTOPEN', 'cantOpen'],
  ['SQLITE_FULL', 'full'],
  ['SQLITE_CORRUPT', 'corrupt'],
  ['SQLITE_NOTADB', 'corrupt'],
  ['SQLITE_IOERR', 'io'],
])

const kindsByPhrase: readonly (readonly [phrase: string, kind: SqliteErrorKind])[] = [
  ['unique constraint failed', 'unique'],
  ['not null constraint failed', 'notNull'],
  ['foreign key constraint failed', 'foreignKey'],
  ['check constraint failed', 'check'],
  ['primary key', 'primaryKey'],
  ['database is locked', 'locked'],
  ['database is busy', 'busy'],
  ['readonly', 'readonly'],
  ['unable to open database', 'cantOpen'],
  ['database or disk is full', 'full'],
  ['database disk image is malformed', 'corrupt'],
  ['file is not a database', 'corrupt'],
  // a damaged header, which SQLite reports as a plain SQLITE_ERROR
  ['unsupported file format', 'corrupt'],
  // likewise a full-text index that lacks its tables
  ['vtable constructor failed', 'corrupt'],
  ['disk i/o error', 'io'],
]

export const isSqliteErrorLike = (value: unknown): value is SqliteErrorLike =>
  typeof value === 'object' && value !== null

/** Only SQLite's own errors, and those that stand for one. */
export const isSqliteError = (value: unknown): value is SqliteErrorLike =>
  isSqliteErrorLike(value) && String(value.code).startsWith('SQLITE_')

export function getSqliteErrorKind({ code = '', message = '' }: SqliteErrorLike): SqliteErrorKind {
  const text = message.toLowerCase()
  return (
    kindsByCode.get(baseCodeOf(String(code))) ??
    kindsByPhrase.find(([phrase]) => text.includes(phrase))?.[1] ??
    'unknown'
  )
}

/**
 * Extended codes name the cause after the base code, as in `SQLITE_IOERR_WRITE`. Only a busy or
 * locked database is judged by its message, which tells the two apart better.
 */
function baseCodeOf(code: string): string {
  if (/^SQLITE_(BUSY|LOCKED)_/.test(code)) return code
  return [...kindsByCode.keys()].find(base => code.startsWith(base)) ?? code
}

/** The system refused to read or write in the workspace folder; the content may be sound. */
export const isSqliteStorageAccessError = (error: unknown) => hasKind(error, ['io', 'readonly'])

/** May go away by itself: the same write is worth another try. */
export const isTransientSqliteError = (error: unknown) => hasKind(error, ['io', 'busy', 'locked'])

/** The connection's file handles may be dead, as after a drive was unplugged. */
export const isSqliteConnectionError = (error: unknown) =>
  hasKind(error, ['io', 'readonly', 'cantOpen', 'corrupt'])

const hasKind = (error: unknown, kinds: readonly SqliteErrorKind[]) =>
  hasCause(error, cause => kinds.includes(getSqliteErrorKind(cause)))

const MAX_CAUSES = 5

/** Looks through an error and what has caused it. */
export function hasCause(error: unknown, isIt: (cause: SqliteErrorLike) => boolean): boolean {
  let current = error
  for (let depth = 0; depth < MAX_CAUSES && isSqliteErrorLike(current); depth += 1) {
    if (isIt(current)) return true
    current = current.cause
  }
  return false
}

export function isSqliteCorruptionError(error: unknown): boolean {
  return isSqliteErrorLike(error) && getSqliteErrorKind(error) === 'corrupt'
}
