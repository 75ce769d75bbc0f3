/*
 * Checks how opening a database reacts to errors from the driver's constructor, by putting a
 * subclass in place of better-sqlite3 that fails on demand. Codes pushed into a shared queue are
 * used up one for each construction; once it is empty, a real in-memory database opens.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { openSqliteDatabase } from './open-database'

/**
 * Vitest lifts vi.mock above the imports, so the queue that its class reads is hoisted too.
 */
const refusals = vi.hoisted((): string[] => [])

vi.mock('better-sqlite3', async importOriginal => {
  const { default: Sqlite } = await importOriginal<{ default: typeof import('better-sqlite3') }>()
  class RefusingSqlite extends Sqlite {
    constructor(path: string) {
      const code = refusals.shift()
      if (code) throw new Sqlite.SqliteError('disk I/O error', code)
      super(path)
    }
  }
  return { default: Object.assign(RefusingSqlite, { SqliteError: Sqlite.SqliteError }) }
})

describe('openSqliteDatabase', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  beforeEach(() => {
    refusals.length = 0
    warn.mockClear()
  })

  it('waits while another process lets go of the index of the log', () => {
    refusals.push('SQLITE_IOERR_TRUNCATE', 'SQLITE_IOERR_TRUNCATE')
    openSqliteDatabase(':memory:').close()
    expect(warn.mock.calls.map(([, details]) => details)).toEqual([
      { path: ':memory:', attempt: 1 },
      { path: ':memory:', attempt: 2 },
    ])
  })

  it('takes any other refusal as final', () => {
    refusals.push('SQLITE_IOERR_READ')
    expect(() => openSqliteDatabase(':memory:')).toThrow('disk I/O error')
    expect(warn).not.toHaveBeenCalled()
  })
})
