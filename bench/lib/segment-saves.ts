/*
 * Sets up a filled test workspace and offers two ways to store the same series of growing texts in
 * it. The book has to be opened first, since the others work on its project and its database
 * connection. The texts are prepared in advance, and each way returns a function that stores the
 * next of them on every call, so there must be as many texts as calls. Each way creates a segment
 * of its own and counts its own position in the series.
 */
import { dirname } from 'node:path'
import { initializeEditorRecoveryRuntime } from '@main/api/editor-save/recovery-copies'
import { getSqliteConnection } from '@main/db/database'
import { insertConcept, insertProject, insertSegment } from '@main/db/testing/rows'
import { createTestWorkspace } from '@main/db/testing/test-workspace'
import { segmentIpcHandlers } from '@main/routes/segment'
import { safeExtractTextFromContent } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import { type Random, seededRandom } from '../../tests/soak/lib/soak'
import { writeChapter } from './chapter'

const OTHER_SEGMENTS = 200

/** A workspace as a writer has it: other chapters, some concepts, and a disk that confirms writes. */
export function openBook() {
  const workspace = createTestWorkspace()
  initializeEditorRecoveryRuntime(dirname(workspace.projectPath))
  getSqliteConnection().pragma('synchronous = FULL')
  const random = seededRandom(7)
  const projectId = insertProject().id
  const conceptIds = Array.from({ length: 50 }, () => insertConcept(projectId).id)
  // Written once and stored in all the other segments, which therefore hold the same text.
  const description = JSON.stringify(writeChapter(random, 2500, conceptIds))
  for (let index = 0; index < OTHER_SEGMENTS; index += 1) {
    insertSegment(projectId, { description, word_count: 2500 })
  }
  return { close: workspace.close, random, projectId, conceptIds }
}

export type Book = ReturnType<typeof openBook>

/** The texts that a writer's typing sends: each time the whole segment with one sentence more. */
export function typeSentences(book: Book, wordCount: number, times: number): RichContentNode[] {
  const texts = [writeChapter(book.random, wordCount, book.conceptIds)]
  // Each text builds on the one before, so the last holds every added sentence. Unchanged blocks
  // are shared between the texts, which must therefore not be changed in place.
  while (texts.length < times) texts.push(addSentence(texts.at(-1) as RichContentNode, book.random))
  return texts
}

/** Saves one text after the other as the page does, through the request's handler. */
export function saveThroughHandler({ projectId }: Book, texts: readonly RichContentNode[]) {
  const { id } = segmentIpcHandlers.createSegment(projectId)
  // The base for the next save. Every answer replaces both ids, so a call has to be awaited before
  // the next one begins.
  let { branchId, headId } = segmentIpcHandlers.getSegmentById(id)
  let saves = 0
  return async () => {
    const documentBase = { branchId, headId, editorSessionId: 'bench' }
    const document = texts[saves] as RichContentNode
    saves += 1
    // The word count is made up, not counted from the text: it grows by three for each save, as a
    // sentence like "Rain fell 512." has three words. The first save sends 10,003.
    const saved = await segmentIpcHandlers.updateSegmentContent(id, document, 10_000 + saves * 3, {
      documentBase,
    })
    headId = saved.headId ?? 0
    branchId = saved.branchId ?? 0
  }
}

/** Writes the same texts, ready as the columns want them, to a row and the full-text index. */
export function writePlainly({ projectId }: Book, texts: readonly RichContentNode[]) {
  const { id } = segmentIpcHandlers.createSegment(projectId)
  const connection = getSqliteConnection()
  const writeRow = connection.prepare('UPDATE segments SET description = ? WHERE id = ?')
  const writeWords = connection.prepare(
    "UPDATE search_index SET content_text = ? WHERE entity_type = 'segment' AND entity_id = ?",
  )
  // Serialized and extracted up front, so that the returned function does nothing but the two
  // updates.
  const columns = texts.map(text => [
    JSON.stringify(text),
    safeExtractTextFromContent(text, 'asWritten'),
  ])
  let writes = 0
  // What is returned is the variant that begins with BEGIN IMMEDIATE, which takes the write lock
  // at the start instead of at the first update.
  return connection.transaction(() => {
    const [description, words] = columns[writes] ?? []
    writes += 1
    writeRow.run(description, id)
    writeWords.run(words, id)
  }).immediate
}

function addSentence(document: RichContentNode, random: Random): RichContentNode {
  const blocks = [...(document.content ?? [])]
  // Adding 1 passes over the heading at index 0, so the sentence goes into a paragraph.
  const at = 1 + random.integer(blocks.length - 1)
  const block = blocks[at]
  const sentence = { type: 'text', text: ` Rain fell ${random.integer(1000)}.` }
  // Copies the block and its content instead of pushing into them, because the previous text still
  // holds the old block.
  if (block) blocks[at] = { ...block, content: [...(block.content ?? []), sentence] }
  return { ...document, content: blocks }
}
