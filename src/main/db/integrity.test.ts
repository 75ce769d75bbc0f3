import { readFileSync, writeFileSync } from 'node:fs'
import { describe, expect, it } from 'vitest'
import { clearDbInstance, getSqliteConnection } from './database'
import { assertDatabaseIntegrity, DatabaseIntegrityError } from './integrity'
import { insertProject, insertSegment } from './testing/rows'
import { workspacePerTest } from './testing/workspace-per-test'

describe('assertDatabaseIntegrity', () => {
  const workspace = workspacePerTest()

  const check = () => assertDatabaseIntegrity(workspace.databasePath, 'restore')

  it('finds nothing wrong with a sound file', () => expect(check).not.toThrow())

  it('finds pages that were overwritten', () => {
    const { id } = insertProject()
    for (let index = 0; index < 200; index += 1) insertSegment(id, { description: 'x'.repeat(900) })
    clearDbInstance()
    const bytes = readFileSync(workspace.databasePath)
    bytes.fill(0x55, bytes.length - 40_960, bytes.length - 8192)
    writeFileSync(workspace.databasePath, bytes)
    expect(check).toThrow(DatabaseIntegrityError)
  })

  it('finds revisions whose branch is gone, which SQLite itself would accept', () => {
    const connection = getSqliteConnection()
    connection.pragma('foreign_keys = OFF')
    connection.exec(`INSERT INTO document_revisions
      (uuid, branch_id, created_at, title, word_count, origin, schema_version, encoding_version,
        encoding, payload, content_hash)
      VALUES ('a', 7, 0, 'Storm', 0, 'edit', 1, 1, 'checkpoint', x'00', '')`)
    expect(check).toThrow(
      'Database integrity check failed for restore: Broken references in document_revisions',
    )
  })

  it('tells a damaged file from a missing one', () => {
    clearDbInstance()
    writeFileSync(workspace.databasePath, 'Dear diary, '.repeat(100))
    expect(check).toThrow('Database integrity check failed for restore: file is not a database')
    expect(() => assertDatabaseIntegrity('/nowhere/at/all.db', 'restore')).toThrow(
      expect.objectContaining({ code: 'SQLITE_CANTOPEN' }),
    )
  })
})
