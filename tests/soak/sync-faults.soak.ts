/*
 * Strikes the disk operations of each scene, once with an error and once with a kill, in random
 * order and for as many rounds as `times` allows. A stage builds two synced computers, keeps
 * copies of their folders, and counts the operations in an undisturbed run to list its faults. For
 * each fault it puts the folders back, plays the scene here or in a child process, and gets one of
 * three outcomes. The outcome decides what the check demands of Attic, after which both computers
 * sync twice and must agree.
 */
import { deepStrictEqual } from 'node:assert'
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { cpSync, rmSync } from 'node:fs'
import { resolve } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { refreshMentions } from '@main/api/derived-data/refresh-mentions'
import { settleInterruptedWorkspaceMove } from '@main/api/setup/transfer-workspace'
import { clearDbInstance, getSqliteConnection } from '@main/db/database'
import { getDatabasePath } from '@main/db/database-path'
import { assertDatabaseIntegrity } from '@main/db/integrity'
import { readWorkspaceUuid } from '@main/sync/format/database-facts'
import { listWorkspaceMedia } from '@main/sync/media/list-media'
import { forgetWalCursor } from '@main/sync/publish/publish-cache'
import { publishWorkspaceSnapshot } from '@main/sync/publish/publish-pass'
import { chooseSyncVersion } from '@main/sync/pull/choose-version'
import { syncWorkspaceFolderStore } from '@main/sync/state/sync-stores'
import { addChapter, readChapter } from '@main/sync/testing/chapters'
import {
  createSyncGroup,
  loadComputerSettings,
  publish,
  pull,
  writeMedia,
} from '@main/sync/testing/computers'
import { type Fault, withFault } from './lib/file-faults'
import { type Soak, type SoakOptions, seededRandom } from './lib/soak'
import { FIRST_TEXT, type Scene, type SceneName, scenes } from './lib/sync-scenes'

/**
 * Publishes, pulls, merges, loads a version and moves the workspace while one operation of the disk
 * fails, or the process is killed at it: every one of them in turn. What is there afterwards is the old
 * state or the new one, whoever asked was told which, and the two computers then agree.
 */
const soak: Soak = { usualTimes: 3000, run }
export default soak

type Outcome = 'succeeded' | 'failed' | 'killed'

async function run({ times, seed }: SoakOptions) {
  const { error, warn } = console
  // the program tells of each failure, as it should
  Object.assign(console, { error: () => {}, warn: () => {} })
  const stages: Stage[] = []
  try {
    const { buildTool } = await import(resolve('scripts/lib/build.mjs'))
    const victim: string = await buildTool('tests/soak/lib/sync-victim.ts')
    const events: (() => Promise<void>)[] = []
    for (const name of Object.keys(scenes) as SceneName[]) {
      const stage = new Stage(name, victim)
      // Listed before it is built, so that `finally` also closes a stage whose building fails.
      stages.push(stage)
      for (const fault of await stage.build()) events.push(() => stage.play(fault))
    }
    const random = seededRandom(seed)
    console.log(`sync-faults: playing ${Math.min(times, events.length)} of ${events.length} faults`)
    for (let played = 0; played < times && events.length > 0; played += 1) {
      // `splice` takes the drawn fault out of the list, so none is played twice, and the loop ends
      // early once the list is empty.
      await events.splice(random.integer(events.length), 1)[0]?.()
      if ((played + 1) % 100 === 0) console.log(`sync-faults: ${played + 1} faults passed`)
    }
  } finally {
    for (const stage of stages) stage.close()
    Object.assign(console, { error, warn })
  }
}

/** Two computers just before a scene, put back to that state for each fault. */
class Stage {
  private readonly group = createSyncGroup()
  private readonly scene: Scene
  private folders: string[] = []

  constructor(
    private readonly name: SceneName,
    private readonly victim: string,
  ) {
    this.scene = scenes[name]
  }

  /** Returns every fault that the scene can meet. */
  async build(): Promise<Fault[]> {
    const { group } = this
    group.on('Attic')
    await addChapter('Tides', ...FIRST_TEXT)
    writeMedia('1/images/map.png', 'map')
    await publish()
    group.on('Boat')
    await pull()
    await this.scene.prepare(group)
    // The database instance is dropped before the folders are copied, and these copies are what
    // every later reset starts from.
    clearDbInstance()
    this.folders = [group.syncFolder, group.folderOf('Attic'), group.folderOf('Boat')]
    for (const folder of this.folders) cpSync(folder, `${folder}.kept`, { recursive: true })
    this.reset()
    // Faults are numbered from 1, so 0 strikes nothing and the call serves to count the
    // operations. The reset before it gives the count the same start as each round has.
    const operations = await withFault({ at: 0, kind: 'fails' }, this.scene.play)
    // Three operations give six faults: 1 fails, 1 kills, 2 fails, 2 kills, 3 fails, 3 kills.
    return Array.from({ length: operations }, (_, index) => index + 1).flatMap(at => [
      { at, kind: 'fails' },
      { at, kind: 'kills' },
    ])
  }

  close(): void {
    this.group.close()
    for (const folder of this.folders) rmSync(`${folder}.kept`, { recursive: true, force: true })
  }

  async play(fault: Fault): Promise<void> {
    // what the round before left to do would open the database in the middle of this one
    await refreshMentions()
    this.reset()
    const outcome = await (fault.kind === 'kills' ? this.kill(fault) : this.fail(fault))
    try {
      await this.check(outcome)
      await this.expectAgreement()
    } catch (cause) {
      throw new Error(`${this.name}: operation ${fault.at} ${fault.kind} (${outcome})`, { cause })
    }
  }

  private reset(): void {
    clearDbInstance()
    for (const folder of this.folders) {
      rmSync(folder, { recursive: true })
      cpSync(`${folder}.kept`, folder, { recursive: true })
    }
    this.group.on('Attic')
    // The folders went back, but what the publish cache remembers of the earlier database did not.
    // Attic has to be current first, since the id is read from its database.
    forgetWalCursor(readWorkspaceUuid(getSqliteConnection()))
  }

  private async fail(fault: Fault): Promise<Outcome> {
    let hasSucceeded = false
    await withFault(fault, async () => {
      // A scene that answers false and one that throws both count as failed. The answer leaves
      // through a variable because `withFault` returns the number of operations.
      hasSucceeded = await this.scene.play().catch(() => false)
    })
    // A worker thread that was struck is ended a few milliseconds later.
    await sleep(15)
    return hasSucceeded ? 'succeeded' : 'failed'
  }

  private async kill({ at }: Fault): Promise<Outcome> {
    // The child works on the same folder, so this process lets go of the database first.
    clearDbInstance()
    const command = [this.victim, this.group.folderOf('Attic'), this.name, `${at}`]
    const [code, signal] = await once(
      spawn(process.execPath, command, { stdio: 'ignore' }),
      'close',
    )
    if (code === 0) return 'succeeded'
    // Exit code 0 means that the scene got to its end, SIGKILL that the fault struck. Any other
    // end is neither, and must not pass for a kill.
    if (signal !== 'SIGKILL') throw new Error(`The scene ${this.name} ended by itself`)
    return 'killed'
  }

  /** As the next start finds it. */
  private async check(outcome: Outcome): Promise<void> {
    loadComputerSettings(this.group.folderOf('Attic'))
    await settleInterruptedWorkspaceMove(syncWorkspaceFolderStore.move)
    getSqliteConnection()
    assertDatabaseIntegrity(getDatabasePath(), 'source')
    const hasHappened = await this.scene.hasHappened(this.group)
    // A killed scene may be found done or undone, so neither of these two lines tests it.
    if (outcome === 'succeeded' && !hasHappened) throw new Error('Nothing was done')
    if (outcome === 'failed' && hasHappened) throw new Error('It was done')
  }

  private async expectAgreement(): Promise<void> {
    const media: unknown[] = []
    for (const name of ['Attic', 'Boat', 'Attic', 'Boat']) {
      this.group.on(name)
      const outcome = await pull()
      if (outcome.status === 'diverged') {
        if (!this.scene.choice || name !== 'Attic') throw new Error(`${name} was asked to choose`)
        await chooseSyncVersion(this.scene.choice, outcome)
      }
      const { status } = await publishWorkspaceSnapshot()
      if (status === 'workspace-copy') throw new Error('The workspace was taken for a copy')
      media.push(await listWorkspaceMedia(readWorkspaceUuid(getSqliteConnection())))
      deepStrictEqual(readChapter('Tides'), this.scene.text)
    }
    // The entries are Attic, Boat, Attic, Boat. In the first pass Attic can't yet have what Boat
    // publishes after it, so the lists of the second pass are compared.
    deepStrictEqual(media[2], media[3])
  }
}
