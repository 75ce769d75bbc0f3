/*
 * Fills a test workspace with one project of generated chapters until its database file reaches a
 * wanted size. Growing needs a workspace that is already open, since it works on the current
 * connection and path; openBigWorkspace creates one first and hands it to the caller.
 */
import { statSync } from 'node:fs'
import { getSqliteConnection } from '@main/db/database'
import { getDatabasePath } from '@main/db/database-path'
import { insertProject, insertSegment } from '@main/db/testing/rows'
import { createTestWorkspace, type TestWorkspace } from '@main/db/testing/test-workspace'

const MEGABYTE = 1024 * 1024

/** Adds chapters to the open workspace until it has this size; from then on the disk confirms writes. */
export function growWorkspace(megabytes: number): void {
  const connection = getSqliteConnection()
  const path = getDatabasePath()
  const projectId = insertProject({ name: 'Collected works' }).id
  while (statSync(path).size < megabytes * MEGABYTE) {
    connection.transaction(() => {
      for (let chapter = 0; chapter < 50; chapter += 1) {
        insertSegment(projectId, { description: writeText(30_000), word_count: 5000 })
      }
    })()
    // Moves the write-ahead log into the database file. The loop's condition looks at that file
    // alone and would otherwise miss what was just written.
    connection.pragma('wal_checkpoint(TRUNCATE)')
  }
  connection.pragma('synchronous = FULL')
}

export function openBigWorkspace(megabytes: number): TestWorkspace {
  const workspace = createTestWorkspace()
  growWorkspace(megabytes)
  return workspace
}

let written = 0

/** No two chapters are alike. */
function writeText(length: number): string {
  written += 1
  const sentence = `The tide came in ${written} times, and nobody on the quay looked up. `
  // The repeat count is rounded down: the tenth text has a sentence of 61 characters, which fits
  // 491 times into 30,000.
  return JSON.stringify({ type: 'doc', text: sentence.repeat(length / sentence.length) })
}
