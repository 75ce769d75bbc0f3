/*
 * Times a set of queries through the search handler against the bare SQL statement. writeBook
 * fills a new workspace with segments and their index entries, then both sides search that one
 * project for the same texts. A call runs all of QUERIES, so the ratio is that of their sums and
 * not of a single query.
 */
import { buildFullTextQueries } from '@main/api/search/full-text-query'
import { SEARCH_STATEMENT } from '@main/api/search/global-search'
import { getSqliteConnection } from '@main/db/database'
import { insertProject, insertSegment } from '@main/db/testing/rows'
import { createTestWorkspace } from '@main/db/testing/test-workspace'
import { searchIpcHandlers } from '@main/routes/search'
import { seededRandom } from '../tests/soak/lib/soak'
import { writeWords } from './lib/chapter'
import { type Benchmark, compare } from './lib/compare'

/**
 * What a search costs beyond the full-text index. Four million words, searched through the request's
 * handler, over the same statements alone.
 */
const benchmark: Benchmark = { limit: 1.15, measure }
export default benchmark

/**
 * 1,600 segments of 2,500 words make the four million; the names of three words come on top.
 */
const SEGMENTS = 1600
const WORDS = 2500
const LIMIT = 50

/** A frequent word, a rare one, words close together, words that are not, and a name. */
const QUERIES = ['lo', 'kalomir', 'ten sa vel', 'dorniash rupelgo', "O'Lomir"]

async function measure() {
  const workspace = createTestWorkspace()
  const projectId = writeBook()
  const measured = await compare({
    subject: () => {
      for (const query of QUERIES) searchIpcHandlers.globalSearch(projectId, query)
    },
    baseline: () => {
      for (const query of QUERIES) searchPlainly(projectId, query)
    },
    rounds: 15,
  })
  workspace.close()
  return measured
}

function writeBook(): number {
  const random = seededRandom(3)
  const projectId = insertProject().id
  const writeEntry = getSqliteConnection().prepare(
    `INSERT INTO search_index (project_id, entity_type, entity_id, name, content_text)
    VALUES (?, 'segment', ?, ?, ?)`,
  )
  // One transaction around the loop, so that SQLite need not commit every row by itself.
  getSqliteConnection().transaction(() => {
    for (let written = 0; written < SEGMENTS; written += 1) {
      const { id } = insertSegment(projectId)
      writeEntry.run(projectId, id, writeWords(random, 3), writeWords(random, WORDS))
    }
  })()
  return projectId
}

function searchPlainly(projectId: number, text: string) {
  const statement = getSqliteConnection().prepare(SEARCH_STATEMENT)
  // The expressions share one limit, in their order: if the first finds 30 rows, the second may
  // add 20 at most, and once 50 are reached the others are not run.
  let limit = LIMIT
  for (const expression of buildFullTextQueries(text)) {
    if (limit > 0) limit -= statement.all({ expression, projectId, type: null, limit }).length
  }
}
