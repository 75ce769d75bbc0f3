import { execFileSync, spawnSync } from 'node:child_process'
import { cpSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { openSqliteDatabase } from '@main/db/open-database'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import type { Locator } from 'playwright-core'
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import { pressByKeyboard } from './lib/keyboard'
import { shareProgram } from './lib/start-program'

const program = shareProgram()
const dataFolder = () => join(program().workspace, appDirectoryName)
const database = () => join(dataFolder(), WORKSPACE_DB_FILE)
const pristine = () => join(dirname(program().documents), 'pristine')
let ordinaryStart: string[]

/** One book is in the daily backup, and another one came after it. */
beforeAll(async () => {
  ordinaryStart = program().command
  const landing = await program().mainPage()
  await landing.getByRole('heading', { level: 1 }).waitFor()
  await landing.evaluate(async () => {
    const { id: projectId } = await window.api.createProject(null)
    const description = { type: 'doc', content: [] } as const
    await window.api.importSegment({ projectId, name: 'Nineteen bells', description })
    localStorage.setItem('currentProjectId', String(projectId))
  })
  await program().closeWindow()
  for (const name of ['backups', 'backup-metadata.json']) {
    rmSync(join(dataFolder(), name), { recursive: true })
  }
  rmSync(join(program().userData, 'backup-copies'), { recursive: true })
  await program().start()
  const page = await program().mainPage()
  await page.getByRole('treeitem', { name: 'Nineteen bells' }).waitFor()
  await page.evaluate(() => window.api.createProject(null))
  await program().closeWindow()
  cpSync(program().documents, pristine(), { recursive: true })
})

beforeEach(() => {
  program().command = ordinaryStart
  rmSync(program().documents, { recursive: true })
  cpSync(pristine(), program().documents, { recursive: true })
})

const LATER_MIGRATION = `INSERT INTO __drizzle_migrations (hash, created_at) VALUES ('later', ${Date.UTC(2100, 0)})`

function changeDatabase(sql: string, file = database()) {
  const connection = openSqliteDatabase(file)
  connection.exec(sql)
  connection.close()
}

/** The program alone sees what `script` mounts over the folder, "$0", before it runs the rest. */
function startAfter(script: string, folder = program().documents) {
  const { command } = program()
  program().command = ['unshare', '-rm', 'sh', '-ec', `${script}; exec "$@"`, folder, ...command]
}

function inItsView(...command: string[]) {
  const id = String(program().processId)
  execFileSync('nsenter', ['--preserve-credentials', '-U', '-m', '-t', id, ...command])
}

const canMount = spawnSync('unshare', ['-rm', 'true']).status === 0

type Trouble = {
  readonly name: string
  readonly harm: () => void
  readonly reason: string
  /** What the writer has to see to before anything can be restored. */
  readonly heal?: () => void
}

const troubles: readonly Trouble[] = [
  {
    name: 'damaged',
    harm: () => writeFileSync(database(), 'Dear diary, '.repeat(1000)),
    reason: 'It may be damaged or incomplete.',
  },
  {
    name: 'missing, with its backups',
    harm: () => rmSync(program().workspace, { recursive: true }),
    reason: 'If that is on another drive, plug it in',
  },
  {
    name: 'of a newer version',
    harm: () => changeDatabase(LATER_MIGRATION),
    reason: 'This workspace was last used with a newer version of Larkspine.',
  },
]

/** These need a system that lets a test mount something of its own. */
const diskTroubles: readonly Trouble[] = [
  {
    name: 'write-protected',
    harm: () => startAfter('mount --bind "$0" "$0"; mount -o remount,bind,ro "$0"'),
    reason: 'copy the folder to this computer, and open the copy',
    heal: () => inItsView('mount', '-o', 'remount,bind,rw', program().documents),
  },
  {
    name: 'on a full disk',
    harm: () =>
      startAfter(`
        mount -t tmpfs -o size=40m tmpfs "$0"
        cp -r "$0/../pristine/." "$0"
        cat /dev/zero > "$0/filler" 2> /dev/null || true`),
    reason: 'There is no room left on the disk of your workspace.',
    heal: () => inItsView('rm', join(program().documents, 'filler')),
  },
]

async function expectRestored() {
  const page = await program().mainPage()
  await page.locator('.rail').first().waitFor()
  expect(await page.evaluate(() => window.api.getAllProjects())).toHaveLength(1)
  await program().closeWindow()
}

test.each([...troubles, ...(canMount ? diskTroubles : [])])(
  'says why a workspace does not open that is $name, and leads back to a backup by keyboard',
  async ({ harm, reason, heal }) => {
    harm()
    await program().start()
    const page = await program().setupPage()
    await page.getByText(reason).waitFor()
    expect(await findSeriousFaults(page)).toEqual([])
    heal?.()
    await pressByKeyboard(page, 'Restore a backup')
    await page.locator('input[type="radio"]:focus').waitFor()
    await page.keyboard.press('Space')
    const restore = page.getByRole('button', { name: 'Restore this backup' })
    await program().followRelaunch(restore, () => pressByKeyboard(page, 'Restore this backup'))
    await expectRestored()
  },
)

test.runIf(canMount).each([
  [
    'can’t be written',
    'doesn’t let Larkspine use',
    'mount --bind "$0" "$0"; mount -o remount,bind,ro "$0"',
  ],
  [
    'lies on a full disk',
    'There is no room left on the disk.',
    'mount -t tmpfs -o size=10m tmpfs "$0"; cat /dev/zero > "$0/filler" 2> /dev/null || true',
  ],
])(
  'ends with the reason when no window can open, as the settings folder %s',
  async (_, reason, script) => {
    const { userData, log } = program()
    startAfter(script, userData)
    expect(await program().startSecond()).toBe(1)
    const said = program().log.slice(log.length)
    expect(said).toContain(`Larkspine could not start. `)
    expect(said).toContain(reason)
  },
)

const isInWindow = (element: Locator) =>
  element.evaluate(element => {
    const { top, bottom } = element.getBoundingClientRect()
    return top >= 0 && bottom <= innerHeight
  })

test.each<[string, RegExp, (snapshot: string) => void]>([
  [
    'was made by a newer version',
    /as it was.*newer version/,
    file => changeDatabase(LATER_MIGRATION, file),
  ],
  [
    'is damaged',
    /as it was.*backup is damaged/,
    file => writeFileSync(file, 'Dear diary, '.repeat(1000)),
  ],
  ['was emptied', /as it was.*backup is damaged/, file => writeFileSync(file, '')],
  ['has lost its database', /as it was.*backup is damaged/, rmSync],
])('says that a backup %s', async (_, problem, harm) => {
  changeDatabase(LATER_MIGRATION)
  const [backup = ''] = readdirSync(join(dataFolder(), 'backups'))
  harm(join(dataFolder(), 'backups', backup, WORKSPACE_DB_FILE))
  await program().start()
  const page = await program().setupPage()
  await page.setViewportSize({ width: 800, height: 560 })
  await page.getByRole('button', { name: 'Restore a backup' }).click()
  await page.getByRole('radio').check()
  await page.getByRole('button', { name: 'Restore this backup' }).click()
  const alert = page.getByRole('alert').filter({ hasText: problem })
  await alert.waitFor()
  await expect.poll(() => isInWindow(alert)).toBe(true)
  await program().quit()
})

test('says why a book cannot be read in a workspace that opens, and leads back to a backup by keyboard', async () => {
  const connection = openSqliteDatabase(database())
  const pageSize = connection.pragma('page_size', { simple: true }) as number
  const root = connection.prepare("SELECT rootpage FROM sqlite_master WHERE name = 'projects'")
  const at = (Number(root.pluck().get()) - 1) * pageSize
  connection.close()
  writeFileSync(database(), readFileSync(database()).fill(7, at, at + pageSize))
  await program().start()
  const page = await program().mainPage()
  await page.getByText('It may be damaged or incomplete.').waitFor()
  expect(await findSeriousFaults(page)).toEqual([])
  await pressByKeyboard(page, 'Backups', 'link')
  await pressByKeyboard(page, 'Restore backup')
  const restore = page.getByRole('alertdialog').getByRole('button', { name: 'Restore backup' })
  await program().followRelaunch(restore, () => restore.press('Enter'))
  await expectRestored()
})
