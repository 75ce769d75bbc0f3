import {
  keepCacheSmall,
  READ_ONLY,
  type SqliteConnection,
  withSqliteDatabase,
} from './open-database'
import { tableExists } from './schema-queries'
import { isSqliteCorruptionError } from './sqlite-errors'

/** The live database before it is copied, a fresh copy, or a copy about to become the live one. */
export type IntegrityStage = 'source' | 'snapshot' | 'restore'

export class DatabaseIntegrityError extends Error {
  override readonly name = 'DatabaseIntegrityError'

  constructor(
    readonly stage: IntegrityStage,
    readonly messages: readonly string[],
  ) {
    super(`Database integrity check failed for ${stage}: ${messages.join('; ')}`)
  }
}

export type IntegrityResult = {
  readonly check: 'integrity_check' | 'quick_check'
  readonly status: 'ok' | 'corrupt'
  readonly messages: readonly string[]
  /** There may be more problems than were listed. */
  readonly truncated: boolean
}

const MAX_SQLITE_INTEGRITY_MESSAGES = 100

export const runSqliteFullIntegrityCheck = (connection: SqliteConnection) =>
  runCheck(connection, 'integrity_check')

export const runSqliteQuickCheck = (connection: SqliteConnection) =>
  runCheck(connection, 'quick_check')

function runCheck(connection: SqliteConnection, check: IntegrityResult['check']): IntegrityResult {
  const messages = connection
    .prepare(`PRAGMA ${check}(${MAX_SQLITE_INTEGRITY_MESSAGES})`)
    .pluck()
    .all()
    .filter(message => typeof message === 'string')
  const isSound = messages.length === 1 && messages[0]?.trim().toLowerCase() === 'ok'
  return {
    check,
    status: isSound ? 'ok' : 'corrupt',
    messages,
    truncated: !isSound && messages.length >= MAX_SQLITE_INTEGRITY_MESSAGES,
  }
}

/** The tables that a damaged history would make unreadable without SQLite noticing. */
const historyTables = ['document_branches', 'document_revisions', 'document_revision_images']

/**
 * Throws a `DatabaseIntegrityError` when the file is damaged and no other: whoever catches it knows
 * a damaged database from one that can't be reached.
 */
export function assertDatabaseIntegrity(
  path: string,
  stage: IntegrityStage,
  check: 'full' | 'quick' = 'full',
): void {
  try {
    withSqliteDatabase(path, READ_ONLY, connection => assertSound(connection, stage, check))
  } catch (error) {
    const isNews = error instanceof Error && !(error instanceof DatabaseIntegrityError)
    if (!isNews || !isDamage(error)) throw error
    throw new DatabaseIntegrityError(stage, [error.message])
  }
}

/** The checks are fixed statements: a plain SQLITE_ERROR can only come from the file. */
const isDamage = (error: Error) =>
  isSqliteCorruptionError(error) || ('code' in error && error.code === 'SQLITE_ERROR')

function assertSound(connection: SqliteConnection, stage: IntegrityStage, check: 'full' | 'quick') {
  keepCacheSmall(connection)
  const run = check === 'full' ? runSqliteFullIntegrityCheck : runSqliteQuickCheck
  const { status, messages } = run(connection)
  if (status === 'corrupt') throw new DatabaseIntegrityError(stage, messages)
  // SQLite takes an emptied file for a sound database; every schema so far has this table
  if (stage === 'source' && !tableExists(connection, 'projects')) {
    throw new DatabaseIntegrityError(stage, ['The database holds no workspace'])
  }
  for (const table of historyTables) {
    if (!tableExists(connection, table)) continue
    const broken = connection.prepare(`PRAGMA foreign_key_check(${table})`).get()
    if (broken) throw new DatabaseIntegrityError(stage, [`Broken references in ${table}`])
  }
}
