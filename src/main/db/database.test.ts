import { projectsTable } from '@shared/db/schemas/project'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { getDb, getSqliteConnection, inTransaction } from './database'
import { insertConcept, insertProject, insertSegment } from './testing/rows'
import { createTestWorkspace, type TestWorkspace } from './testing/test-workspace'

describe('the workspace database', () => {
  let workspace: TestWorkspace

  beforeEach(() => {
    workspace = createTestWorkspace()
  })
  afterEach(() => workspace.close())

  it('undoes all of a transaction that fails, parts of others included', () => {
    const rename = (name: string) => getDb().update(projectsTable).set({ name }).run()
    insertProject({ name: 'Tides' })
    expect(() =>
      inTransaction(() => {
        rename('Ebb')
        inTransaction(() => rename('Flood'))
        throw new Error('no')
      }),
    ).toThrow('no')
    expect(getDb().select().from(projectsTable).get()?.name).toBe('Tides')
  })

  it('removes what belongs to a project together with the project', () => {
    const project = insertProject()
    insertSegment(project.id)
    insertConcept(project.id)
    getDb().delete(projectsTable).run()
    const rows = getSqliteConnection()
      .prepare('SELECT (SELECT count(*) FROM segments) + (SELECT count(*) FROM concepts) AS left')
      .get()
    expect(rows).toEqual({ left: 0 })
  })
})
