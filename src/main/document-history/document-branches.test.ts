/*
 * Exercises branching, comparing and merging through the version handlers, and checks picture
 * references and older versions against the database tables as well. A project and one segment are
 * made before each test; the helpers save to a branch of that segment or read it back. A save
 * takes the branch's current head as its base, so the awaited order of saves is the order of the
 * history, on which the merge tests depend.
 */
import { createSegment } from '@main/api/segment/create-segment'
import { getSegmentById } from '@main/api/segment/get-segment'
import { updateSegmentContent } from '@main/api/segment/save-segment-content'
import { getDb, inTransaction } from '@main/db/database'
import { insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { versionIpcHandlers as history } from '@main/routes/version'
import type { RichContentNode } from '@shared/content/rich-content'
import { titleDocument } from '@shared/content/title'
import { documentRevisionImagesTable, versionsTable } from '@shared/db/schemas/document-history'
import { segmentsTable } from '@shared/db/schemas/segment'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { eq } from 'drizzle-orm'
import { beforeEach, describe, expect, it } from 'vitest'
import { findReferencesInHistory } from './image-references'
import { seedPrimaryHistory } from './primary-history'
import type { SaveOrigin } from './save-origin'

let projectId: number
let owner: DocumentOwner

workspacePerTest()
beforeEach(() => {
  projectId = insertProject().id
  owner = { type: 'segment', id: createSegment(projectId).id }
})

/** "a:Rain" is a paragraph with the id a. */
const page = (...lines: string[]): RichContentNode => ({
  type: 'doc',
  content: [
    ...(titleDocument('Tide').content?.slice(0, 1) ?? []),
    ...lines.map(line => {
      // "b:Fog. No wind." gives block b with the text "Fog. No wind.". Whatever follows a second
      // colon is dropped, so passages here contain none.
      const [blockId, text = ''] = line.split(':')
      return { type: 'paragraph', attrs: { blockId }, content: [{ type: 'text', text }] }
    }),
  ],
})

/**
 * Reads the head just before saving, so saves to one branch must be awaited in turn. The returned
 * headId is what a later merge names as mergedHeadId.
 */
async function save(branchId: number, document: RichContentNode, origin?: SaveOrigin) {
  const { headId } = getSegmentById(owner.id, branchId)
  return updateSegmentContent(owner.id, { document, base: { branchId, headId }, origin })
}

/**
 * Without a branch id a segment opens on its primary branch. The answer changes once another
 * branch becomes primary, so a test that swaps them has to keep the old id.
 */
const primaryId = () => getSegmentById(owner.id).branchId
const branchNames = () => history.listDocumentBranches(owner).map(({ name }) => name)
const textOf = (branchId?: number) => getSegmentById(owner.id, branchId).description

describe('branches', () => {
  it('carry names that differ by more than case', () => {
    const { branchId } = history.createDocumentBranch(owner, '  Dark   ending ')
    expect(branchNames()).toEqual(['Primary', 'Dark ending'])
    expect(() => history.createDocumentBranch(owner, 'DARK ENDING')).toThrow('already exists')
    expect(() => history.createDocumentBranch(owner, ' ')).toThrow('Invalid branch name')
    expect(history.renameDocumentBranch(owner, branchId, 'dark ending').name).toBe('dark ending')
  })

  it('go and come back with their text, under a free name', async () => {
    const { branchId } = history.createDocumentBranch(owner, 'Ending')
    await save(branchId, page('a:Fog'))
    history.deleteDocumentBranch(owner, branchId)
    expect(history.listDeletedDocumentBranches(owner)).toMatchObject([{ id: branchId }])
    // Deletion frees the name, so a second "Ending" can be made; the first one then has to come
    // back as "Ending 2".
    history.createDocumentBranch(owner, 'Ending')
    expect(history.restoreDocumentBranch(owner, branchId).name).toBe('Ending 2')
    expect(textOf(branchId)).toEqual(page('a:Fog'))
    expect(() => history.deleteDocumentBranch(owner, primaryId())).toThrow('cannot be deleted')
  })

  it('change places with the primary one, text for text', async () => {
    const former = primaryId()
    await save(former, page('a:Rain'))
    const { branchId } = history.createDocumentBranch(owner, 'Darker')
    await save(branchId, page('a:Fog'))
    await history.makeDocumentBranchPrimary(owner, branchId)
    expect(getSegmentById(owner.id)).toMatchObject({ branchId, description: page('a:Fog') })
    expect(textOf(former)).toEqual(page('a:Rain'))
    // The new primary keeps its name; the former one, "Primary" until now, becomes "Original" and
    // stays marked as once primary.
    expect(history.listDocumentBranches(owner)).toMatchObject([
      { id: branchId, name: 'Darker', isPrimary: true },
      { id: former, name: 'Original', isPrimary: false, wasPrimary: true },
    ])
    // No expectation is needed: a save that either branch refused after the swap would reject and
    // fail the test.
    await save(former, page('a:Snow'))
    await save(branchId, page('a:Hail'))
  })

  it('of a locked document stay where they are', async () => {
    const { branchId } = history.createDocumentBranch(owner, 'Darker')
    getDb().update(segmentsTable).set({ readonly: 1 }).where(eq(segmentsTable.id, owner.id)).run()
    await expect(history.makeDocumentBranchPrimary(owner, branchId)).rejects.toThrow('read-only')
  })

  it('of another document cannot be touched', () => {
    const { branchId } = history.createDocumentBranch(owner, 'Darker')
    const other = { type: 'segment', id: createSegment(projectId).id } as const
    expect(() => history.renameDocumentBranch(other, branchId, 'Mine')).toThrow('Branch not found')
    expect(history.getDocumentHistory(other, branchId).revisions).toHaveLength(1)
  })
})

describe('comparing and merging', () => {
  it('starts from the text last shared, and knows when nothing is left to merge', async () => {
    const primary = primaryId()
    await save(primary, page('a:Rain', 'b:Fog'))
    const { branchId } = history.createDocumentBranch(owner, 'Darker')
    const compare = () => history.getDocumentBranchComparison(owner, branchId, primary)
    // Here the primary is the source. The branch was just made from it and lacks nothing of it, so
    // it counts as merged before any edit.
    const unchanged = history.getDocumentBranchComparison(owner, primary, branchId)
    expect(unchanged).toMatchObject({ sourceMerged: true, baseAmbiguous: false })

    // The two sides change different paragraphs, b on the branch and a on the primary, so the
    // expected base equals neither of them but the page saved before the branch was made.
    await save(branchId, page('a:Rain', 'b:Night'))
    await save(primary, page('a:Snow', 'b:Fog'))
    const { source, base, sourceMerged } = compare()
    expect(base).toEqual(page('a:Rain', 'b:Fog'))
    expect(sourceMerged).toBe(false)

    // Takes Snow from the primary and Night from the branch. Naming the branch's head records it
    // as merged, so the next comparison finds nothing left.
    await save(primary, page('a:Snow', 'b:Night'), { mergedHeadId: source.headId })
    expect(compare()).toMatchObject({ sourceMerged: true })
  })

  it('records a merge that changes no text, but none from the same branch', async () => {
    const primary = primaryId()
    const { branchId, headId } = history.createDocumentBranch(owner, 'Darker')
    const text = getSegmentById(owner.id).description as RichContentNode
    // Equal text alone would add no revision; the merge parent makes recordPrimaryChange append
    // one, the second origin in the list.
    await save(primary, text, { mergedHeadId: headId })
    const { revisions } = history.getDocumentHistory(owner)
    expect(revisions.map(({ origin }) => origin)).toEqual(['create', 'merge'])
    // headId lies on the very branch being saved, so the merge is refused, and the refusal must
    // also keep the new text "Fog" out.
    await expect(save(branchId, page('a:Fog'), { mergedHeadId: headId })).rejects.toThrow(
      'Merged revision is not on another branch',
    )
    expect(textOf(branchId)).toEqual(text)
  })

  it('knows in which segment a passage stands that was cut off since', async () => {
    await save(primaryId(), page('a:Rain', 'b:Fog. No wind.', 'c:Night', 'd:Dawn', 'e:Sun. Gulls.'))
    const { branchId } = history.createDocumentBranch(owner, 'For Ruth')
    // b and e lose half their text, c and d go entirely. a only gains a mark: "Rain!" is not
    // contained in "Rain", so it is no cut, and "Copy", which has a, stays out of the result.
    await save(primaryId(), page('a:Rain!', 'b:Fog.', 'e:Gulls.'))
    // Matching goes by block id alone, so "Night!" still counts for c. No other segment has d,
    // which is therefore missing from the result.
    const description = JSON.stringify(page('b:No wind.', 'c:Night!', 'e:Sun.'))
    insertSegment(projectId, { name: 'Copy', description: JSON.stringify(page('a:Rain')) })
    insertSegment(projectId, { name: 'Ebb', description })
    insertSegment(projectId, { name: 'Deleted', description, deleted_at: new Date() })
    const { elsewhere } = history.getDocumentBranchComparison(owner, branchId, primaryId())
    expect(elsewhere).toEqual({ b: 'Ebb', c: 'Ebb', e: 'Ebb' })
  })

  it('decides nothing where both branches have merged each other', async () => {
    const primary = primaryId()
    const { branchId } = history.createDocumentBranch(owner, 'Darker')
    const mine = await save(primary, page('a:Rain'))
    const theirs = await save(branchId, page('a:Fog'))
    // Both merges name the other branch's head from before either merge. Afterwards both histories
    // contain mine and theirs, and neither of these descends from the other, so two common
    // ancestors are equally recent.
    await save(primary, page('a:Rain and fog'), { mergedHeadId: theirs.headId ?? 0 })
    await save(branchId, page('a:Fog and rain'), { mergedHeadId: mine.headId ?? 0 })
    const comparison = history.getDocumentBranchComparison(owner, branchId, primary)
    expect(comparison).toMatchObject({ baseAmbiguous: true, sourceMerged: false })
    // An uncertain base is still handed out: findMergeBase falls back to a fork that both branches
    // descend from.
    expect(comparison.base).not.toBeNull()
  })
})

it('keeps a picture in use while any revision shows it, unless it lies in the text itself', async () => {
  const image = { type: 'image', attrs: { imageId: 4, src: 'uploaded-image://4.png' } }
  const pasted = { type: 'image', attrs: { src: 'data:image/png;base64,iVBORw0KGgo=' } }
  // Three images leave two references: the repeated one is counted once, and the pasted one has
  // neither an id nor a file address.
  await save(primaryId(), { type: 'doc', content: [image, pasted, image] })
  await save(primaryId(), page('a:No picture'))
  const references = getDb().select().from(documentRevisionImagesTable).all()
  expect(references.map(({ reference }) => reference)).toEqual([
    'id:4',
    'url:uploaded-image://4.png',
  ])
  expect(findReferencesInHistory(getDb(), ['id:4', 'id:5'])).toEqual(['id:4'])
})

it('takes over the versions from before there were branches', () => {
  const description = JSON.stringify(page('a:Now'))
  const segment = insertSegment(projectId, { description, word_count: 1 })
  const version = { project_id: projectId, segment_id: segment.id, word_count: 1 }
  const at = (seconds: number) => ({ created_at: new Date(seconds * 1000) })
  // Inserted newest first, so that row order cannot pass for order in time.
  getDb()
    .insert(versionsTable)
    .values([
      { ...version, description, ...at(20) },
      { ...version, description: JSON.stringify(page('a:Then')), is_major_version: 1, ...at(10) },
    ])
    .run()
  const migrated = { type: 'segment', id: segment.id } as const
  inTransaction(transaction =>
    seedPrimaryHistory(transaction, migrated, segment, 'migration', {
      includeLegacyVersions: true,
    }),
  )
  const { revisions } = history.getDocumentHistory(migrated)
  // Two revisions and not three: the version at 20 seconds already equals the segment's text, so
  // seeding adds none for the segment itself.
  expect(revisions).toMatchObject([
    { createdAt: 10_000, milestone: true, origin: 'migration' },
    { createdAt: 20_000, milestone: false, origin: 'migration' },
  ])
  expect(history.getRevisionContent(revisions[0]?.id ?? 0)).toEqual(page('a:Then'))
})
