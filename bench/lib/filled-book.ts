/*
 * Prepares a project with the caller's SQL and starts the program on the result. The running
 * program first creates the project and one segment itself and has its tabs set; only after its
 * window is closed does the SQL go straight into the database file.
 */
import { join } from 'node:path'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import Database from 'better-sqlite3'
import type { Page } from 'playwright-core'
import type { Program } from '../../tests/lib/program'
import { leaveTabsOpen } from '../../tests/lib/sample-project'

/** Opens project 1 at a page, after `statements` have filled it. `numbers(n)` counts from 1 to 5,000. */
export async function openFilledBook(
  program: Program,
  url: string,
  statements: string,
): Promise<Page> {
  const landing = await program.mainPage()
  await landing.getByRole('heading', { level: 1 }).waitFor()
  const uuid = await landing.evaluate(async () => {
    const { id, uuid } = await window.api.createProject(null)
    await window.api.createSegment(id)
    localStorage.setItem('currentProjectId', String(id))
    return uuid
  })
  await leaveTabsOpen(landing, uuid, [url])
  await program.closeWindow()
  const database = new Database(join(program.workspace, appDirectoryName, WORKSPACE_DB_FILE))
  // The temporary table belongs to this connection: the statements have to run before it closes,
  // and the table doesn't stay in the file.
  database.exec(`
    CREATE TEMP TABLE numbers AS
      WITH RECURSIVE counted(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM counted WHERE n < 5000)
      SELECT n FROM counted;
    ${statements}`)
  database.close()
  await program.start()
  return program.mainPage()
}
