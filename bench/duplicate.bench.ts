/*
 * Measures how long saves are held up by three heavy jobs, run one after the other: duplicating a
 * filled project, deleting the copy and emptying a trash. fill writes the rows before anything is
 * timed, and saves without a job beside them give the baseline. Each job is then handed to
 * waitsDuring together with the same save function. The longest wait of all three over the
 * baseline median is the ratio. The trash is filled only after the copy is gone, so the duplicated
 * book is still whole.
 */
import { updateLinks } from '@main/api/derived-data/refresh-derived-data'
import { deleteProject } from '@main/api/project/delete-project'
import { duplicateProject } from '@main/api/project/duplicate/duplicate-project'
import { removingInSteps } from '@main/api/removal/removal'
import { emptyTrash } from '@main/api/trash/delete-item-permanently'
import type { TrashItemReference } from '@main/api/trash/restore-item'
import { inTransaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { insertConcept, insertImage, insertSegment } from '@main/db/testing/rows'
import { finishOperations } from '@main/storage/operation-queue'
import { safeExtractTextFromContent } from '@shared/content/plain-text'
import { deserialize } from '@shared/content/rich-content'
import { now } from '@shared/db/columns'
import { conceptsTable } from '@shared/db/schemas/concept'
import { entityNotesJunctionTable, notesTable } from '@shared/db/schemas/note'
import { searchIndexTable } from '@shared/db/schemas/search'
import { segmentsTable } from '@shared/db/schemas/segment'
import { builtInImageUrl } from '@shared/images/built-in-images'
import { type SQL, sql } from 'drizzle-orm'
import { writeChapter } from './lib/chapter'
import { type Benchmark, median } from './lib/compare'
import { waitForSave, waitsDuring } from './lib/saves-beside'
import { type Book, openBook, saveThroughHandler, typeSentences } from './lib/segment-saves'

const SEGMENTS = 3000
const CONCEPTS = 5000
/** Its file is neither copied nor removed, so what is measured is the rows. */
const shippedPicture = {
  url: builtInImageUrl('cloud-rose.webp'),
  thumbnail_url: builtInImageUrl('cloud-rose.webp'),
}
const CHAPTERS_WITH_MENTIONS = 200
const NOTES_OF_A_CHAPTER = 8
/**
 * Concept 4 goes and concept 5 stays. The writer's texts and the filling of the trash both rely on
 * this test and must agree, or saves would name concepts that are being deleted.
 */
const isGoing = (conceptId: number) => conceptId % 2 === 0
const SAVES_ALONE = 200
/** More than there is time for while the book is copied. */
const SAVES_BESIDE = 4000

/**
 * The longest wait of a save while a large book is duplicated, the copy deleted and a full trash emptied, over
 * a save that has the program to itself.
 */
const benchmark: Benchmark = { limit: 20, measure }
export default benchmark

async function measure() {
  const book = openBook()
  fill(book)
  // the page holds back the saves of texts that name what is deleted
  const writer = { ...book, conceptIds: book.conceptIds.filter(id => !isGoing(id)) }
  // These 200 + 4,000 texts have to last for the baseline and all three jobs together.
  const save = saveThroughHandler(book, typeSentences(writer, 2000, SAVES_ALONE + SAVES_BESIDE))
  const alone: number[] = []
  while (alone.length < SAVES_ALONE) alone.push(await waitForSave(save))

  const start = performance.now()
  // The promise is kept because it is needed twice: its duration bounds the waits, and its result
  // names the copy to delete.
  const copying = duplicateProject(book.projectId)
  const copyWaits = await waitsDuring(copying, save)
  const duplicateMs = performance.now() - start
  const { id } = await copying
  // The deletion counts as running until finishOperations is done too, so saves are also timed
  // beside the work that waits in the queue.
  const deleteWaits = await waitsDuring(deleteProject(id).then(finishOperations), save)
  // Arguments are evaluated first, so fillTrash has finished its transaction before emptyTrash is
  // called and before any wait is taken.
  const emptyWaits = await waitsDuring(removingInSteps(emptyTrash(fillTrash(book), [])), save)
  book.close()
  const [longestCopyMs, longestDeleteMs, longestEmptyMs] = [copyWaits, deleteWaits, emptyWaits].map(
    waits => Math.max(...waits),
  ) as [number, number, number]
  const aloneMs = median(alone)
  // Only the worst of the three jobs decides. With longest waits of 6, 9 and 4 ms over 0.5 ms
  // alone, the ratio is 9 / 0.5 = 18, under the limit of 20.
  return {
    ratio: Math.max(longestCopyMs, longestDeleteMs, longestEmptyMs) / aloneMs,
    longestCopyMs,
    longestDeleteMs,
    longestEmptyMs,
    besideMs: median(copyWaits),
    aloneMs,
    duplicateMs,
  }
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
      // Each concept has an image row of its own, though all rows share one shipped file. Segments
      // get none.
      const picture = type === 'concept' ? insertImage(projectId, shippedPicture).id : null
      const { id, name } = insert(projectId, {
        description: JSON.stringify(text),
        editor_background_image_id: picture,
        word_count: words,
      })
      // The search row is written here by hand, from the same text as the description, so the
      // index holds as many rows as there are documents.
      const content_text = safeExtractTextFromContent(text, 'asWritten')
      transaction
        .insert(searchIndexTable)
        .values({ project_id: projectId, entity_type: type, entity_id: id, name, content_text })
        .run()
    }
  })
}

/** Half of those whom 200 chapters mention, a third of the others, and chapters with notes that only they show. */
function fillTrash({ projectId, conceptIds }: Book): TrashItemReference[] {
  const mentioned = conceptIds.filter(isGoing)
  return inTransaction(transaction => {
    // Links are written for these 200 segments, from the text each has stored, before any concept
    // is marked as deleted.
    const others = transaction.select().from(segmentsTable).limit(CHAPTERS_WITH_MENTIONS).all()
    for (const { id, description } of others) {
      updateLinks(transaction, projectId, { type: 'segment', id }, deserialize(description))
    }
    // Only marks the rows and returns their ids. They stay in their table until emptyTrash gets
    // the references.
    const trash = (table: typeof segmentsTable | typeof conceptsTable, condition: SQL) =>
      transaction
        .update(table)
        .set({ deleted_at: now })
        .where(condition)
        .returning({ id: table.id })
        .all()
    // Among 3,000 ids in a row, one in twelve makes 250 chapters, and with eight notes each about
    // 2,000 notes. The word count is the one fill gives its segments.
    const chapters = trash(segmentsTable, sql`id % 12 = 0 AND word_count = 500`)
    const concepts = trash(
      conceptsTable,
      sql`id % 6 = 0 AND word_count = 50 OR ${isOneOf(conceptsTable.id, mentioned)}`,
    )
    for (const { id: entity_id } of chapters) {
      for (let count = 0; count < NOTES_OF_A_CHAPTER; count += 1) {
        const note = transaction
          .insert(notesTable)
          .values({ project_id: projectId })
          .returning()
          .get()
        transaction
          .insert(entityNotesJunctionTable)
          .values({ note_id: note.id, entity_type: 'segment', entity_id })
          .run()
      }
    }
    return [
      ...chapters.map(({ id }) => ({ entityType: 'segment', id }) as const),
      ...concepts.map(({ id }) => ({ entityType: 'concept', id }) as const),
    ]
  })
}
