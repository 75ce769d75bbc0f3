import { setTimeout as sleep } from 'node:timers/promises'
import { deleteProject } from '@main/api/project/delete-project'
import { duplicateProject } from '@main/api/project/duplicate/duplicate-project'
import { inTransaction } from '@main/db/database'
import { insertConcept, insertImage, insertSegment } from '@main/db/testing/rows'
import { finishOperations } from '@main/storage/operation-queue'
import { safeExtractTextFromContent } from '@shared/content/plain-text'
import { searchIndexTable } from '@shared/db/schemas/search'
import { builtInImageUrl } from '@shared/images/built-in-images'
import { writeChapter } from './lib/chapter'
import { type Benchmark, median } from './lib/compare'
import { type Book, openBook, saveThroughHandler, typeSentences } from './lib/segment-saves'

const SEGMENTS = 3000
const CONCEPTS = 5000
/** Its file is neither copied nor removed, so what is measured is the rows. */
const shippedPicture = {
  url: builtInImageUrl('cloud-rose.webp'),
  thumbnail_url: builtInImageUrl('cloud-rose.webp'),
}
const SAVES_ALONE = 200
/** More than there is time for while the book is copied. */
const SAVES_BESIDE = 4000
const PAUSE_MS = 5

/**
 * The longest wait of a save while a large book is duplicated and the copy deleted, over a save that has
 * the program to itself.
 */
const benchmark: Benchmark = { limit: 20, measure }
export default benchmark

async function measure() {
  const book = openBook()
  fill(book)
  const save = saveThroughHandler(book, typeSentences(book, 2000, SAVES_ALONE + SAVES_BESIDE))
  const alone: number[] = []
  while (alone.length < SAVES_ALONE) alone.push(await waitForSave(save))

  const start = performance.now()
  const copying = duplicateProject(book.projectId)
  const copyWaits = await waitsDuring(copying, save)
  const duplicateMs = performance.now() - start
  const { id } = await copying
  const deleteWaits = await waitsDuring(deleteProject(id).then(finishOperations), save)
  book.close()
  const [longestCopyMs, longestDeleteMs] = [Math.max(...copyWaits), Math.max(...deleteWaits)]
  const aloneMs = median(alone)
  return {
    ratio: Math.max(longestCopyMs, longestDeleteMs) / aloneMs,
    longestCopyMs,
    longestDeleteMs,
    besideMs: median(copyWaits),
    aloneMs,
    duplicateMs,
  }
}

async function waitsDuring(work: Promise<unknown>, save: () => Promise<void>): Promise<number[]> {
  const waits: number[] = []
  let isDone = false
  const end = work.finally(() => {
    isDone = true
  })
  while (!isDone) waits.push(await waitForSave(save))
  await end
  return waits
}

function fill({ projectId, conceptIds, random }: Book) {
  const documents = [
    ...Array.from({ length: CONCEPTS }, () => ({ type: 'concept', words: 50 }) as const),
    ...Array.from({ length: SEGMENTS }, () => ({ type: 'segment', words: 500 }) as const),
  ]
  inTransaction(transaction => {
    for (const { type, words } of documents) {
      const text = writeChapter(random, words, conceptIds)
      const insert = type === 'segment' ? insertSegment : insertConcept
      const picture = type === 'concept' ? insertImage(projectId, shippedPicture).id : null
      const { id, name } = insert(projectId, {
        description: JSON.stringify(text),
        editor_background_image_id: picture,
        word_count: words,
      })
      const content_text = safeExtractTextFromContent(text, 'asWritten')
      transaction
        .insert(searchIndexTable)
        .values({ project_id: projectId, entity_type: type, entity_id: id, name, content_text })
        .run()
    }
  })
}

/** From the moment at which the request comes: the program may be busy then. */
async function waitForSave(save: () => Promise<void>): Promise<number> {
  const due = performance.now() + PAUSE_MS
  await sleep(PAUSE_MS)
  await save()
  return performance.now() - due
}
