import { CONSTRAINT_FAILURE_MESSAGES } from '@shared/storage/constraint-failures'
import { STORAGE_FAILURE_MESSAGES } from '@shared/storage/storage-failures'
import { DatabaseIntegrityError } from './integrity'
import {
  getSqliteErrorKind,
  isSqliteError,
  isSqliteErrorLike,
  type SqliteErrorKind,
} from './sqlite-errors'

type KnownKind = Exclude<SqliteErrorKind, 'unknown'>

const DEFAULT_MESSAGES: Readonly<Record<KnownKind, string>> = {
  ...CONSTRAINT_FAILURE_MESSAGES,
  ...STORAGE_FAILURE_MESSAGES,
}

const FIELD_FORMATTERS: { readonly [Kind in KnownKind]?: (label: string) => string } = {
  unique: label => `${label} must be unique.`,
  notNull: label => `${label} is required.`,
}

/** What the caller knows about the tables it writes, to say the failure in the writer's words. */
export type ErrorWording = {
  /** Table, then column, to the field's name on screen. */
  readonly fieldLabels?: Readonly<Record<string, Readonly<Record<string, string>>>>
  readonly constraintMessages?: Readonly<Record<string, string>>
  readonly fallbackMessages?: { readonly [Kind in KnownKind]?: string }
}

/** The sentence for the writer, or none when this is no failure of the database. */
export function getHumanReadableSqliteErrorMessage(
  error: unknown,
  wording: ErrorWording = {},
): string | undefined {
  if (!isSqliteErrorLike(error)) return
  const kind = getSqliteErrorKind(error)
  if (kind === 'unknown') return
  const target = constraintTargetOf(error.message ?? '')
  const label = columnsOf(target)
    .map(({ table, column }) => wording.fieldLabels?.[table]?.[column])
    .find(Boolean)
  return (
    wording.constraintMessages?.[target] ??
    (label && FIELD_FORMATTERS[kind]?.(label)) ??
    wording.fallbackMessages?.[kind] ??
    DEFAULT_MESSAGES[kind]
  )
}

/** The error to throw instead: the writer's sentence, with SQLite's own error as its cause. */
export function toHumanReadableSqliteError(error: unknown, wording?: ErrorWording): unknown {
  const message = getHumanReadableSqliteErrorMessage(error, wording)
  if (!message || !isSqliteErrorLike(error) || message === error.message) return error
  const { name = 'SqliteError', code } = error
  return Object.assign(new Error(message, { cause: error }), { name, code })
}

const storageKinds = new Set<SqliteErrorKind>([
  'busy',
  'locked',
  'readonly',
  'cantOpen',
  'full',
  'corrupt',
  'io',
])

/**
 * A full disk or a missing drive can meet any operation, so its failure is put into words here. Which
 * field of a constraint is meant only the operation itself can say.
 */
export function withReadableStorageErrors<Result>(work: () => Result): Result {
  try {
    return work()
  } catch (error) {
    throw isStorageError(error) ? toHumanReadableSqliteError(error) : error
  }
}

/** An operation may refuse a "readonly" chapter in words of its own. */
export function isStorageError(error: unknown): boolean {
  return isSqliteError(error) && storageKinds.has(getSqliteErrorKind(error))
}

/** What the integrity check found is for the log. Any other error is returned unchanged. */
export const toReadableDamage = (error: unknown) =>
  error instanceof DatabaseIntegrityError && error.stage === 'source'
    ? new Error(STORAGE_FAILURE_MESSAGES.corrupt, { cause: error })
    : error

/** For a refused row whose field no operation has named. Any other error is returned unchanged. */
export const toReadableConstraintError = (error: unknown) =>
  isSqliteError(error) && /constraint failed/i.test(error.message ?? '')
    ? toHumanReadableSqliteError(error)
    : error

/** What broke: the name of a constraint, or columns as in `labels.project_id, labels.name`. */
function constraintTargetOf(message: string): string {
  const target = /constraint failed:(.*)/is.exec(message)?.[1] ?? ''
  return target.replace(/["'`[\]]/g, '').trim()
}

function columnsOf(target: string): { table: string; column: string }[] {
  return target.split(',').flatMap(piece => {
    const [column, table] = piece.trim().split('.').reverse()
    return table && column ? [{ table, column }] : []
  })
}
