import { dirname } from 'node:path'
import { initializeEditorRecoveryRuntime } from '@main/api/editor-save/recovery-copies'
import { getDb, getSqliteConnection } from '@main/db/database'
import { insertConcept, insertImage, insertProject } from '@main/db/testing/rows'
import { createTestWorkspace } from '@main/db/testing/test-workspace'
import { segmentIpcHandlers } from '@main/routes/segment'
import { getBoundedRichTextExcerpt } from '@shared/content/excerpt'
import { richContentToMarkdown } from '@shared/content/markdown/rich-content-to-markdown'
import { deriveNoteLabel } from '@shared/content/note-label'
import { countWordsInContent, richContentToPlainText } from '@shared/content/plain-text'
import { parseRichContent } from '@shared/content/schema/rich-content-schema'
import { segmentsTable } from '@shared/db/schemas/segment'
import { eq } from 'drizzle-orm'
import { writeRandomDocument } from './lib/random-documents'
import { type Soak, type SoakOptions, seededRandom } from './lib/soak'

/**
 * Random documents, broken ones among them, are saved as a page saves them. Each is stored or refused,
 * never a crash, and saving once more what was stored changes nothing.
 */
const soak: Soak = { usualTimes: 2000, run }
export default soak

async function run({ times, seed }: SoakOptions) {
  const workspace = createTestWorkspace()
  initializeEditorRecoveryRuntime(dirname(workspace.projectPath))
  const projectId = insertProject().id
  insertConcept(projectId)
  insertImage(projectId)
  const { id } = segmentIpcHandlers.createSegment(projectId)
  const random = seededRandom(seed)
  let stored = 0
  for (let index = 0; index < times; index += 1) {
    const document = writeRandomDocument(random)
    try {
      readInEveryWay(document)
      if (await isStored(id, document)) {
        stored += 1
        await assertSecondSaveChangesNothing(id)
      }
    } catch (error) {
      throw new Error(`Document ${index}: ${JSON.stringify(document)}`, { cause: error })
    }
  }
  workspace.close()
  if (stored < times / 2) throw new Error(`Only ${stored} of ${times} documents were stored`)
}

/** Whoever meets a stored document, an older one too, must be able to read it or to refuse it. */
function readInEveryWay(document: unknown): void {
  for (const read of [
    richContentToPlainText,
    countWordsInContent,
    richContentToMarkdown,
    deriveNoteLabel,
  ]) {
    read(document, 'asWritten')
  }
  getBoundedRichTextExcerpt(document, 'asWritten', 50)
  assertRefusal(() => parseRichContent(document))
}

function assertRefusal(work: () => unknown): void {
  try {
    work()
  } catch (error) {
    if (!isRefusal(error)) throw error
  }
}

/** A refusal says what is wrong with the document; anything else is a fault of ours. */
function isRefusal(error: unknown): boolean {
  return error instanceof Error && error.message.startsWith('Invalid ')
}

async function isStored(id: number, document: unknown): Promise<boolean> {
  try {
    await save(id, document)
    return true
  } catch (error) {
    if (isRefusal(error)) return false
    throw error
  }
}

async function assertSecondSaveChangesNothing(id: number): Promise<void> {
  const before = readEverything(id)
  const { description } = getDb()
    .select()
    .from(segmentsTable)
    .where(eq(segmentsTable.id, id))
    .get()!
  const saved = await save(id, JSON.parse(description ?? ''))
  const after = readEverything(id)
  before.forEach((record, index) => {
    if (record !== after[index])
      throw new Error(`A second save changed ${excerpts(record, after[index]!)}`)
  })
  if ('linksChanged' in saved && saved.linksChanged) throw new Error('A second save changed links')
}

/** The two records from a little before the place where they part. */
function excerpts(before: string, after: string): string {
  let place = 0
  while (before[place] === after[place]) place += 1
  const start = Math.max(0, place - 100)
  return `${before.slice(start, place + 100)}\ninto ${after.slice(start, place + 100)}`
}

function save(id: number, document: unknown) {
  const { branchId, headId } = segmentIpcHandlers.getSegmentById(id)
  const documentBase = { branchId, headId, editorSessionId: 'soak' }
  // Pages can send anything; that is the point.
  return segmentIpcHandlers.updateSegmentContent(id, document as never, 0, { documentBase })
}

/** The text and all that was derived from it, row ids and revisions included. */
function readEverything(segmentId: number): string[] {
  return [
    'SELECT name, description, content_hash, planning_excerpt FROM segments WHERE id = ?',
    "SELECT id, name, content_text FROM search_index WHERE entity_type = 'segment' AND entity_id = ?",
    "SELECT * FROM entity_links WHERE source_type = 'segment' AND source_id = ?",
    "SELECT * FROM external_link_occurrences WHERE source_type = 'segment' AND source_id = ?",
    'SELECT * FROM dialogue_attributions WHERE segment_id = ?',
    'SELECT head_id FROM document_branches WHERE segment_id = ?',
  ].map(statement => JSON.stringify(getSqliteConnection().prepare(statement).all(segmentId)))
}
