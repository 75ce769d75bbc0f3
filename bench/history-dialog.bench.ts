/*
 * Times the opening of the history dialog for two chapters of one program that differ in their
 * number of revisions. writeHistories creates them through the page, multiplies their revisions in
 * the database file while the window is closed and starts the program again. timeOpening then
 * visits them in turn, and openHistory polls inside the page until the dialog is complete.
 * REVISIONS, the ids and the times share one order, which links each result to its chapter.
 */
import '@pages/foundation/data/window-api'
import { join } from 'node:path'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import type { RichContentNode } from '@shared/content/rich-content'
import Database from 'better-sqlite3'
import type { Page } from 'playwright-core'
import { launchProgram, type Program } from '../tests/lib/program'
import { seededRandom } from '../tests/soak/lib/soak'
import { writeChapter } from './lib/chapter'
import { type Benchmark, median } from './lib/compare'

const WORDS = 3_000
/**
 * The order matters: the first is the baseline, the second the subject.
 */
const REVISIONS = [200, 20_000]
const ROUNDS = 9
const WARM_UPS = 2

/** From the click on History to timeline and text on screen: 20,000 revisions over 200. */
export default {
  limit: 4.3,
  async measure() {
    const program = await launchProgram()
    try {
      const ids = await writeHistories(program)
      const page = await program.mainPage()
      const times = ids.map((): number[] => [])
      // Rounds -2 and -1 warm up, and rounds 0 to 8 give nine times for each chapter.
      for (let round = -WARM_UPS; round < ROUNDS; round += 1) {
        for (const [at, id] of ids.entries()) {
          const time = await timeOpening(page, id, REVISIONS[at]!)
          if (round >= 0) times[at]!.push(time)
        }
      }
      const [baselineMs = 0, subjectMs = 0] = times.map(median)
      return { ratio: subjectMs / baselineMs, subjectMs, baselineMs }
    } finally {
      await program.dispose()
    }
  },
} satisfies Benchmark

/** Returns the ids of two chapters with the same text. */
async function writeHistories(program: Program) {
  const chapter = writeChapter(seededRandom(1), WORDS, [1, 2, 3])
  const ids = await (await program.mainPage()).evaluate(
    async ([text, counts]: [RichContentNode, number[]]) => {
      const { id: projectId } = await window.api.createProject(null)
      localStorage.setItem('currentProjectId', String(projectId))
      const description = { type: 'doc', content: text.content?.slice(1) } as const
      const ids: number[] = []
      for (const count of counts) {
        // timeOpening later recognises the chapter by this name, such as "200 saves".
        ids.push(
          (await window.api.importSegment({ projectId, name: `${count} saves`, description })).id,
        )
      }
      return ids
    },
    [chapter, REVISIONS] as [RichContentNode, number[]],
  )
  await program.closeWindow()
  const database = new Database(join(program.workspace, appDirectoryName, WORKSPACE_DB_FILE))
  // Without a transaction each of the 19,999 inserts for the longer history would be a commit of
  // its own.
  for (const [at, id] of ids.entries())
    database.transaction(repeatRevision)(database, id, REVISIONS[at]!)
  database.close()
  await program.start()
  return ids
}

/**
 * Copies a chapter's one revision, a session a day; real saves would take minutes. Each copy is a full
 * checkpoint, so the rows are larger than those of a real history.
 */
function repeatRevision(database: Database.Database, segmentId: number, count: number) {
  // The bare id of the only revision. It is the source of every copy and the parent of the first
  // one.
  const first = database
    .prepare('SELECT head_id FROM document_branches WHERE segment_id = ?')
    .pluck()
    .get(segmentId)
  // The number added to the uuid keeps the copies distinct. Payload and content_hash are copied
  // together, so they still belong to each other.
  const copy = database.prepare(`
    INSERT INTO document_revisions (uuid, branch_id, parent_id, created_at, title, word_count, milestone,
      origin, schema_version, encoding_version, encoding, payload, content_hash)
    SELECT uuid || '-' || :at, branch_id, :parent, created_at + :later, title, :words, :milestone,
      'edit', schema_version, encoding_version, encoding, payload, content_hash
    FROM document_revisions WHERE id = :first`)
  let parent = first
  // Starts at 1 because the original counts as well: 199 copies make 200 revisions.
  for (let at = 1; at < count; at += 1) {
    // Copies are ten seconds apart, 200 to a day. Number 450 falls on day 2 at place 50, so
    // 172,800 + 500 = 173,300 seconds after the original.
    const later = Math.floor(at / 200) * 86_400 + (at % 200) * 10
    // Grows towards WORDS with a small ripple: copy 100 of 200 gets 1,500 + 15 = 1,515.
    const words = Math.round((at / count) * WORDS) + (at % 17)
    // Each copy becomes the parent of the next, which makes one unbranched chain. The milestone is
    // turned into a number because better-sqlite3 doesn't bind booleans.
    parent = copy.run({
      at,
      parent,
      later,
      words,
      milestone: Number(at % 1000 === 0),
      first,
    }).lastInsertRowid
  }
  // Comes last, since the id of the newest copy is known only now. Until then the branch still
  // ends at the original.
  database
    .prepare('UPDATE document_branches SET head_id = ? WHERE segment_id = ?')
    .run(parent, segmentId)
}

async function timeOpening(page: Page, id: number, count: number) {
  await page.locator(`[data-to="/segments/${id}"]`).first().click()
  // Both chapters have the same text, so only the heading tells that the right one is open.
  await page.locator('.document-screen h1', { hasText: `${count} saves` }).waitFor()
  await page.getByRole('button', { name: 'History', exact: true }).hover()
  // waits for work that opening the chapter has put off
  await page.waitForTimeout(300)
  const time = await page.evaluate(openHistory, count)
  // The next opening has to start without a dialog, or isShown could find the old one.
  await page.locator('.history-dialog .dialog-close').click()
  return time
}

/** Runs in the page. */
async function openHistory(count: number): Promise<number> {
  const start = performance.now()
  // The slider counts from 0, so 200 revisions end at 199. The text counts as shown once its tenth
  // block is there and is a paragraph.
  const isShown = () =>
    document.querySelector(`.history-dialog input[max="${count - 1}"]`) &&
    document.querySelector('.history-dialog .tiptap > p:nth-child(10)')
  document.querySelector<HTMLElement>('[data-tutorial="segment-versions"]')?.click()
  while (!isShown()) {
    if (performance.now() - start > 20_000) throw new Error('The history did not open')
    await new Promise(resolve => requestAnimationFrame(resolve))
  }
  // The task set from the frame runs after that frame is painted, so the time includes the
  // painting.
  await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
  return performance.now() - start
}
