/*
 * Follows a segment through its life by way of the route handlers: created, saved by an editor,
 * saved on another branch, patched, renamed, locked and put in the trash. After each step the
 * tests read the tables themselves, because one save has to keep row, history, search entry, links
 * and word statistics in agreement. The helpers build a titled document, open the segment, save
 * from a given base and read back one of those tables each. Every test starts with a new project
 * and one empty segment, whose creation already counts as the first revision.
 */
import { dirname } from 'node:path'
import { initializeEditorRecoveryRuntime } from '@main/api/editor-save/recovery-copies'
import { getDb } from '@main/db/database'
import { insertConcept, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { segmentIpcHandlers } from '@main/routes/segment'
import { versionIpcHandlers } from '@main/routes/version'
import { debugLogger } from '@main/utils/logger'
import type { RichContentNode } from '@shared/content/rich-content'
import { paragraph } from '@shared/content/testing/documents'
import { titleDocument } from '@shared/content/title'
import { documentRevisionsTable } from '@shared/db/schemas/document-history'
import { entityLinksTable, searchIndexTable } from '@shared/db/schemas/search'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { wordCountEventsTable } from '@shared/db/schemas/writing-stats'
import { eq } from 'drizzle-orm'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'

const {
  createSegment,
  deleteSegment,
  getSegmentById,
  renameSegment,
  toggleSegmentReadonly,
  updateSegment,
  updateSegmentContent,
} = segmentIpcHandlers

let projectId: number
let id: number

const workspace = workspacePerTest()
beforeEach(() => {
  initializeEditorRecoveryRuntime(dirname(workspace.projectPath))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  projectId = insertProject().id
  id = createSegment(projectId).id
})
afterEach(() => {
  vi.restoreAllMocks()
})

/**
 * Only the first node of the title document is taken, which is the heading; the given lines follow
 * as paragraphs, so a page without lines is a bare title.
 */
const page = (title: string, ...lines: string[]): RichContentNode => ({
  type: 'doc',
  content: [
    ...(titleDocument(title).content?.slice(0, 1) ?? []),
    ...lines.map(line => paragraph(line)),
  ],
})

const open = (branchId?: number) => getSegmentById(id, branchId)

/** An editor that has the segment open saves what it holds. */
async function save(
  document: RichContentNode,
  wordCount: number,
  origin?: 'restore' | { mergedHeadId: number },
  { branchId, headId } = open(),
) {
  // Unless a test passes a base, the segment is opened at the moment of the call, so the save
  // builds on the newest head. Tests about outdated editors pass what they loaded earlier.
  const documentBase = { branchId, headId, editorSessionId: 'pane-1' }
  return updateSegmentContent(id, document, wordCount, { documentBase, origin })
}

/**
 * Reads the raw row, trashed or not, where opening the segment would throw or show the text of a
 * branch.
 */
const storedSegment = () =>
  getDb().select().from(segmentsTable).where(eq(segmentsTable.id, id)).get()
/**
 * Takes the revisions of the whole database, which is enough while a test writes to one segment
 * only.
 */
const revisionOrigins = () =>
  getDb()
    .select({ origin: documentRevisionsTable.origin })
    .from(documentRevisionsTable)
    .all()
    .map(({ origin }) => origin)
const searchText = () =>
  getDb().select().from(searchIndexTable).where(eq(searchIndexTable.entity_id, id)).get()
/**
 * One entry for each recorded event, holding the change in words and not the total.
 */
const netWords = () =>
  getDb()
    .select({ net: wordCountEventsTable.net_words })
    .from(wordCountEventsTable)
    .all()
    .map(({ net }) => net)

describe('an editor’s save', () => {
  it('stores text, name, history, search words, links and the words of the day at once', async () => {
    // The concept must exist before the save, since the link in the text carries its id and is
    // expected to become a stored link with that target.
    const mara = insertConcept(projectId)
    const mention = {
      type: 'text',
      text: 'Mara',
      marks: [{ type: 'link', attrs: { href: `/concepts/${mara.id}` } }],
    }
    const document = page('High Tide', 'The lamp went out.')
    const saved = await save(
      {
        ...document,
        content: [...(document.content ?? []), { type: 'paragraph', content: [mention] }],
      },
      5,
    )
    expect(saved).toMatchObject({ name: 'High Tide', word_count: 5, linksChanged: true })
    expect(storedSegment()).toMatchObject({ name: 'High Tide', word_count: 5 })
    expect(revisionOrigins()).toEqual(['create', 'edit'])
    // The title is searchable as the name only. The content holds the two paragraphs, joined by an
    // empty line, with the mention reduced to its plain text.
    expect(searchText()).toMatchObject({
      name: 'High Tide',
      content_text: 'The lamp went out.\n\nMara',
    })
    expect(getDb().select().from(entityLinksTable).get()).toMatchObject({ target_id: mara.id })
    expect(netWords()).toEqual([5])
    expect(open()).toMatchObject({ headId: saved.headId, description: saved.description })
  })

  it('sends a text back only where it was stored in another form', async () => {
    // This document has no heading, so it is stored in another form than it was sent, and the
    // editor needs that form back.
    const untitled = await save({ type: 'doc', content: [paragraph('Rain')] }, 1)
    expect(untitled.description).toEqual(open().description)
    const stored = page('Tide', 'Rain and wind')
    // Here the text was stored just as sent, so the description is left out of the answer.
    expect((await save(stored, 3)).description).toBeUndefined()
    expect(open().description).toEqual(stored)
  })

  it('keeps attributes that this program does not know', async () => {
    const unknown = { type: 'paragraph', attrs: { glow: 7 }, content: [] }
    await save({ type: 'doc', content: [...(page('Tide').content ?? []), unknown] }, 0)
    // The raw string is checked, because parsing on the way out could hide that the attribute was
    // dropped.
    expect(storedSegment()?.description).toContain('"attrs":{"glow":7}')
  })

  it('adds a revision only when the text changed', async () => {
    await save(page('Tide', 'Rain'), 1)
    await save(page('Tide', 'Rain'), 1)
    // Only the count differs this time. It reaches the row, yet the history stays at two entries
    // because the text is the same.
    await save(page('Tide', 'Rain'), 2)
    expect(revisionOrigins()).toEqual(['create', 'edit'])
    expect(storedSegment()?.word_count).toBe(2)
  })

  it('is worked on where the writer writes or names, not where a section is folded', async () => {
    // A time far in the past makes any later update visible, even when the test runs within one
    // tick of the clock.
    const longAgo = new Date(1_000_000)
    getDb().update(segmentsTable).set({ updated_at: longAgo }).where(eq(segmentsTable.id, id)).run()
    // Folding a section is a matter of display and must not make the segment look freshly edited.
    await updateSegment({ id, sidebar_section_order: '{}' })
    expect(open().updated_at).toEqual(longAgo)
    await renameSegment(id, 'Tide')
    expect(open().updated_at).not.toEqual(longAgo)
  })

  it('counts no words for a restored text', async () => {
    // The text grows by a word, but a restored word was not written today, so no event is
    // recorded.
    await save(page('Tide', 'Rain'), 1, 'restore')
    expect(revisionOrigins()).toEqual(['create', 'restore'])
    expect(netWords()).toEqual([])
  })

  it('first gives the history a text that was stored without it', async () => {
    const description = JSON.stringify(page('Tide', 'Written by a merge'))
    // The row is changed behind the back of the history, so its text matches no revision.
    getDb().update(segmentsTable).set({ description }).where(eq(segmentsTable.id, id)).run()
    await save(page('Tide', 'Rain'), 1)
    // The unknown text is recorded as 'repair' before the edit goes on top; otherwise the edit
    // would replace it without a trace.
    expect(revisionOrigins()).toEqual(['create', 'repair', 'edit'])
  })

  it('refuses what is no document before anything is written', () => {
    const { branchId, headId } = open()
    const documentBase = { branchId, headId, editorSessionId: '' }
    // The refusal is thrown at once and not through a promise, so the call is wrapped in a
    // function and not awaited.
    expect(() => updateSegmentContent(id, 'text' as never, 1, { documentBase })).toThrow(
      'Invalid segment content',
    )
    expect(() => updateSegmentContent(id, page('Tide'), 1, { documentBase })).toThrow()
  })
})

describe('a save to another branch', () => {
  it('leaves the document as it is and counts the words', async () => {
    await save(page('Tide', 'Rain'), 1)
    const { branchId } = versionIpcHandlers.createDocumentBranch({ type: 'segment', id }, 'Darker')
    const before = storedSegment()
    // The base is the head of the new branch, so the save goes there and not to the primary one.
    const saved = await save(page('Night', 'Rain and fog'), 3, undefined, open(branchId))
    expect(saved).toMatchObject({ branchId, isPrimaryBranch: false, word_count: 3 })
    // Row and search entry belong to the primary branch and must not follow a text written
    // elsewhere.
    expect(storedSegment()).toEqual(before)
    expect(searchText()).toMatchObject({ name: 'Tide', content_text: 'Rain' })
    // The branch starts from the single word of the primary text, so a save with 3 words adds 2
    // and not 3.
    expect(netWords()).toEqual([1, 2])
    expect(open(branchId)).toMatchObject({ word_count: 3, isPrimaryBranch: false })
  })

  it('that was deleted meanwhile is a conflict, and its editor opens the primary one', async () => {
    const owner = { type: 'segment', id } as const
    const { branchId } = versionIpcHandlers.createDocumentBranch(owner, 'Darker')
    // Opened before the branch is deleted, as by an editor that does not know of the deletion.
    const loaded = open(branchId)
    versionIpcHandlers.deleteDocumentBranch(owner, branchId)
    await expect(save(page('Night'), 0, undefined, loaded)).rejects.toThrow('EDITOR_SAVE_CONFLICT')
    // Asking for the missing branch does not throw; the primary one is opened, with a flag that
    // says so.
    expect(open(branchId)).toMatchObject({ isPrimaryBranch: true, requestedBranchMissing: true })
  })
})

describe('a change of other fields', () => {
  it('drops what follows from the text, and leaves text and history alone', async () => {
    const before = storedSegment()
    // One allowed field is mixed with four that no patch may set. The cast below gets them past
    // the type check, so that the behaviour at run time is tested.
    const patch = {
      id,
      exclude_from_outline: 1,
      name: 'No',
      uuid: 'no',
      project_id: 99,
      content_hash: 'no',
    }
    const saved = await updateSegment(patch as never)
    expect(storedSegment()).toEqual({
      ...before,
      exclude_from_outline: 1,
      word_count: 0,
      updated_at: expect.any(Date),
    })
    // No text was saved, so there is no new head to report.
    expect(saved.headId).toBeUndefined()
    expect(revisionOrigins()).toEqual(['create'])
  })

  it('refuses the text of a document in place of the document', () => {
    // A serialized document is a string and not a document, and is refused even though its
    // contents would parse.
    const patch = { id, description: JSON.stringify(page('Tide')) }
    expect(() => updateSegment(patch as never)).toThrow('Invalid segment content')
  })
})

describe('the life of a segment', () => {
  it('starts last in its folder', () => {
    const folder = getDb()
      .insert(foldersTable)
      .values({ project_id: projectId, name: 'Part', folder_type: 'segment' })
      .returning()
      .get()
    // The neighbour sits at 7 with nothing before it, so the expected 8 comes from the highest
    // position and not from the number of segments.
    insertSegment(projectId, { folder_id: folder.id, position: 7 })
    expect(createSegment(projectId, folder.id)).toMatchObject({ name: 'New Segment', position: 8 })
  })

  it('is renamed through its title', async () => {
    await save(page('Tide', 'Rain'), 1)
    // A title of blanks counts as empty and becomes 'Untitled', while the word count stays at 1.
    expect(await renameSegment(id, '  ')).toMatchObject({ name: 'Untitled', word_count: 1 })
    // Only the heading was exchanged; the body is the same as before.
    expect(storedSegment()?.description).toBe(JSON.stringify(page('Untitled', 'Rain')))
    toggleSegmentReadonly(id)
    await expect(renameSegment(id, 'Ebb')).rejects.toThrow('Cannot rename a read-only segment')
  })

  it('keeps a text from before documents were stored as JSON when it is renamed', async () => {
    // This inner id hides the one of the outer scope: the test needs a row whose description is
    // plain text and not JSON.
    const { id } = insertSegment(projectId, { description: '1984\n\n“Rain,” she said.' })
    const { description } = await renameSegment(id, 'Ebb')
    // Each line becomes a paragraph, the empty one too, and the new title goes on top. '1984'
    // would also parse as a JSON number, so this shows that it is kept as text.
    expect(description).toMatchObject({
      content: [
        { type: 'entityHeading' },
        paragraph('1984'),
        { type: 'paragraph' },
        paragraph('“Rain,” she said.'),
      ],
    })
  })

  it('ends in the trash, where it is neither found nor written', async () => {
    // Loaded while the segment is still live, since opening it after the deletion throws.
    const loaded = open()
    deleteSegment({ id })
    expect(searchText()).toBeUndefined()
    expect(() => open()).toThrow(`Segment with id ${id} not found`)
    // The save fails because of the deletion, although its base was up to date when it was loaded.
    await expect(save(page('Tide'), 0, undefined, loaded)).rejects.toThrow(
      'Cannot update a deleted segment',
    )
    // The failure must also be the latest entry in the log.
    expect(debugLogger.getLogs().at(-1)?.message).toBe('Editor save failed')
  })
})
