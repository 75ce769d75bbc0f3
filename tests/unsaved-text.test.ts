import { join } from 'node:path'
import { openSqliteDatabase } from '@main/db/open-database'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import { expect, test } from 'vitest'
import { openSampleSegment } from './lib/sample-project'
import { startProgram } from './lib/start-program'

test('text that can’t be saved shows until it is, and can be saved at once', async () => {
  const program = await startProgram()
  const { page, segmentId } = await openSampleSegment(program)
  const text = page.getByRole('textbox').last()
  await text.click()
  const database = openSqliteDatabase(join(program.workspace, appDirectoryName, WORKSPACE_DB_FILE))
  database.exec('BEGIN IMMEDIATE')
  await page.keyboard.type('Nineteen bells')
  await page.getByRole('button', { name: 'Notices: 1' }).click()
  await page.getByText(/could not be saved/).waitFor()

  database.exec('ROLLBACK')
  database.close()
  await page.getByRole('button', { name: 'Save now' }).click()
  await page.getByRole('button', { name: 'Notices: 1' }).waitFor({ state: 'detached' })
  const stored = await page.evaluate(id => window.api.getSegmentById(id), segmentId)
  expect(JSON.stringify(stored.description)).toContain('Nineteen bells')
})
