/*
 * Drives the real program through its setup pages after a loss: a new computer, a damaged
 * database, a vanished documents folder, a broken settings file. A shared helper first writes a
 * book with a picture and ends with the window closed and a complete local copy of the backup on
 * disk. Each test then copies, deletes or spoils files before the program starts again, clicks
 * through the restore, and hands over to a second helper. That one asks the restored program for
 * the book's name and the size of the decoded picture.
 */
import '@pages/foundation/data/window-api'
import {
  cpSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs'
import { join } from 'node:path'
import { appDirectoryName } from '@main/storage/setup-record'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import type { Program } from './lib/program'
import { startProgram } from './lib/start-program'

/** One book with one picture, in the daily backup and in its copy elsewhere. */
async function writeBookWithPicture(program: Program): Promise<void> {
  // The program must be running when this begins, and it is closed when this returns, so callers
  // may copy or delete its files at once.
  const landing = await program.mainPage()
  await landing.getByRole('heading', { level: 1 }).waitFor()
  const drawing = sharp({ create: { width: 40, height: 30, channels: 3, background: 'teal' } })
  // Arguments of evaluate are serialised on their way to the page, so the PNG travels as a plain
  // array of numbers and becomes a Uint8Array again over there.
  await landing.evaluate(
    async bytes => {
      const { id: projectId } = await window.api.createProject(null)
      await window.api.updateProject({ id: projectId, name: 'Nineteen Bells' })
      await window.api.saveImageBytes({ projectId, bytes: new Uint8Array(bytes), name: 'Harbour' })
    },
    [...(await drawing.png().toBuffer())],
  )
  await program.closeWindow()
  const dataFolder = join(program.workspace, appDirectoryName)
  // With the earlier backups, their metadata and the copies gone, whatever the next start reports
  // was made after the picture was saved.
  for (const path of [
    join(dataFolder, 'backups'),
    join(dataFolder, 'backup-metadata.json'),
    join(program.userData, 'backup-copies'),
  ]) {
    rmSync(path, { recursive: true })
  }
  await program.start()
  const page = await program.mainPage()
  // Gives something other than 0 while there is no copy or no backup yet, since && and ?. pass the
  // empty value on. Exactly 0 means that both exist and no picture is missing.
  const countMissing = () =>
    page.evaluate(async () => {
      const [backup] = await window.api.listBackups()
      const { newestCopyAt } = await window.api.getLocalBackupCopySettings()
      return newestCopyAt && backup?.missingMedia
    })
  await expect.poll(countMissing).toBe(0)
  await page.evaluate(() => window.api.syncLocalBackupCopies())
  await program.closeWindow()
}

/** Whether the restored workspace shows the picture, in the one way that pages have to it. */
async function expectBookWithPicture(program: Program): Promise<void> {
  const page = await program.mainPage()
  await page.getByText('Nineteen Bells').first().waitFor()
  const size = await page.evaluate(async () => {
    const [project] = await window.api.getAllProjects()
    const images = await window.api.getProjectImages(project!.id)
    const picture = new Image()
    picture.src = images.find(({ name }) => name === 'Harbour')!.url
    // Rejects if the file behind the address is absent or is no image, so an entry in the database
    // alone does not pass.
    await picture.decode()
    return [project!.name, picture.naturalWidth, picture.naturalHeight]
  })
  expect(size).toEqual(['Nineteen Bells', 40, 30])
}

test('a new computer gets the books and their pictures from nothing but the copies', async () => {
  const old = await startProgram()
  await writeBookWithPicture(old)
  const program = await startProgram({ hasWorkspace: false })
  // The copies come to lie under another folder name than the one they were written to, so the
  // restore cannot lean on their old path.
  cpSync(join(old.userData, 'backup-copies'), join(program.documents, 'From the stick'), {
    recursive: true,
  })
  const page = await program.setupPage()
  await page.getByRole('button', { name: 'Restore from existing folder' }).click()
  await page.getByRole('radio', { name: 'Nineteen Bells' }).check()
  await page.getByRole('button', { name: 'Continue' }).click()
  // The name of the workspace comes with the backup, while the author is filled in by hand.
  expect(await page.getByLabel('Workspace name').inputValue()).toBe('Books')
  await page.getByLabel('Author Name').fill('Ada')
  await page.getByRole('button', { name: 'Continue' }).click()
  await page.getByRole('button', { name: 'Choose a folder' }).click()
  await program.finishSetup(page.getByRole('button', { name: 'Restore this backup' }))
  await expectBookWithPicture(program)
})

test('a damaged workspace is restored from the backups that lie in it', async () => {
  const old = await startProgram()
  await writeBookWithPicture(old)
  const program = await startProgram({ hasWorkspace: false })
  cpSync(old.workspace, program.workspace, { recursive: true })
  const dataFolder = join(program.workspace, appDirectoryName)
  // Twelve thousand characters of plain text take the place of the database, so it cannot be
  // opened as SQLite. The backups folder beside it stays whole.
  writeFileSync(join(dataFolder, 'larkspine-data.db'), 'Dear diary, '.repeat(1000))
  rmSync(join(dataFolder, '1'), { recursive: true })
  const page = await program.setupPage()
  await page.getByRole('button', { name: 'Restore from existing folder' }).click()
  await page.getByText('It may be damaged or incomplete.').waitFor()
  await page.getByRole('radio', { name: 'Nineteen Bells' }).check()
  await program.finishSetup(page.getByRole('button', { name: 'Restore this backup' }))
  await expectBookWithPicture(program)
  // The spoilt database is not thrown away by the restore: it is moved or copied to a folder among
  // the backups, and its text can still be read there.
  const kept = readdirSync(join(dataFolder, 'backups')).find(name => name.startsWith('damaged-'))
  expect(readFileSync(join(dataFolder, 'backups', kept!, 'larkspine-data.db'), 'utf8')).toContain(
    'Dear diary',
  )
})

test('a workspace is restored in another place when its drive is gone for good', async () => {
  const program = await startProgram()
  await writeBookWithPicture(program)
  rmSync(program.documents, { recursive: true })
  // The link points to a folder that nobody creates, so the path is taken but leads nowhere.
  symlinkSync(`${program.documents} unplugged`, program.documents)
  await program.start()
  const page = await program.setupPage()
  await page.getByRole('button', { name: 'Restore a backup' }).click()
  // This check works only if a single backup is offered, because Playwright refuses an action on
  // several matches.
  await page.getByRole('radio').check()
  await page.getByRole('button', { name: 'Restore this backup' }).click()
  await page.getByRole('button', { name: 'Restore it in another place' }).click()
  // Removes the link, not a target, and puts a real folder there before a place has to be chosen.
  rmSync(program.documents)
  mkdirSync(program.documents)
  await page.getByRole('radio', { name: 'Nineteen Bells' }).check()
  await page.getByRole('button', { name: 'Continue' }).click()
  await page.getByLabel('Workspace name').fill('Books again')
  await page.getByLabel('Author Name').fill('Ada')
  await page.getByRole('button', { name: 'Continue' }).click()
  await page.getByRole('button', { name: 'Choose a folder' }).click()
  await program.followRelaunch(page.getByRole('button', { name: 'Restore this backup' }))
  await expectBookWithPicture(program)
  await program.closeWindow()
})

test('damaged settings lead back to the workspace', async () => {
  const program = await startProgram()
  await writeBookWithPicture(program)
  // The JSON breaks off inside a key, so it cannot be parsed.
  writeFileSync(join(program.userData, 'larkspine-rorar.json'), '{"setup": {"projectPa')
  await program.start()
  const page = await program.setupPage()
  await page.getByRole('button', { name: 'Open “Books”' }).waitFor()
  await program.finishSetup(page.getByRole('button', { name: 'Open “Books”' }))
  await expectBookWithPicture(program)
})
