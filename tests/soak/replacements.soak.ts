/*
 * Plays one short history per seed and collects the seeds that fail, so a bad one doesn't stop the
 * rest. A history gives both computers the same start, a backup and a folder copy, then applies
 * changes from a table and syncs until a round brings no news. Each sync compares the sentences
 * before the pull with those after it, and faults travel back as text to `run`, which prints them
 * below the steps taken. The steps share the group's current computer, a word counter and a flag
 * that a version was chosen.
 */
import { cpSync, readdirSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import type { BackupRecord } from '@main/backup/backup-record'
import { createBackup, restoreBackup } from '@main/backup/backups'
import { clearDbInstance } from '@main/db/database'
import { getSetupStore } from '@main/storage/setup-record'
import { listSyncConflicts } from '@main/sync/merge/sync-conflicts'
import { publishWorkspaceSnapshot } from '@main/sync/publish/publish-pass'
import { chooseSyncVersion } from '@main/sync/pull/choose-version'
import { adoptPreparedSnapshot } from '@main/sync/pull/install-snapshot'
import { pullWorkspace } from '@main/sync/pull/pull-pass'
import { recordRecoveryForSync, recordRestoreForSync } from '@main/sync/state/database-replaced'
import { addChapter, linesOf, query, readChapter, writeChapter } from '@main/sync/testing/chapters'
import { createSyncGroup, mediaPath } from '@main/sync/testing/computers'
import { type Random, type Soak, type SoakOptions, seededRandom } from './lib/soak'

/**
 * Two computers, and two changes in a row to what one of them holds or knows: a restored backup, an older
 * copy of the workspace, lost settings, a lost database. The other one has words that it has yet to send. No
 * sentence may disappear from a computer unless its writer was told first, or chose between two versions.
 * Seeds in a row go through all pairs of changes.
 */
const soak: Soak = { usualTimes: 72, run }
export default soak

const COMPUTERS = ['Attic', 'Boat'] as const
type Name = (typeof COMPUTERS)[number]

const MAX_ROUNDS_TO_SETTLE = 8

async function run({ times, seed }: SoakOptions) {
  // `console` is shared by the whole process, so the two methods are kept here and put back in
  // `finally`. `log` stays as it is for the reports.
  const { error, warn } = console
  // the program tells of each lost file, as it should
  Object.assign(console, { error: () => {}, warn: () => {} })
  const failed: number[] = []
  try {
    for (let played = 0; played < times; played += 1) {
      const history = new History(seed + played)
      // A thrown error becomes text too, so below there is one kind of fault, and undefined means
      // that the history passed.
      const fault = await history.play().catch(failure => String(failure?.stack ?? failure))
      history.remove()
      if (!fault) continue
      failed.push(seed + played)
      console.log([`replacements: seed ${seed + played}`, ...history.story, fault].join('\n  '))
    }
  } finally {
    Object.assign(console, { error, warn })
  }
  if (failed.length > 0) throw new Error(`Faults in the histories with these seeds: ${failed}`)
}

class History {
  readonly story: string[] = []
  private readonly group = createSyncGroup()
  private readonly backups = new Map<Name, BackupRecord>()
  /**
   * Once set, it stays set for the whole history, and `sync` then counts no loss on either
   * computer.
   */
  private hasChosen = false
  private words = 0

  /**
   * The order of the keys matters, because `play` picks by index: moving an entry changes which
   * history a seed gives.
   */
  private readonly changes: Readonly<Record<string, (name: Name) => unknown>> = {
    'writes on': () => writeChapter('Ebb', ...readChapter('Ebb'), this.newLine()),
    'adds a chapter': () => addChapter(`New ${this.words}`, this.newLine()),
    'restores a backup': name => this.restore(name, recordRestoreForSync),
    'loses its database, and restores a backup': name => {
      clearDbInstance()
      const files = readdirSync(mediaPath('')).filter(file => file.startsWith('larkspine-data.db'))
      // The prefix also takes files whose names go on after it, such as the -wal and -shm files of
      // SQLite, so nothing of the old database meets the restored one.
      for (const file of files) rmSync(mediaPath(file))
      return this.restore(name, recordRecoveryForSync)
    },
    'loses its settings': name => {
      getSetupStore().delete('syncWorkspaces')
      getSetupStore().set('localBackupCopyDeviceFolder', `${name} ${this.words++}`)
    },
    'gets an older copy of its workspace back': name => {
      clearDbInstance()
      // Copying into the existing folder would leave newer files beside the older ones, so it is
      // removed first.
      rmSync(this.folderOf(name, 'Books'), { recursive: true })
      cpSync(this.folderOf(name, 'Older'), this.folderOf(name, 'Books'), { recursive: true })
      this.group.on(name)
    },
  }

  private readonly random: Random

  constructor(private readonly seed: number) {
    this.random = seededRandom(seed)
  }

  remove = () => this.group.close()

  private folderOf = (name: Name, folder: string) => join(this.group.folderOf(name), folder)

  private newLine(): string {
    this.words += 1
    return `n${this.words}: Line ${this.words}.`
  }

  private restore = (name: Name, record: typeof recordRestoreForSync) =>
    restoreBackup(this.backups.get(name)?.id ?? '', '1', record)

  /** Returns what went wrong. */
  async play(): Promise<string | undefined> {
    await this.begin()
    const { random, seed } = this
    const changes = Object.keys(this.changes)
    await this.change('Boat', 'writes on')
    // The remainder of the seed picks this change, and the quotient picks the second one below.
    // Seed 8 gives 8 % 6 = 2, a restored backup, then floor(8 / 6) = 1, a new chapter. 36 seeds in
    // a row cover each pair once.
    await this.change('Attic', changes[seed % changes.length])
    const isSyncedBetween = random.next() < 0.3
    const fault = isSyncedBetween ? await this.settle() : undefined
    if (fault) return fault
    const second = random.next() < 0.3 ? 'Boat' : 'Attic'
    await this.change(second, changes[Math.floor(seed / changes.length) % changes.length])
    return this.settle()
  }

  private async begin(): Promise<void> {
    this.group.on('Attic')
    await addChapter('Ebb', 'a: The tide went out.')
    for (const name of COMPUTERS) await this.sync(name)
    // Backup and copy hold Ebb but not Flood, which is added and synced afterwards. Going back to
    // either one therefore lands behind what both computers have already exchanged.
    for (const name of COMPUTERS) {
      this.group.on(name)
      this.backups.set(name, await createBackup('Before', '1', { kind: 'manual' }))
      clearDbInstance()
      cpSync(this.folderOf(name, 'Books'), this.folderOf(name, 'Older'), { recursive: true })
    }
    this.group.on('Attic')
    await addChapter('Flood', 'a: It came back.')
    for (const name of COMPUTERS) await this.sync(name)
  }

  private async change(name: Name, change = '') {
    this.group.on(name)
    await this.changes[change]?.(name)
    // Noted after the change, so a change that throws is missing from the story and shows up as
    // the fault instead.
    this.story.push(`${name} ${change}`)
  }

  private async settle(): Promise<string | undefined> {
    for (let round = 0; round < MAX_ROUNDS_TO_SETTLE; round += 1) {
      let hasNews = false
      for (const name of COMPUTERS) {
        const { lost, isNews } = await this.sync(name)
        if (lost.length > 0) return `${name} lost without a word: ${lost.join(' ')}`
        hasNews ||= isNews
      }
      if (!hasNews) return undefined
    }
    return 'The computers never come to rest'
  }

  private async sync(name: Name) {
    this.group.on(name)
    // The second reading comes after the installing but before the publish, so a difference
    // between the two is due to what the pull brought.
    const before = readSentences()
    const pulled = await pullWorkspace({ canInstall: () => true, prepared: null })
    let wasTold = false
    if (pulled.status === 'ready') {
      wasTold = !!pulled.chosen
      await adoptPreparedSnapshot(pulled.prepared)
    } else if (pulled.status === 'diverged') {
      this.hasChosen = true
      await chooseSyncVersion(this.random.pick(['this-computer', 'other-computer']), pulled)
    }
    const after = new Set(readSentences())
    const { status } = await publishWorkspaceSnapshot()
    this.story.push(`${name} syncs, ${pulled.status} and ${status}`)
    // New sentences don't count: with A and B before, and A and C after, the lost one is B.
    return {
      lost: wasTold || this.hasChosen ? [] : before.filter(line => !after.has(line)),
      isNews: pulled.status !== 'none' || status !== 'unchanged',
    }
  }
}

/** Also those that wait in a conflict. */
function readSentences(): string[] {
  const conflicts = (listSyncConflicts() ?? []).flatMap(({ branchId }) =>
    query<string>('SELECT description FROM document_branches WHERE id = ?', branchId),
  )
  const texts = query<string>('SELECT description FROM segments WHERE deleted_at IS NULL')
  return [...texts, ...conflicts].flatMap(linesOf)
}
