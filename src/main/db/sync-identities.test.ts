/*
 * Checks that rows and the workspace get the names they lack, exactly once, and that a table
 * without its column is reported while the others are still served.
 */
import { describe, expect, it, vi } from 'vitest'
import { getSqliteConnection } from './database'
import { assignMissingSyncIdentities, syncIdentityTableNames } from './sync-identities'
import { insertProject } from './testing/rows'
import { workspacePerTest } from './testing/workspace-per-test'

describe('sync identities', () => {
  workspacePerTest()

  it('are given to rows that plain SQL left without one, and never changed', () => {
    const connection = getSqliteConnection()
    const { uuid } = insertProject()
    connection.exec(`INSERT INTO projects (name) VALUES ('Ebb'), ('Flood');
      INSERT INTO segments (project_id, name) VALUES (1, 'Storm');
      DELETE FROM workspace_identity`)
    // Two projects, one segment and the workspace itself make four; the project from
    // `insertProject` already has its name.
    expect(assignMissingSyncIdentities(connection)).toBe(4)
    expect(assignMissingSyncIdentities(connection)).toBe(0)
    const uuids = connection.prepare('SELECT uuid FROM projects ORDER BY id').pluck().all()
    expect(uuids[0]).toBe(uuid)
    expect(new Set(uuids).size).toBe(3)
  })

  it('reach every table that declares them, even when one has lost its column', () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
    // Pinned, so a table that gains or loses a nullable `uuid` shows up here.
    expect(syncIdentityTableNames()).toHaveLength(37)
    const connection = getSqliteConnection()
    // The index goes first, because SQLite refuses to drop an indexed column.
    connection.exec(`DROP INDEX maps_uuid_unique; ALTER TABLE maps DROP COLUMN uuid;
      INSERT INTO shelves (name) VALUES ('Sea')`)
    // Only the shelf: the workspace got its name when it was created.
    expect(assignMissingSyncIdentities(connection)).toBe(1)
    expect(warn).toHaveBeenCalledWith(expect.stringContaining('no sync identity'), ['maps'])
    warn.mockRestore()
  })
})
