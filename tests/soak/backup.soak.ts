/*
 * Plays disk faults against the backup scenes: a numbered operation of a scene either fails inside
 * this process or kills a child process. One prepared workspace is kept as an untouched copy and
 * laid out anew before each event, so events do not influence one another. A run of each scene
 * without a fault counts its operations, which gives the list of events, and a seeded draw picks
 * from it. Afterwards the outcome is held against what the database, the backups and the copies
 * show.
 */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { cpSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { basename, dirname, join, resolve } from 'node:path'
import type { BackupRecord } from '@main/backup/backup-record'
import { listBackups } from '@main/backup/backups'
import { readMediaList } from '@main/backup/media/media-list'
import { storedMediaPath } from '@main/backup/media/media-store'
import { clearDbInstance, getDb, readOpenDatabaseChangeCount } from '@main/db/database'
import { assertDatabaseIntegrity } from '@main/db/integrity'
import { READ_ONLY, withSqliteDatabase } from '@main/db/open-database'
import { createTestWorkspace } from '@main/db/testing/test-workspace'
import { WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import { SQLITE_FILE } from '@main/storage/workspace-paths'
import { projectsTable } from '@shared/db/schemas/project'
import {
  ANOTHER,
  BACKED_UP,
  BY_HAND,
  FIRST_PICTURE,
  LAST_WORDS,
  lookAround,
  openWorkspaceIn,
  type SceneName,
  scenes,
  WRITTEN_SINCE,
  writeBookWithBackups,
  writeOn,
} from './lib/backup-scenes'
import { type Fault, withFault } from './lib/file-faults'
import { type Random, type Soak, type SoakOptions, seededRandom } from './lib/soak'

/**
 * Takes, copies, prunes, deletes and restores backups while one operation of the disk fails, or the
 * process is killed at it: every one of them in turn. What is there afterwards is the old state or the
 * new one, and whoever asked was told which. Then somebody only looks around: nothing changes, and the
 * readable copies keep the newest words, also beside an older workspace.
 */
const soak: Soak = { usualTimes: 1000, run }
export default soak

/**
 * Decides what check may demand: a success has to show its trace, a failure must not, save for the
 * daily backup, and a killed scene may have ended in either state.
 */
type Outcome = 'succeeded' | 'failed' | 'killed'
type Event = Fault & { readonly scene: SceneName }

async function run({ times, seed }: SoakOptions) {
  const { error, warn } = console
  // the program tells of each failure, as it should
  Object.assign(console, { error: () => {}, warn: () => {} })
  try {
    await playEvents(await Stage.build(), times, seededRandom(seed))
  } finally {
    Object.assign(console, { error, warn })
  }
}

async function playEvents(stage: Stage, times: number, random: Random) {
  const events = await stage.listEvents()
  for (let played = 0; played < times && events.length > 0; played += 1) {
    // Taken out of the list, so no event is played twice; with 300 events and 1000 times the run
    // ends after 300.
    const [event] = events.splice(random.integer(events.length), 1)
    await stage.play(event!)
  }
  stage.close()
}

/** One workspace that is put back to the same state before each event. */
class Stage {
  static async build(): Promise<Stage> {
    const { buildTool } = await import(resolve('scripts/lib/build.mjs'))
    const victim: string = await buildTool('tests/soak/lib/backup-victim.ts')
    const workspace = createTestWorkspace()
    const folder = dirname(workspace.projectPath)
    openWorkspaceIn(folder)
    await writeBookWithBackups(folder)
    // The connection is closed before the copy, so that the kept folder is not taken from a
    // database still open here.
    clearDbInstance()
    cpSync(folder, `${folder}.kept`, { recursive: true })
    return new Stage(folder, workspace.databasePath, victim)
  }

  private constructor(
    private readonly folder: string,
    private readonly databasePath: string,
    private readonly victim: string,
  ) {}

  close(): void {
    clearDbInstance()
    for (const folder of [this.folder, `${this.folder}.kept`]) rmSync(folder, { recursive: true })
  }

  async listEvents(): Promise<Event[]> {
    const events: Event[] = []
    for (const scene of Object.keys(scenes) as SceneName[]) {
      this.reset()
      await writeOn(false)
      // No operation has the number 0, so the scene runs through and withFault returns how many
      // operations it made. Three of them give six events: 1 to 3, each once failing and once
      // killing.
      const operations = await withFault({ at: 0, kind: 'fails' }, scenes[scene])
      for (let at = 1; at <= operations; at += 1) {
        events.push({ scene, at, kind: 'fails' }, { scene, at, kind: 'kills' })
      }
    }
    return events
  }

  async play(event: Event): Promise<void> {
    this.reset()
    const outcome = await (event.kind === 'kills' ? this.kill(event) : this.fail(event))
    try {
      // the next start finds the workspace as it was left
      clearDbInstance()
      const isDone = await this.check(event.scene, outcome)
      // What was left behind must not stand in the way of a second try: without a fault the scene
      // has to go through now, or its error fails the event.
      if (!isDone) await scenes[event.scene]()
    } catch (error) {
      const { scene, at, kind } = event
      throw new Error(`${scene}: operation ${at} ${kind} (${outcome})`, { cause: error })
    }
  }

  private reset() {
    clearDbInstance()
    rmSync(this.folder, { recursive: true })
    cpSync(`${this.folder}.kept`, this.folder, { recursive: true })
  }

  private async fail({ scene, ...fault }: Event): Promise<Outcome> {
    // Odd operations run with the flag of writeOn set, even ones without, so both cases are spread
    // over each scene. A failure is turned into a value below, so stopReading is called after it
    // too.
    const stopReading = await writeOn(fault.at % 2 === 1)
    const outcome = await withFault(fault, scenes[scene]).then(
      () => 'succeeded' as const,
      () => 'failed' as const,
    )
    stopReading()
    return outcome
  }

  private async kill({ scene, at }: Event): Promise<Outcome> {
    const command = [this.victim, this.folder, scene, `${at}`]
    const child = spawn(process.execPath, command, { stdio: 'ignore' })
    const [code, signal] = await once(child, 'close')
    // The code is null when a signal ended the child. Code 0 means the scene came to its end, and
    // any other ending than SIGKILL is an error of its own, not the planned fault.
    if (code === 0) return 'succeeded'
    if (signal !== 'SIGKILL') throw new Error(`The scene ${scene} ended by itself`)
    return 'killed'
  }

  /** Returns whether the scene has happened. */
  private async check(scene: SceneName, outcome: Outcome): Promise<boolean> {
    const books = getDb().select().from(projectsTable).all()
    const backups = await listBackups()
    const isDone = traces[scene](backups, books.length)
    if (outcome === 'succeeded' && !isDone) throw new Error('Nothing was done')
    // a daily backup stands even when no old one could make room for it
    if (outcome === 'failed' && isDone && scene !== 'backUpDaily') throw new Error('It was done')

    const expected = scene === 'restore' && isDone ? BACKED_UP : WRITTEN_SINCE
    assertBooks(this.databasePath, expected)
    for (const { path, missingMedia } of backups) {
      // Without a list only the first book is compared, since backups may hold different books.
      assertBooks(join(path, WORKSPACE_DB_FILE))
      await assertPictures(path, missingMedia)
    }
    if (scene === 'restore' && isDone) {
      // Pictures hold their own file name as their text, so the name serves as the expected
      // content.
      assertPicture(join(dirname(this.databasePath), '1', 'images', FIRST_PICTURE), FIRST_PICTURE)
    }
    for (const copy of copiesIn(join(this.folder, 'user', 'backup-copies'))) assertBooks(copy)
    await this.checkLook()
    return isDone
  }

  private async checkLook(): Promise<void> {
    const files = () => {
      // Files that match SQLITE_FILE are left out, as SQLite may add or remove files beside the
      // database. Changes to the rows show in the change count instead.
      const names = readdirSync(dirname(this.databasePath), { recursive: true, encoding: 'utf8' })
      return names.filter(name => !SQLITE_FILE.test(name)).join()
    }
    const before = [files(), readOpenDatabaseChangeCount()]
    await lookAround()
    const after = [files(), readOpenDatabaseChangeCount()]
    if (`${before}` !== `${after}`) throw new Error('Looking around has changed the workspace')
    const folder = join(this.folder, 'copies', 'Tides', 'Segments')
    // Just one file may be here, and it must hold the last words even after a restore has put the
    // older books back.
    const [copy, ...others] = readdirSync(folder)
    if (others.length > 0 || !readFileSync(join(folder, copy!), 'utf8').includes(LAST_WORDS)) {
      throw new Error('A readable copy went back')
    }
  }
}

/** How each scene shows that it has happened. */
const traces: Record<SceneName, (backups: readonly BackupRecord[], books: number) => boolean> = {
  backUp: backups => backups.some(({ description }) => description === ANOTHER),
  backUpDaily: backups =>
    backups.some(({ kind, timestamp }) => kind === 'daily' && isFresh(timestamp)),
  delete: backups => !backups.some(({ description }) => description === BY_HAND),
  // Tells the two states apart by count alone, so BACKED_UP and WRITTEN_SINCE must differ in
  // length.
  restore: (_, books) => books === BACKED_UP.length,
}

/**
 * A daily backup already in the kept workspace must be dated an hour back or more, or backUpDaily
 * would count as done before it ran.
 */
const isFresh = (timestamp: number) => Date.now() - timestamp < 60 * 60 * 1000

function copiesIn(folder: string): string[] {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
  // Paths with '.pending' in them are passed over, so a copy cut short there is not held to be a
  // sound database.
  return files
    .filter(file => file.endsWith(WORKSPACE_DB_FILE) && !file.includes('.pending'))
    .map(file => join(folder, file))
}

/** A backup that calls itself whole has all its pictures. */
async function assertPictures(backupFolder: string, missingMedia: number | null) {
  const files = (await readMediaList(backupFolder)) ?? []
  const stored = files.flatMap(({ path, stored }) => (stored ? [{ path, stored }] : []))
  if (missingMedia === 0 && stored.length < files.length) throw new Error('A picture has no copy')
  // Any other count of missing media, null included, promises nothing, and then no picture is
  // checked.
  for (const { path, stored: name } of missingMedia === 0 ? stored : []) {
    assertPicture(storedMediaPath(dirname(backupFolder), name), basename(path))
  }
}

function assertPicture(file: string, expected: string): void {
  const content = readFileSync(file, 'utf8')
  if (content !== expected) throw new Error(`${file} holds "${content}" instead of "${expected}"`)
}

/** The database is sound and holds these books, or at least the first. */
function assertBooks(path: string, expected?: readonly string[]) {
  assertDatabaseIntegrity(path, 'source')
  const books = withSqliteDatabase(path, READ_ONLY, connection =>
    connection.prepare<[], string>('SELECT name FROM projects ORDER BY id').pluck().all(),
  )
  const isExpected = expected ? `${books}` === `${expected}` : books[0] === BACKED_UP[0]
  if (!isExpected) throw new Error(`${path} holds the books ${books}`)
}
