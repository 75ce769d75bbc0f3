/*
 * Drives one segment through random edits, restores, forks, merges and changes of its branches,
 * and keeps beside the database its own record of the text behind each revision. Edits, restores
 * and merges share one save method, which compares head and text before and after and adds the
 * head to the record. Actions run one after another, since each starts from the head that the last
 * one left. At the end every stored revision is read back and compared with the record.
 */
import { dirname } from 'node:path'
import { initializeEditorRecoveryRuntime } from '@main/api/editor-save/recovery-copies'
import { getDb } from '@main/db/database'
import { insertProject } from '@main/db/testing/rows'
import { createTestWorkspace } from '@main/db/testing/test-workspace'
import { getLiveBranch } from '@main/document-history/branches'
import { readRevision } from '@main/document-history/read-revision'
import { segmentIpcHandlers } from '@main/routes/segment'
import { versionIpcHandlers } from '@main/routes/version'
import { assembleBranchMerge } from '@shared/branch-merge/assemble-branch-merge'
import {
  compareBranchDocuments,
  type MergeSide,
} from '@shared/branch-merge/compare-branch-documents'
import type { RichContentNode } from '@shared/content/rich-content'
import { documentRevisionsTable } from '@shared/db/schemas/document-history'
import { segmentsTable } from '@shared/db/schemas/segment'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { eq } from 'drizzle-orm'
import { type Random, type Soak, type SoakOptions, seededRandom } from './lib/soak'

/**
 * One document is edited, restored, branched and merged at random. Each of its revisions must give back
 * the text that was stored with it, and there must be one exactly when that text changed.
 */
const soak: Soak = { usualTimes: 1000, run }
export default soak

type Origin = Parameters<typeof segmentIpcHandlers.updateSegmentContent>[3]['origin']

async function run({ times, seed }: SoakOptions) {
  const workspace = createTestWorkspace()
  initializeEditorRecoveryRuntime(dirname(workspace.projectPath))
  const writer = new Writer(seededRandom(seed))
  for (let event = 0; event < times; event += 1) await writer.doSomething()
  writer.checkEveryRevision()
  workspace.close()
}

class Writer {
  private readonly owner: DocumentOwner
  /** What was stored when each revision was made. */
  private readonly texts = new Map<number, string>()

  constructor(private readonly random: Random) {
    const { id } = segmentIpcHandlers.createSegment(insertProject().id)
    this.owner = { type: 'segment', id }
    // The segment has a head from the start, which must be in the record or the final count would
    // be off by one.
    this.rememberHead(this.open().branchId)
  }

  async doSomething(): Promise<void> {
    const branchId = this.random.pick(this.branches()).id
    // Twelve of the eighteen entries are edits, so about two in three actions write new text. The
    // entries are functions, and only the picked one runs.
    const actions = [
      ...Array.from({ length: 12 }, () => () => this.edit(branchId)),
      () => this.restore(branchId),
      () => this.saveOverNewerText(branchId),
      () => this.fork(branchId),
      () => this.merge(branchId),
      () => this.deleteOrRestoreBranch(),
      () => versionIpcHandlers.makeDocumentBranchPrimary(this.owner, branchId),
    ]
    await this.random.pick(actions)()
  }

  checkEveryRevision(): void {
    const stored = getDb()
      .select({ id: documentRevisionsTable.id })
      .from(documentRevisionsTable)
      .all()
    // Making a branch primary, deleting one and restoring it add nothing to the record, so a
    // revision made by them would show here.
    if (stored.length !== this.texts.size) {
      throw new Error(`${stored.length} revisions for ${this.texts.size} texts`)
    }
    // out of order, so that they are rebuilt from the database and not from the one read before
    const unread = stored.map(({ id }) => id)
    while (unread.length > 0) {
      const [id = 0] = unread.splice(this.random.integer(unread.length), 1)
      if (readRevision(getDb(), id).content !== this.texts.get(id)) {
        throw new Error(`Revision ${id} is not the text that was stored`)
      }
    }
  }

  private async edit(branchId: number) {
    const { description } = this.open(branchId)
    await this.save(branchId, changeDocument(description as RichContentNode, this.random))
  }

  private async restore(branchId: number) {
    const revisionId = this.random.pick([...this.texts.keys()])
    await this.save(branchId, versionIpcHandlers.getRevisionContent(revisionId), 'restore')
  }

  private async merge(targetId: number) {
    const others = this.branches().filter(({ id }) => id !== targetId)
    if (others.length === 0) return
    const sourceId = this.random.pick(others).id
    const { source, target, base } = versionIpcHandlers.getDocumentBranchComparison(
      this.owner,
      sourceId,
      targetId,
    )
    const hunks = compareBranchDocuments(base, source.content, target.content)
    // Each difference gets its side by chance, so the result may equal the target; the save below
    // still expects a revision then.
    const side = () => this.random.pick<MergeSide>(['source', 'target'])
    const choices = new Map(hunks.map((_, id) => [id, side()]))
    const { merged } = assembleBranchMerge(target.content, hunks, choices)
    await this.save(targetId, merged, { mergedHeadId: source.headId })
  }

  private fork(branchId: number) {
    if (this.branches().length > 5) return
    const name = `Branch ${this.random.next()}`
    this.rememberHead(versionIpcHandlers.createDocumentBranch(this.owner, name, branchId).branchId)
  }

  private deleteOrRestoreBranch() {
    const deleted = versionIpcHandlers.listDeletedDocumentBranches(this.owner)
    // A deleted branch comes back before another one goes, so at most one is away at a time.
    if (deleted.length > 0) {
      versionIpcHandlers.restoreDocumentBranch(this.owner, this.random.pick(deleted).id)
      return
    }
    const others = this.branches().filter(({ isPrimary }) => !isPrimary)
    if (others.length === 0) return
    versionIpcHandlers.deleteDocumentBranch(this.owner, this.random.pick(others).id)
  }

  /** Another editor has saved since this one loaded: nothing may change. */
  private async saveOverNewerText(branchId: number) {
    const { headId } = this.open(branchId)
    await this.edit(branchId)
    const newer = this.open(branchId)
    // The edit may have left the text as it was. Then the old head is still the newest, and a save
    // based on it would be no conflict.
    if (newer.headId === headId) return
    const documentBase = { branchId, headId, editorSessionId: 'other' }
    // The catch turns a refusal into its message, so a save that went through is known by not
    // being a string.
    const outcome = await segmentIpcHandlers
      .updateSegmentContent(this.owner.id, { type: 'doc', content: [] }, 0, { documentBase })
      .catch((error: Error) => error.message)
    const isRefused = typeof outcome === 'string' && outcome.includes('EDITOR_SAVE_CONFLICT')
    if (!isRefused || this.open(branchId).headId !== newer.headId) {
      throw new Error('A save was let over newer text')
    }
  }

  private async save(branchId: number, document: RichContentNode, origin?: Origin) {
    const { headId } = this.open(branchId)
    const before = this.storedText(branchId)
    const documentBase = { branchId, headId, editorSessionId: 'one' }
    // Differs from save to save, and a new count alone must not make a revision.
    const wordCount = this.random.integer(2000)
    await segmentIpcHandlers.updateSegmentContent(this.owner.id, document, wordCount, {
      documentBase,
      origin,
    })
    const isNewRevision = this.open(branchId).headId !== headId
    // The text decides, with one exception: a merge passes an object as origin and must get its
    // revision even when the text stays the same. Restoring the text that is already there must
    // give none.
    const isExpected = before !== this.storedText(branchId) || typeof origin === 'object'
    if (isNewRevision !== isExpected) throw new Error(`A revision too many or too few: ${origin}`)
    this.rememberHead(branchId)
  }

  private rememberHead(branchId: number) {
    this.texts.set(this.open(branchId).headId, this.storedText(branchId))
  }

  private storedText(branchId: number): string {
    const branch = getLiveBranch(getDb(), this.owner, branchId)
    // The primary branch has its text in the segment row, the others in their own. A missing text
    // counts as 'null', so that it can be compared too.
    if (branch && !branch.is_primary) return branch.description ?? 'null'
    const isOwner = eq(segmentsTable.id, this.owner.id)
    return getDb().select().from(segmentsTable).where(isOwner).get()?.description ?? 'null'
  }

  private open = (branchId?: number) => segmentIpcHandlers.getSegmentById(this.owner.id, branchId)
  private branches = () => versionIpcHandlers.listDocumentBranches(this.owner)
}

/**
 * Quotes, backslashes, characters of several bytes and a piece that looks like JSON: a revision
 * must give them all back unaltered.
 */
const words = [
  'rain',
  'Möwe',
  '灯台',
  '"quoted"',
  'back\\slash',
  '🌊',
  'lamp',
  'é',
  ']},{"',
  '\u2028',
]

function changeDocument(document: RichContentNode, random: Random): RichContentNode {
  const content = [...(document.content ?? [])]
  for (let change = random.integer(4); change >= 0; change -= 1) {
    // May be one past the last block, so that something can be added at the end. There is no block
    // at that place, and copying and moving then do nothing.
    const at = random.integer(content.length + 1)
    const [block] = content.slice(at, at + 1)
    // In the move, the target is drawn before the blocks are taken out. With five blocks, at 1 and
    // target 4, two are left after the cut, and splice puts the three at the end.
    const changes = [
      () =>
        content.splice(at, 0, ...Array.from({ length: random.integer(8) }, () => newBlock(random))),
      () => content.splice(at, 1, newBlock(random)),
      () => content.splice(at, random.integer(4)),
      () => block && content.push(block),
      () => block && content.splice(random.integer(content.length), 0, ...content.splice(at, 3)),
    ]
    random.pick(changes)()
  }
  return { ...document, content }
}

function newBlock(random: Random): RichContentNode {
  if (random.integer(20) === 0) {
    const imageId = random.integer(5) + 1
    return { type: 'image', attrs: { imageId, src: `uploaded-image://${imageId}.png` } }
  }
  const text = Array.from({ length: random.integer(120) + 1 }, () => random.pick(words)).join(' ')
  // About one paragraph in four goes without an id, and ids drawn from 400 can meet again in one
  // document.
  const attrs = random.integer(4) === 0 ? undefined : { blockId: `b${random.integer(400)}` }
  return { type: 'paragraph', ...(attrs && { attrs }), content: [{ type: 'text', text }] }
}
