import '@pages/foundation/data/window-api'
import { expect, it } from 'vitest'
import { startProgram } from './lib/start-program'
import backup from './soak/backup.soak'

it('leaves the old state or the new one when the disk fails or the program is killed', async () => {
  await backup.run({ times: 10, seed: 1 })
})

it('makes a backup when it starts, and goes back to it', async () => {
  const program = await startProgram()
  const page = await program.mainPage()
  const countBooks = async () => (await page.evaluate(() => window.api.getAllProjects())).length
  const [daily] = await page.evaluate(() => window.api.listBackups())
  expect(daily).toMatchObject({ kind: 'daily', integrityVerifiedAt: expect.any(Number) })

  await page.evaluate(() => window.api.createProject())
  expect(await countBooks()).toBe(1)
  const answer = await page.evaluate(id => window.api.restoreBackup(id), daily?.id ?? '')
  expect(answer).toEqual({ success: true })
  expect(await countBooks()).toBe(0)

  const stats = await page.evaluate(() => window.api.getBackupStats())
  expect(stats.totalBackups).toBe(2)
  expect(await page.evaluate(() => window.api.getDailyBackupError())).toBe(null)
})
