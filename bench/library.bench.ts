/*
 * Times a program's start until its overview shows 200 books, against the same start with 2. Each
 * of two programs is filled once and its window closed, so the timed starts find the books already
 * stored. Both sides share one helper, which differs just in the count it waits for.
 */
import { launchProgram, type Program } from '../tests/lib/program'
import { type Benchmark, compare } from './lib/compare'
import { openFilledBook } from './lib/filled-book'

/**
 * SQLite divides whole numbers without a remainder: n = 85 gets shelf_id 2, while n below 40 gives
 * 0, which nullif turns into no shelf.
 */
const shelvesWith = (books: number) => `
  INSERT INTO shelves (name, position) SELECT 'Shelf ' || n, n FROM numbers WHERE n <= ${books} / 40;
  INSERT INTO projects (name, library_position, shelf_id, shelf_face, spine_height)
    SELECT 'The Book of the Year ' || n, n, nullif(n / 40, 0), iif(n % 10 = 0, 'cover', 'spine'), 150 + n * 37 % 90
    FROM numbers WHERE n < ${books};`

/** From the launch until 200 books stand on their shelves, over 2 books. */
export default {
  limit: 1.3,
  async measure() {
    const [large, small] = [await launchProgram(), await launchProgram()]
    try {
      for (const [program, books] of [
        [large, 200],
        [small, 2],
      ] as const) {
        await (await openFilledBook(program, '/overview', shelvesWith(books))).waitForSelector(
          '.book',
        )
        await program.closeWindow()
      }
      return await compare({
        subject: () => startUntilBooks(large, 200),
        baseline: () => startUntilBooks(small, 2),
        rounds: 5,
        warmUps: 0,
      })
    } finally {
      await Promise.all([large.dispose(), small.dispose()])
    }
  },
} satisfies Benchmark

async function startUntilBooks(program: Program, books: number) {
  await program.start()
  const page = await program.mainPage()
  await page.waitForFunction(books => document.querySelectorAll('.book').length === books, books)
  // A frame callback runs before its frame is painted, so the timeout inside it puts the end after
  // the drawing.
  await page.evaluate(
    () => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve))),
  )
  return () => program.closeWindow()
}
