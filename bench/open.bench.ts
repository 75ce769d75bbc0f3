/*
 * Compares opening a long chapter in the program with putting the same words into a bare page. The
 * chapters are first stored through the page's own API, and the program is started again on their
 * book. Then each chapter is shown once on either side, with a work meter for each page. The
 * fastest request for a chapter is added to the program's side before the ratio is taken.
 */
import '@pages/foundation/data/window-api'
import type { RichContentNode } from '@shared/content/rich-content'
import { launchProgram, type Program } from '../tests/lib/program'
import { seededRandom } from '../tests/soak/lib/soak'
import { writeChapter } from './lib/chapter'
import type { Benchmark } from './lib/compare'
import { workMeterFor } from './lib/page-work'
import { plainParagraphs, showPlainText } from './lib/typing'

const WORDS = 10_000
const ROUNDS = 20
const WARM_UPS = 4

/** How long a hand holds the mouse button in a click. */
const PRESS_MS = 80

/**
 * From the click on a chapter that was never open to its words on screen, over the same words in a bare
 * page. It counts what the page works and how long the request for the chapter takes.
 */
export default {
  limit: 4,
  async measure() {
    const program = await launchProgram()
    try {
      // Each position seeds its own text, so the 24 chapters differ and none has been open before
      // its turn, warm-ups included.
      const chapters = Array.from({ length: ROUNDS + WARM_UPS }, (_, at) =>
        writeChapter(seededRandom(at), WORDS, [1, 2, 3]),
      )
      const { ids, page } = await openBook(program, chapters)
      const barePage = await page.context().newPage()
      // A function sent to a page can't reach this module's imports, so the source of
      // showPlainText is stored on the window, where showText looks it up.
      await barePage.evaluate(`window.showPlainText = ${showPlainText}`)
      const ours = await workMeterFor(page, WARM_UPS)
      const plain = await workMeterFor(barePage, WARM_UPS)
      const requests: number[] = []
      for (const [at, chapter] of chapters.entries()) {
        await plain.measure(() => barePage.evaluate(showText, plainParagraphs(chapter)))
        // The second callback has to run before the first: it remembers the text on screen and
        // presses the button that the first one releases. Hovering and holding thus stay apart
        // from the opening itself.
        await ours.measure(
          async () => {
            await page.mouse.up()
            await page.evaluate(whenOtherTextShows)
          },
          async () => {
            await page.evaluate(rememberText)
            await page.locator(rowOf(ids[at]!)).first().hover()
            await page.mouse.down()
            await page.waitForTimeout(PRESS_MS)
          },
        )
        requests.push(await page.evaluate(timeRequest, ids[at]!))
      }
      const requestMs = Math.min(...requests)
      // Both terms are in milliseconds: with 90 of work and a request of 10, the subject counts as
      // 100.
      const subjectMs = ours.typical() + requestMs
      const baselineMs = plain.typical()
      return { ratio: subjectMs / baselineMs, subjectMs, baselineMs, requestMs }
    } finally {
      await program.dispose()
    }
  },
} satisfies Benchmark

/** Returns the ids of the chapters, and the page that shows their book. */
async function openBook(program: Program, chapters: readonly RichContentNode[]) {
  const ids = await (await program.mainPage()).evaluate(async texts => {
    const { id: projectId } = await window.api.createProject(null)
    localStorage.setItem('currentProjectId', String(projectId))
    const ids: number[] = []
    for (const [at, text] of texts.entries()) {
      const description = { ...text, type: 'doc' } as const
      const name = `Chapter ${at + 1}`
      ids.push((await window.api.importSegment({ projectId, name, description })).id)
    }
    return ids
  }, chapters)
  // The new start gives a page in which no chapter has been opened yet; localStorage tells it
  // which book to show.
  await program.closeWindow()
  await program.start()
  const page = await program.mainPage()
  await page.locator(rowOf(ids[0]!)).first().waitFor()
  return { ids, page }
}

/** Runs in the page. */
async function showText(paragraphs: readonly string[]): Promise<void> {
  Reflect.get(window, 'showPlainText')(paragraphs)
  await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
}

const rowOf = (id: number) => `[data-to="/segments/${id}"]`

/** Runs in the page. */
const rememberText = () => void Reflect.set(window, 'textBefore', document.querySelector('.tiptap'))

/** Runs in the page. */
async function whenOtherTextShows(): Promise<void> {
  // Compares elements, not words, so the new chapter must come in an editor element of its own. It
  // also needs more than 50 blocks, or the wait ends in the error after ten seconds.
  const before = Reflect.get(window, 'textBefore')
  const start = performance.now()
  const isShown = () => {
    const text = document.querySelector('.tiptap')
    return text !== null && text !== before && text.childElementCount > 50
  }
  while (!isShown()) {
    if (performance.now() - start > 10_000) throw new Error('The chapter did not open')
    await new Promise(resolve => requestAnimationFrame(resolve))
  }
  await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
}

/** Runs in the page. */
async function timeRequest(id: number): Promise<number> {
  // Delays from outside can only lengthen a request, so the shortest of five comes closest to its
  // real cost.
  let shortest = Number.POSITIVE_INFINITY
  for (let round = 0; round < 5; round += 1) {
    const start = performance.now()
    await window.api.getSegmentById(id)
    shortest = Math.min(shortest, performance.now() - start)
  }
  return shortest
}
