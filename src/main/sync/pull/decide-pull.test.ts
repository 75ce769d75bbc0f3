/*
 * Checks that the pull decisions and the lineage rules bring several computers to the same content
 * without losing words or merging forever. Each `Computer` holds a workspace and a sync state,
 * publishes manifests, and knows of the others only what its last `look` showed. `pull` passes
 * this to `decidePull` and acts on the answer, and `settle` repeats looking, pulling and
 * publishing until a round brings nothing new. `expectAgreement` then compares hashes and counts
 * the words.
 */
import { hashString } from '@main/utils/hash'
import type { SyncWorkspaceState } from '@shared/sync/snapshot-records'
import { uuidV7 } from '@shared/utils/uuid-v7'
import { expect, it } from 'vitest'
import { seededRandom } from '../../../../tests/soak/lib/soak'
import {
  extendLineage,
  foldIntoTip,
  standOn,
  tipLeftBehind,
  tipWithSettledDivergence,
} from '../format/lineage'
import { type SnapshotManifest, snapshotManifestSchema, toSnapshotTip } from '../format/manifest'
import { decidePull } from './decide-pull'

/*
 * Whole histories of computers, without databases: a workspace is a list of what was written, and the name
 * of its last merge, since two merges of the same texts never make the same database.
 */

type Workspace = { readonly written: readonly string[]; readonly merge: string }

const WORKSPACE = uuidV7()
/**
 * Takes the place of the snapshot files: a manifest carries only a hash, and `pull` finds the
 * content here.
 */
const workspaces = new Map<string, Workspace>()

/**
 * Registers the workspace as a side effect. `publish` reads its hash this way, so whatever a
 * manifest names can be looked up.
 */
function hashOf(workspace: Workspace): string {
  const sha256 = hashString(JSON.stringify(workspace))
  workspaces.set(sha256, workspace)
  return sha256
}

class Computer {
  private state: SyncWorkspaceState = { tip: null }
  private held: Workspace = { written: [], merge: '' }
  private known: readonly SnapshotManifest[] = []
  readonly published: SnapshotManifest[] = []
  loads = 0

  constructor(readonly device: string) {}

  get sha256() {
    return hashOf(this.held)
  }

  get written() {
    return this.held.written
  }

  /**
   * Without a tip there is no hash to compare with, so the workspace counts as changed.
   */
  private isUnchanged = () => this.sha256 === this.state.tip?.reference.databaseSha256

  write(words: string): void {
    // Makes a new object, because the earlier one may be registered under its hash and must keep
    // its content.
    this.held = { ...this.held, written: [...this.held.written, words] }
  }

  /** The folder as it is now; what comes later is seen at the next look. */
  look(all: readonly Computer[]): void {
    // The manifests are copied into a new list, so later publishes by others stay unknown until
    // the next look.
    this.known = all.filter(each => each !== this).flatMap(each => each.published)
  }

  publish(addsWork = true): boolean {
    const { tip, merged } = this.state
    // A recorded merge is published even if the database equals the tip, since the others must
    // learn that both lines are joined.
    if (tip && !merged && this.isUnchanged()) return false
    const id = uuidV7()
    const { sha256, device } = this
    const previous = this.published.at(-1)
    const origin = {
      tip,
      merged,
      addsWork,
      previous: previous ? toSnapshotTip(previous).reference : null,
    }
    const file = { file: `${id}.db.zst`, sha256, size: 1 }
    // Parsing with the real schema makes a manifest fail here if the lineage functions produce
    // something that could not be read back.
    const manifest = snapshotManifestSchema.parse({
      ...{ format: 'larkspine-sync-snapshot', formatVersion: 2, appVersion: '1', schemaVersion: 1 },
      ...{ id, device, workspace: WORKSPACE, createdAt: Date.now(), media: [] },
      ...extendLineage(id, device, origin),
      parent: origin.previous ?? tip?.reference ?? null,
      merged: merged?.reference,
      database: { sha256, size: 1, base: file, deltas: [] },
    })
    this.published.push(manifest)
    // The new state has no `merged`, as the snapshot just published already names it.
    this.state = { tip: toSnapshotTip(manifest) }
    return true
  }

  pull(): string {
    const tip = tipWithSettledDivergence(this.state)
    const decision = decidePull({
      tip,
      baseSha256: undefined,
      localSha256: this.sha256,
      localMedia: [],
      remote: this.known,
      appSchemaVersion: 1,
      untouched: !tip && this.written.length === 0,
    })
    if (decision.action === 'none') return 'none'
    const { snapshot } = decision
    const theirs = workspaces.get(snapshot.database.sha256)!
    if (decision.action === 'diverged') {
      // Has to be asked before `held` is replaced below, which would make every workspace look
      // changed.
      const addsWork = !this.isUnchanged()
      const written = [...new Set([...this.written, ...theirs.written])]
      // The fresh name gives each merge its own hash, so two computers that merge the same words
      // diverge again. The rules must end this by themselves.
      this.held = { written, merge: `${this.device} ${uuidV7()}` }
      this.state = {
        ...this.state,
        merged: foldIntoTip(toSnapshotTip(snapshot), this.state.merged),
      }
      this.publish(addsWork)
    } else {
      // Taking over another version replaces the own one, so it is only right if that version
      // contains every word written here.
      expect(theirs.written).toEqual(expect.arrayContaining([...this.written]))
      this.held = theirs
      this.state = standOn(toSnapshotTip(snapshot), tipLeftBehind(tip, snapshot))
    }
    // Adopting a reference changes only what the computer stands on and loads no database.
    if (decision.action !== 'adopt-reference') this.loads += 1
    return decision.action
  }
}

/**
 * With `isAtOnce` all look before anyone acts, so they answer the same news at the same time.
 * Otherwise each also sees what the ones before it published in this round. The result is the
 * number of rounds that brought news.
 */
function settle(computers: readonly Computer[], isAtOnce: boolean): number {
  for (let round = 0; round < 20; round += 1) {
    if (isAtOnce) for (const each of computers) each.look(computers)
    let hasNews = false
    for (const each of computers) {
      if (!isAtOnce) each.look(computers)
      while (each.pull() !== 'none') hasNews = true
      if (each.publish()) hasNews = true
    }
    if (!hasNews) return round
  }
  // Turns merges that keep answering each other into a failure instead of an endless loop.
  throw new Error('The computers did not come to rest')
}

const NAMES = ['Attic', 'Boat', 'Cabin', 'Dune']

function expectAgreement(computers: readonly Computer[], count: number): void {
  expect(new Set(computers.map(({ sha256 }) => sha256)).size).toBe(1)
  // The count catches lost words as well as doubled ones, which equal hashes alone would not show.
  expect(computers[0]!.written).toHaveLength(count)
}

it.each([2, 3, 4])('rests after 200 changes between %i computers', count => {
  const computers = NAMES.slice(0, count).map(name => new Computer(name))
  const sleeper = new Computer('Elm')
  const all = [...computers, sleeper]
  computers[0]!.write('first')
  computers[0]!.publish()
  settle(all, false)
  sleeper.write('slept on')
  settle(all, false)
  // Gives the first computer in the loop below something to fast-forward to.
  computers[0]!.write('change 0')
  computers[0]!.publish()
  for (let change = 1; change <= 200; change += 1) {
    const computer = computers[change % count]!
    computer.look(all)
    expect(computer.pull()).toBe('fast-forward')
    expect(computer.pull()).toBe('none')
    computer.write(`change ${change}`)
    computer.publish()
  }
  settle(all, false)
  // One load for the first snapshot and one at the end: the sleeper catches up with all later
  // changes in a single step. The 203 words are "first", "slept on", "change 0" and the 200
  // changes.
  expect(sleeper.loads).toBe(2)
  expectAgreement(all, 203)
})

it.each([2, 3, 4])('merges once and for all where %i computers write at the same time', count => {
  const all = NAMES.slice(0, count).map(name => new Computer(name))
  all[0]!.write('first')
  all[0]!.publish()
  settle(all, false)
  for (let time = 1; time <= 30; time += 1) {
    for (const each of all) {
      each.write(`${each.device} ${time}`)
      each.publish()
    }
    // News may come in three rounds at most, and the fourth must be quiet. With 3 computers the
    // content after 30 times is 1 + 3 × 30 = 91 words.
    expect(settle(all, true)).toBeLessThan(4)
    expectAgreement(all, 1 + count * time)
  }
})

it('loses nothing and comes to rest, whatever each computer has seen of the others', () => {
  for (let seed = 1; seed <= 200; seed += 1) {
    // Every history follows from its seed, so a failing one can be run again exactly.
    const random = seededRandom(seed)
    const all = NAMES.slice(0, 2 + random.integer(3)).map(name => new Computer(name))
    all[0]!.write('first')
    all[0]!.publish()
    settle(all, false)
    let count = 1
    for (let step = 0; step < 60; step += 1) {
      const computer = random.pick(all)
      const roll = random.next()
      if (roll < 0.3) computer.write(`word ${count++}`)
      else if (roll < 0.5) computer.publish()
      else if (roll < 0.7) computer.look(all.filter(() => random.next() < 0.5))
      else computer.pull()
    }
    settle(all, random.next() < 0.5)
    expectAgreement(all, count)
  }
})
