/*
 * Times how long a program takes to show a usable first screen, once with many books in its
 * database and once with none. Both programs are launched and closed once beforehand, then the
 * full one's database is filled directly. The runs start and close these two again and again, and
 * they are disposed of at the end.
 */
import { join } from 'node:path'
import { openSqliteDatabase } from '@main/db/open-database'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import { launchProgram, type Program } from '../tests/lib/program'
import { type Benchmark, compare } from './lib/compare'

const PROJECTS = 200
const SEGMENTS = 20_000

/** From the start to a first screen that can be used, with a full workspace over an empty one. */
const benchmark: Benchmark = { limit: 1.2, measure }
export default benchmark

async function measure() {
  const full = await prepare(fillWorkspace)
  const empty = await prepare(() => {})
  try {
    return await compare({
      subject: () => startToFirstScreen(full),
      baseline: () => startToFirstScreen(empty),
      rounds: 9,
    })
  } finally {
    await Promise.all([full.dispose(), empty.dispose()])
  }
}

async function prepare(fill: (databasePath: string) => void): Promise<Program> {
  const program = await launchProgram()
  // The window is closed before the database is written to from here.
  await program.closeWindow()
  fill(join(program.workspace, appDirectoryName, WORKSPACE_DB_FILE))
  return program
}

/** Returns a function that ends the program. */
async function startToFirstScreen(program: Program) {
  await program.start()
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  // The heading has to come first: a page that has drawn nothing yet has no busy element either.
  await page.locator('[aria-busy="true"]').waitFor({ state: 'detached' })
  return () => program.closeWindow()
}

function fillWorkspace(databasePath: string): void {
  const connection = openSqliteDatabase(databasePath)
  // Eleven words, 40 times over, make the 440 that are stored as word_count.
  const text = 'The tide came in, and nobody on the quay looked up. '.repeat(40)
  const description = JSON.stringify({
    type: 'doc',
    content: [{ type: 'paragraph', content: [{ type: 'text', text }] }],
  })
  // Counts from 1 up to the bound number, which is the first parameter of both statements.
  const numbers =
    'WITH RECURSIVE numbers(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < ?)'
  connection
    .prepare(
      `${numbers} INSERT INTO projects (name, library_position) SELECT 'Book ' || n, n FROM numbers`,
    )
    .run(PROJECTS)
  // Relies on project ids 1 to 200. Chapter 1 goes to project 2 and chapter 200 to project 1, so
  // each gets 100.
  connection
    .prepare(
      `${numbers} INSERT INTO segments (project_id, name, position, word_count, description)
       SELECT 1 + n % ${PROJECTS}, 'Chapter ' || n, n, 440, ? FROM numbers`,
    )
    .run(SEGMENTS, description)
  connection.close()
}
