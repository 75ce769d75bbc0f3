/*
 * Plays a seeded run of edits and setting changes that pass from computer to computer, and
 * compares the databases at the end. The group has one current computer, picked with `on`, and the
 * chapter, pull, publish and hash helpers act on whichever was picked last. Relay keeps two maps
 * of what must survive: the last words per chapter and the last value per computer. Both are
 * filled as changes are made and read in the final check, after rounds of pulling and publishing
 * have fallen silent.
 */
import { listSyncConflicts } from '@main/sync/merge/sync-conflicts'
import { publishWorkspaceSnapshot } from '@main/sync/publish/publish-pass'
import { hashLiveDatabase } from '@main/sync/state/live-hash'
import { addChapter, readChapter, writeChapter } from '@main/sync/testing/chapters'
import { createSyncGroup, pull, type SyncGroup } from '@main/sync/testing/computers'
import { changeSettings, readSettings } from './lib/settings'
import { type Random, type Soak, type SoakOptions, seededRandom } from './lib/soak'

/**
 * Months in which writers take their book from one computer to the next, on two, three and four of them.
 * Now and then two are open at once, and one sleeps from the first day to the last. On some days somebody only
 * looks around and changes settings. Nobody is ever asked anything, and in the end all rest and hold the same.
 */
const soak: Soak = { usualTimes: 200, run }
export default soak

const MAX_ROUNDS_TO_SETTLE = 6

async function run({ times, seed }: SoakOptions) {
  const random = seededRandom(seed)
  for (const names of [
    ['Attic', 'Boat'],
    ['Attic', 'Boat', 'Cabin'],
    ['Attic', 'Boat', 'Cabin', 'Dune'],
  ]) {
    const group = createSyncGroup()
    try {
      await new Relay(group, names, random).run(times)
      console.log(`relay: ${times} changes between ${names.length} computers passed`)
    } finally {
      group.close()
    }
  }
}

class Relay {
  private readonly written = new Map<string, string>()
  private readonly chosen = new Map<string, number>()

  constructor(
    private readonly group: SyncGroup,
    private readonly names: readonly string[],
    private readonly random: Random,
  ) {}

  /**
   * Sleeper takes no turn in the loop of `run`. It pulls in `settle` alone, so between the first
   * settling and the last it misses all that the others do.
   */
  private get all() {
    return [...this.names, 'Sleeper']
  }

  async run(changes: number): Promise<void> {
    this.group.on('Attic')
    // Every chapter is created on Attic before the first publish. Later a computer writes to the
    // chapter of its own name, so two never edit the same one.
    for (const name of this.all) await addChapter(name, `a: ${name} begins.`)
    await publishWorkspaceSnapshot()
    await this.settle()
    for (let change = 1; change <= changes; change += 1) {
      // Counting starts at 1, so with two names change 1 goes to Boat and change 2 to Attic.
      const name = this.names[change % this.names.length] ?? ''
      // One that was left open writes on without having seen the last words.
      const isOpenAlready = this.random.next() < 0.1
      await this.visit(name, !isOpenAlready)
      if (this.random.next() < 0.3) await this.lookAround(name, change)
      else await this.write(name, `a: Change ${change}.`)
    }
    await this.settle()
    await this.check()
  }

  private async visit(name: string, pulls: boolean): Promise<boolean> {
    this.group.on(name)
    const { status } = pulls ? await pull() : { status: 'none' }
    // With separate chapters nothing here needs a choice, so a diverged pull ends the run like an
    // invalid one.
    if (status === 'diverged' || status === 'invalid') throw new Error(`${name}: ${status}`)
    return status !== 'none'
  }

  private async write(name: string, words: string): Promise<void> {
    await writeChapter(name, words)
    this.written.set(name, words)
    await publishWorkspaceSnapshot()
  }

  private async lookAround(name: string, value: number): Promise<void> {
    changeSettings(name, value)
    this.chosen.set(name, value)
    await publishWorkspaceSnapshot()
  }

  private async settle(): Promise<void> {
    for (let round = 0; round < MAX_ROUNDS_TO_SETTLE; round += 1) {
      let hasNews = false
      for (const name of this.all) {
        if (await this.visit(name, true)) hasNews = true
        if ((await publishWorkspaceSnapshot()).status === 'published') hasNews = true
      }
      // What one computer publishes is news to those visited before it, so rest takes a whole
      // round in which nobody pulled or published anything.
      if (!hasNews) return
    }
    throw new Error('The computers did not come to rest')
  }

  private async check(): Promise<void> {
    const hashes = new Set<string>()
    for (const name of this.all) {
      this.group.on(name)
      hashes.add(await hashLiveDatabase())
      for (const [chapter, words] of this.written) {
        if (readChapter(chapter)[0] !== words) throw new Error(`${name} lacks “${words}”`)
      }
      for (const [computer, value] of this.chosen) {
        if (readSettings(computer).some(each => each !== value))
          throw new Error(`${name} lacks the settings of ${computer}`)
      }
      if (listSyncConflicts()?.length) throw new Error(`${name} was asked to compare texts`)
    }
    // The set keeps one entry per distinct hash, so equal databases leave it at size 1.
    if (hashes.size > 1) throw new Error('The computers hold different databases')
  }
}
