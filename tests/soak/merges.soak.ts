/*
 * Plays random histories against the real sync code and checks the outcome with a model of who had
 * seen which text. A history creates its computers in temporary folders, lets them act in random
 * order, syncs until nothing is new, and then compares each computer's book with the last
 * writings. Only one workspace is open at a time, so `turnTo` must come before anything is read or
 * written for a computer. Actions that change text read the book before and after and note the
 * difference, and `learn` passes on what was seen along with the snapshots. The order of the
 * random draws is part of a seed's meaning.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { deleteSegment } from '@main/api/segment/change-segment'
import { updateSegmentContent } from '@main/api/segment/save-segment-content'
import { restoreDeletedItem } from '@main/api/trash/restore-item'
import { createBackup, restoreBackup } from '@main/backup/backups'
import { clearDbInstance } from '@main/db/database'
import {
  deleteDocumentBranch,
  makeDocumentBranchPrimary,
} from '@main/document-history/change-branches'
import { getDocumentBranchComparison } from '@main/document-history/read-history'
import { getSetupStore } from '@main/storage/setup-record'
import { descendsFrom, tipLineage, tipWithSettledDivergence } from '@main/sync/format/lineage'
import { dismissSyncConflict, listSyncConflicts } from '@main/sync/merge/sync-conflicts'
import { publishWorkspaceSnapshot } from '@main/sync/publish/publish-pass'
import { recordRestoreForSync } from '@main/sync/state/database-replaced'
import { syncStateStore } from '@main/sync/state/sync-state'
import { addChapter, chapterId, query, saveBlocks, toBlock } from '@main/sync/testing/chapters'
import { createComputer, pull, switchTo } from '@main/sync/testing/computers'
import { assembleBranchMerge } from '@shared/branch-merge/assemble-branch-merge'
import {
  compareBranchDocuments,
  type MergeSide,
} from '@shared/branch-merge/compare-branch-documents'
import type { RichContentNode } from '@shared/content/rich-content'
import { paragraph, withAttrs } from '@shared/content/testing/documents'
import type { SnapshotReference } from '@shared/sync/snapshot-records'
import type { SyncConflict } from '@shared/sync/sync-status'
import { type Random, type Soak, type SoakOptions, seededRandom } from './lib/soak'
import { deliver } from './lib/unreliable-cloud'
import { comesAfter, type Page, type Writing, Writings } from './lib/writings'

/**
 * Short histories of two to four computers that write in the same chapters, delete them and bring them
 * back, restore backups and older texts, and answer conflicts, while versions arrive late. They play in
 * one process, and each can be repeated with its seed. Afterwards all computers show the same, and each
 * paragraph as it was last written; where two wrote without seeing each other, the other text waits in a
 * conflict.
 */
const soak: Soak = { usualTimes: 100, run }
export default soak

/**
 * History number `played` uses `seed + played`, so a fault reported for seed 42 comes back with
 * seed 42 and one time. Failures are collected and thrown at the end, so one bad history does not
 * stop the others.
 */
async function run({ times, seed }: SoakOptions) {
  const { error, warn } = console
  // the program tells of each conflict, as it should
  Object.assign(console, { error: () => {}, warn: () => {} })
  const failed: number[] = []
  let undecided = 0
  try {
    for (let played = 0; played < times; played += 1) {
      const history = new History(seededRandom(seed + played))
      // An exception inside a history becomes a fault like any other, so the story is still
      // printed and the folders are still removed.
      const faults = await history.play().catch(failure => [String(failure?.stack ?? failure)])
      history.remove()
      if (faults.length > 0) {
        failed.push(seed + played)
        console.log([`merges: seed ${seed + played}`, ...history.story, ...faults].join('\n  '))
      }
      if (history.needsChoice) undecided += 1
      if ((played + 1) % 10 === 0) console.log(`merges: ${played + 1} histories played`)
    }
  } finally {
    Object.assign(console, { error, warn })
  }
  if (undecided > 0) console.log(`merges: ${undecided} ended with a choice between versions`)
  if (failed.length > 0) throw new Error(`Faults in the histories with these seeds: ${failed}`)
}

const CHAPTERS = ['Ebb', 'Flood']
const MAX_ROUNDS_TO_SETTLE = 12
/** Equal paragraphs, which a merge can't tell apart by their words. */
const SCENE_BREAK = '* * *'

/**
 * What the test remembers about one computer. `syncFolder` is its own copy of the shared folder,
 * which changes from others reach only through `deliver`.
 */
class Computer {
  readonly syncFolder = mkdtempSync(join(tmpdir(), 'larkspine-sync-'))
  readonly folder: string
  readonly backups: string[] = []
  readonly olderTexts = new Map<string, readonly RichContentNode[]>()
  /** What its writer has seen. */
  readonly known = new Set<Writing>()
  /**
   * The lines that `tell` printed last for this computer; the next event shows only lines that
   * differ from them.
   */
  shown: readonly string[] = []

  constructor(readonly device: string) {
    this.folder = createComputer(device, this.syncFolder)
  }
}

class History {
  readonly story: string[] = []
  needsChoice = false
  private readonly computers: readonly Computer[]
  private readonly writings = new Writings()
  /**
   * By snapshot id, the snapshot and the writings known to the computer that first recorded it.
   */
  private readonly published = new Map<string, [SnapshotReference, ReadonlySet<Writing>]>()
  /** Went with a conflict whose text was deleted. */
  private readonly givenUp = new Set<string>()
  /** Who takes one passage from each text may take a moved paragraph twice. */
  private readonly repeatedByHand = new Set<string>()
  /**
   * The chance that another computer's files are held back in a sync. Half of the histories have
   * none.
   */
  private readonly lateness: number
  /** Writes all the time, and meets the others at the very end. */
  private readonly hermit: Computer | undefined
  /**
   * Counts up with each new line, so no two lines get the same words and a doubled or lost text
   * can be told by its words alone.
   */
  private words = 0
  private current: Computer | undefined

  constructor(private readonly random: Random) {
    // Gives two, three or four computers.
    const names = ['Attic', 'Boat', 'Cabin', 'Dune'].slice(0, 2 + random.integer(3))
    this.computers = names.map(name => new Computer(name))
    this.lateness = random.pick([0, 0, 0.4, 0.7])
    this.hermit = random.next() < 0.15 ? this.computers.at(-1) : undefined
  }

  remove(): void {
    // The open database lies in one of the folders that are about to be removed, so it is let go
    // first.
    clearDbInstance()
    for (const { folder, syncFolder } of this.computers) {
      for (const each of [folder, syncFolder]) rmSync(each, { recursive: true, force: true })
    }
  }

  private turnTo(computer: Computer): void {
    if (this.current !== computer) switchTo(computer.folder)
    this.current = computer
  }

  /** Returns what went wrong. */
  async play(): Promise<string[]> {
    await this.begin()
    // Two computers make 26 steps, four make 36.
    const steps = 16 + 5 * this.computers.length
    for (let step = 0; step < steps && !this.needsChoice; step += 1) {
      await this.act(this.random.pick(this.computers))
    }
    await this.settle()
    // Bringing chapters back is itself a change that the others have to receive, hence the second
    // round of syncing.
    if (this.bringBackDeletedChapters()) await this.settle()
    // With a choice between versions still open the computers cannot agree, so the texts are not
    // judged.
    return this.needsChoice ? [] : this.findFaults()
  }

  private async begin(): Promise<void> {
    const [first, ...others] = this.computers as [Computer, ...Computer[]]
    this.turnTo(first)
    for (const name of CHAPTERS) {
      await addChapter(name)
      const lines = ['a', 'b', 'c', 'd'].map(id => this.newLine(id))
      // Both chapters start with the ids `a` to `d`, which is why a place names the chapter as
      // well. A scene break follows each line.
      const blocks = lines.flatMap(line => [line, sceneBreak(`break-${line.attrs?.blockId}`)])
      await saveBlocks(chapterId(name), name, blocks)
    }
    // Compared with an empty book, so every starting paragraph counts as written by the first
    // computer.
    this.writings.note(first.known, new Map(), readBook())
    await publishWorkspaceSnapshot()
    this.learn(first)
    for (const computer of others) await this.sync(computer, 0)
  }

  /**
   * The argument is worked out before the counter rises: with `words` at 8, a call with
   * `n${this.words}` makes `n8: w9.`.
   */
  private newLine = (id: string) => {
    this.words += 1
    return toBlock(`${id}: w${this.words}.`)
  }

  /**
   * Of a hundred turns about 37 write, 3 carry a paragraph over, 5 each delete or bring back, back
   * up and restore, 6 answer a conflict, and 39 sync. The hermit lets its sync turns pass.
   */
  private async act(computer: Computer): Promise<void> {
    this.turnTo(computer)
    const roll = this.random.next()
    if (roll < 0.37) return this.write(computer)
    if (roll < 0.4) return this.carryOver(computer)
    if (roll < 0.45) return this.deleteOrBringBack(computer)
    if (roll < 0.5) return this.backUp(computer)
    if (roll < 0.55) return this.restore(computer)
    if (roll < 0.61) return this.answer(computer)
    if (computer !== this.hermit) await this.sync(computer, this.lateness)
  }

  /** Shows what is new since the computer's last line. */
  private tell(computer: Computer, event: string): void {
    const chapters = CHAPTERS.map(name => {
      const lines = [...readPage(name, readText(name)).values()]
      return `${isDeleted(name) ? 'deleted ' : ''}${name} [${lines.join(' ')}]`
    })
    const conflicts = readConflicts().map(
      ([title, page]) => `asks ${title} [${[...page.values()]}]`,
    )
    const shown = [...chapters, conflicts.join(' ') || 'asks nothing']
    const news = shown.filter(each => !computer.shown.includes(each))
    this.story.push([`${computer.device} ${event}`, ...news].join('  '))
    computer.shown = shown
  }

  private async write(computer: Computer): Promise<void> {
    const { random } = this
    const name = random.pick(CHAPTERS)
    if (isDeleted(name)) return
    const before = readBook()
    const blocks = blocksOf(readText(name))
    const { olderTexts } = computer
    const older = olderTexts.get(name)
    // `older` was read before this line, so going back uses the text remembered earlier even when
    // the memory is renewed in the same turn.
    if (!older || random.next() < 0.1) olderTexts.set(name, blocks)
    const isGoingBack = older && random.next() < 0.1
    await saveBlocks(chapterId(name), name, isGoingBack ? older : this.change(blocks))
    this.writings.note(computer.known, before, readBook())
    this.tell(computer, isGoingBack ? `goes back to an older ${name}` : 'writes')
  }

  /** Cuts a paragraph out of one chapter and pastes it into the other. */
  private async carryOver(computer: Computer): Promise<void> {
    const { random } = this
    const [from = '', to = ''] = random.next() < 0.5 ? CHAPTERS : CHAPTERS.toReversed()
    const blocks = blocksOf(readText(from))
    // An empty chapter gives 0, where no block stands, and the turn ends below.
    const at = random.integer(blocks.length)
    const block = blocks[at]
    if (!block || isDeleted(from) || isDeleted(to)) return
    // Read before both saves, so that the cut and the paste are noted as one change.
    const before = readBook()
    await saveBlocks(chapterId(from), from, blocks.toSpliced(at, 1))
    // The paragraph keeps its id, and the other chapter may hold one with the same id. Carrying
    // `a` from Ebb to Flood therefore takes the place of Flood's own `a`, since ids must stay
    // unique within a chapter.
    const others = blocksOf(readText(to)).filter(
      ({ attrs }) => attrs?.blockId !== block.attrs?.blockId,
    )
    const place = random.integer(others.length + 1)
    await saveBlocks(chapterId(to), to, others.toSpliced(place, 0, block))
    this.writings.note(computer.known, before, readBook())
    this.tell(computer, `carries a paragraph from ${from} to ${to}`)
  }

  /**
   * A fifth of the changes insert a line, 5% insert a scene break, 15% remove a block, 10% move
   * one and half rewrite one. An empty chapter always gets a new line.
   */
  private change(blocks: readonly RichContentNode[]): RichContentNode[] {
    const { random } = this
    const at = random.integer(blocks.length)
    const block = blocks[at]
    const roll = random.next()
    const id = String(block?.attrs?.blockId)
    const isBreak = !!block && wordsOf(block) === SCENE_BREAK
    if (!block || roll < 0.2) return blocks.toSpliced(at, 0, this.newLine(`n${this.words}`))
    if (roll < 0.25) return blocks.toSpliced(at, 0, sceneBreak(`break-${this.words++}`))
    if (roll < 0.4) return blocks.toSpliced(at, 1)
    if (roll < 0.5) {
      // The new position is drawn from the shortened list, so the block may land where it was.
      const rest = blocks.toSpliced(at, 1)
      return rest.toSpliced(random.integer(rest.length + 1), 0, block)
    }
    // A line that replaces a scene break gets a new id. Under a `break-` id the check for lost
    // words would skip it. Other lines keep their id and get new words.
    return blocks.toSpliced(at, 1, isBreak ? this.newLine(`n${this.words}`) : this.newLine(id))
  }

  /**
   * Nothing is noted, because `readText` also reads deleted chapters and the book stays the same.
   */
  private deleteOrBringBack(computer: Computer): void {
    const name = this.random.pick(CHAPTERS)
    const wasDeleted = isDeleted(name)
    if (wasDeleted) restoreDeletedItem({ entityType: 'segment', id: chapterId(name) })
    else deleteSegment(chapterId(name))
    this.tell(computer, wasDeleted ? `brings ${name} back` : `deletes ${name}`)
  }

  private async backUp(computer: Computer): Promise<void> {
    const { id } = await createBackup('By hand', '1', { kind: 'manual' })
    computer.backups.push(id)
    this.tell(computer, `backs up as ${computer.backups.length}`)
  }

  private async restore(computer: Computer): Promise<void> {
    const { backups, known } = computer
    if (backups.length === 0) return
    const at = this.random.integer(backups.length)
    const before = readBook()
    await restoreBackup(backups[at]!, '1', recordRestoreForSync)
    // What the restore changed counts as written by this computer over the text it had on its
    // page.
    this.writings.note(known, before, readBook())
    this.tell(computer, `restores backup ${at + 1}`)
  }

  /**
   * Remembers every place of the page and of the conflicting text, with the words the latter had
   * there, or null where it had no such paragraph. `findLostWords` builds its keys the same way.
   */
  private giveUp(title: string, conflicting: Page): void {
    const places = [...pageOf(title, readBook()).keys(), ...conflicting.keys()]
    for (const place of places) {
      this.givenUp.add(String([place, conflicting.get(place) ?? null]))
    }
  }

  /** As the page does: the writer compares both texts, or throws one away, or wants to hear no more. */
  private async answer(computer: Computer): Promise<void> {
    const { random } = this
    const conflicts = listSyncConflicts() ?? []
    if (conflicts.length === 0) return
    const conflict = random.pick(conflicts)
    const { branchId, ownerId: id, title } = conflict
    const roll = random.next()
    if (roll < 0.15) {
      // The text stays on its branch, and `readConflicts` still finds it there, so dismissing does
      // not count as losing it.
      dismissSyncConflict(branchId)
      return this.tell(computer, `dismisses the conflict in ${title}`)
    }
    // Has to be read before the branch is deleted or made primary below.
    const other = readPage(title, readBranch(branchId))
    if (roll < 0.3) {
      this.giveUp(title, other)
      deleteDocumentBranch({ type: 'segment', id }, branchId)
      return this.tell(computer, `deletes the conflicting text of ${title}`)
    }
    const before = readBook()
    if (roll < 0.4) await makeDocumentBranchPrimary({ type: 'segment', id }, branchId)
    else await this.mergeByHand(conflict)
    const after = readBook()
    // Picking passages by hand may leave the same line twice. Those lines are excused here, so
    // that only repeats made by a merge count as faults.
    for (const line of listRepeated(title)) this.repeatedByHand.add(line)
    this.writings.noteAnswer(computer.known, pageOf(title, before), other, pageOf(title, after))
    this.tell(computer, `answers the conflict in ${title}`)
  }

  private async mergeByHand({ branchId, ownerId: id }: SyncConflict): Promise<void> {
    const owner = { type: 'segment', id } as const
    const [primaryId = 0] = query<number>(
      'SELECT id FROM document_branches WHERE is_primary AND segment_id = ?',
      id,
    )
    // The conflicting branch is the source and the chapter's primary branch the target.
    const { source, target, base } = getDocumentBranchComparison(owner, branchId, primaryId)
    const hunks = compareBranchDocuments(base, source.content, target.content)
    // Each differing passage goes to one side at random, so the answer can mix both texts.
    const choices = new Map(
      hunks.map((_, index) => [index, this.random.pick<MergeSide>(['source', 'target'])]),
    )
    const { merged: document } = assembleBranchMerge(target.content, hunks, choices)
    await updateSegmentContent(id, { document, origin: { mergedHeadId: source.headId } })
    dismissSyncConflict(branchId)
  }

  /** Returns whether there was any news. */
  private async sync(computer: Computer, lateness: number): Promise<boolean> {
    for (const other of this.computers) {
      // With a lateness of 0 everything is delivered, as a draw is never below 0. No random is
      // handed to `deliver`, so files arrive whole or not at all.
      if (other !== computer && this.random.next() >= lateness) deliver(other, computer)
    }
    this.turnTo(computer)
    const pulled = await pull()
    if (pulled.status === 'diverged') this.needsChoice = true
    // Learned once after the pull, to take in what others had seen, and again after publishing, to
    // record the new snapshot with what its writer knew.
    this.learn(computer)
    const { status } = await publishWorkspaceSnapshot()
    this.learn(computer)
    this.tell(computer, `syncs, ${pulled.status} and ${status}`)
    return pulled.status !== 'none' || status !== 'unchanged'
  }

  /** Whoever holds a snapshot has seen what its writer had seen. */
  private learn({ known }: Computer): void {
    const [workspace = ''] = query<string>('SELECT uuid FROM workspace_identity')
    const state = syncStateStore.get(workspace)
    const tip = tipWithSettledDivergence(state)
    if (!tip) return
    for (const [reference, seen] of this.published.values()) {
      if (!descendsFrom(tipLineage(tip), reference)) continue
      for (const writing of seen) known.add(writing)
    }
    const { reference } = tip
    if (!this.published.has(reference.id)) {
      // A copy, because `known` goes on growing with writings that this snapshot does not hold.
      this.published.set(reference.id, [reference, new Set(known)])
    }
  }

  /** Ends with a round in which nobody publishes and nobody has news. */
  private async settle(): Promise<void> {
    for (let round = 0; round < MAX_ROUNDS_TO_SETTLE; round += 1) {
      let hasNews = false
      for (const computer of this.computers) {
        if (this.needsChoice) return
        if (await this.sync(computer, 0)) hasNews = true
      }
      // One computer at rest is not enough: its last publication may still be news to another, so
      // a whole round has to pass without any.
      if (!hasNews) return
    }
    throw new Error('The computers did not come to rest')
  }

  /** The conflicts of a deleted chapter wait with it. */
  private bringBackDeletedChapters(): boolean {
    // One computer does it for all, and the settling that follows carries it to the others.
    const [computer] = this.computers as [Computer]
    this.turnTo(computer)
    const deleted = CHAPTERS.filter(isDeleted)
    for (const name of deleted) {
      restoreDeletedItem({ entityType: 'segment', id: chapterId(name) })
      this.tell(computer, `brings ${name} back`)
    }
    return deleted.length > 0
  }

  private findFaults(): string[] {
    const last = this.writings.listLast()
    const shown = new Set<string>()
    const faults = this.computers.flatMap(computer => {
      this.turnTo(computer)
      // Compares the stored text itself, so a difference in ids or structure counts even where the
      // words agree.
      shown.add(CHAPTERS.map(readText).join('\n'))
      return [...this.findRepeatedWords(), ...this.findLostWords(last)].map(
        fault => `${computer.device} ${fault}`,
      )
    })
    return shown.size > 1 ? [...faults, 'The computers show different texts'] : faults
  }

  private findRepeatedWords(): string[] {
    return CHAPTERS.flatMap(name =>
      listRepeated(name)
        .filter(line => !this.repeatedByHand.has(line))
        .map(line => `shows "${line}" twice in ${name}`),
    )
  }

  private findLostWords(last: readonly Writing[]): string[] {
    const book = readBook()
    const conflicts = readConflicts()
    // Each entry becomes `place,words`, the same form that `isKept` looks up.
    const kept = new Set(conflicts.flatMap(([, page]) => [...page].map(String)))
    const conflicted = new Set(conflicts.map(([title]) => title))
    const places = new Set(last.map(({ place }) => place).filter(place => !isSceneBreak(place)))
    return [...places].flatMap(place => {
      // More than one means that somebody wrote here without seeing the other's text.
      const writings = last.filter(writing => writing.place === place)
      const shown = book.get(place) ?? null
      // Once one of the texts was thrown away on purpose, this place is no longer judged.
      if (writings.some(({ words }) => this.givenUp.has(String([place, words])))) return []
      // An answer may not give way to another one, whose writer had not seen it, unless that one was given for
      // a text that somebody had written over these words.
      const isNewer = (other: Writing, writing: Writing): boolean =>
        other !== writing &&
        (other.isAnswer && writing.isAnswer
          ? other.replaced.some(older => isNewer(older, writing))
          : comesAfter(other, writing.words))
      // If w5 and w6 were both written last at `Ebb/a` and the page shows w6, then w5 must wait in
      // a conflict or have been written over by somebody who saw it. A removal has no words to
      // lose.
      const isKept = (writing: Writing) =>
        writing.words === null ||
        writing.words === shown ||
        kept.has(String([place, writing.words])) ||
        writings.some(other => isNewer(other, writing))
      const lost = writings.filter(writing => !isKept(writing))
      // The page shows something that is nobody's last writing. This is a fault only while no
      // conflict waits in the chapter.
      const isOld = !writings.some(({ words }) => words === shown)
      const [chapter = ''] = place.split('/')
      return [
        ...lost.map(({ words }) => `lost "${words}" in ${place}, and shows ${shown}`),
        ...(isOld && !conflicted.has(chapter) ? [`shows the old ${shown} in ${place}`] : []),
      ]
    })
  }
}

/** One computer's may stand for the other's. */
const isSceneBreak = (place: string) => place.includes('/break-')

/**
 * The id must begin with `break-`, as `isSceneBreak` knows these paragraphs by it.
 */
const sceneBreak = (blockId: string) => withAttrs({ blockId }, paragraph(SCENE_BREAK))

const wordsOf = (block: RichContentNode) => block.content?.[0]?.text ?? ''

/**
 * The first node is left out, and a missing text gives an empty list.
 */
const blocksOf = (text: string | null) =>
  (JSON.parse(text ?? 'null') as RichContentNode | null)?.content?.slice(1) ?? []

const readText = (name: string) =>
  query<string>('SELECT description FROM segments WHERE name = ?', name)[0] ?? null

/**
 * Gives the second and later appearances: w1, w2, w1 yields one w1. Scene breaks are equal by
 * design and do not count.
 */
function listRepeated(name: string): string[] {
  const lines = blocksOf(readText(name)).map(wordsOf)
  return lines.filter((line, at) => line !== SCENE_BREAK && lines.indexOf(line) !== at)
}

const isDeleted = (name: string) =>
  query('SELECT 1 FROM segments WHERE name = ? AND deleted_at IS NOT NULL', name).length > 0

const readBranch = (id: number) =>
  query<string>('SELECT description FROM document_branches WHERE id = ?', id)[0] ?? null

/**
 * The map keeps the order of the paragraphs, which `Writings` needs to notice a move.
 */
const readPage = (chapter: string, text: string | null): Page =>
  new Map(blocksOf(text).map(block => [`${chapter}/${block.attrs?.blockId}`, wordsOf(block)]))

/**
 * Covers both chapters, deleted or not, so that a paragraph carried between them shows up as two
 * changes.
 */
const readBook = (): Page => new Map(CHAPTERS.flatMap(name => [...readPage(name, readText(name))]))

const pageOf = (chapter: string, book: Page): Page =>
  new Map([...book].filter(([place]) => place.startsWith(`${chapter}/`)))

/** The texts that wait for an answer, or were dismissed here and stay on their branches. */
function readConflicts(): [title: string, Page][] {
  const asked = (listSyncConflicts() ?? []).map(({ title, branchId }) => [title, branchId] as const)
  // Dismissals are kept by branch uuid in the setup store. Branches that were deleted since drop
  // out, and the rest count as texts still kept.
  const dismissed = (getSetupStore().get('syncDismissedConflicts') ?? []).flatMap(uuid =>
    query<string>(
      `SELECT json_array(segments.name, branch.id) FROM document_branches AS branch
      JOIN segments ON segments.id = segment_id WHERE branch.uuid = ? AND branch.deleted_at IS NULL`,
      uuid,
    ).map(row => JSON.parse(row) as [string, number]),
  )
  return [...asked, ...dismissed].map(([title, id]) => [title, readPage(title, readBranch(id))])
}
