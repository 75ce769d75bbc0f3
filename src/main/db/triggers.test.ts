/*
 * Checks what the database's triggers do by themselves, mostly with plain SQL that bypasses the
 * program's own code. One group watches whether the kept word total of a project is marked stale,
 * the other whether the full-text index keeps up with the search entries. Each test has a fresh
 * workspace, so the first project has id 1 and the statements can name it.
 */
import { projectWordCountTotalsTable } from '@shared/db/schemas/writing-stats'
import { beforeEach, describe, expect, it } from 'vitest'
import { getDb, getSqliteConnection } from './database'
import { insertConcept, insertProject, insertSegment } from './testing/rows'
import { workspacePerTest } from './testing/workspace-per-test'

workspacePerTest()

const run = (sql: string) => getSqliteConnection().exec(sql)

describe('a kept word total', () => {
  beforeEach(() => {
    const { id } = insertProject()
    run(
      `INSERT INTO folders (id, project_id, name, folder_type) VALUES (1, ${id}, 'Part', 'segment')`,
    )
    run(`INSERT INTO entity_types (id, project_id, name) VALUES (1, ${id}, 'Place')`)
    insertSegment(id, { folder_id: 1, word_count: 10 })
    insertConcept(id, { type_id: 1, word_count: 10 })
    // Comes last, because the inserts above would turn an existing total stale. Its 20 words are
    // the 10 of the segment and the 10 of the concept.
    getDb()
      .insert(projectWordCountTotalsTable)
      .values({ project_id: id, total_words: 20, is_stale: 0 })
      .run()
  })

  // A missing row counts as not stale.
  const isStale = () => getDb().select().from(projectWordCountTotalsTable).get()?.is_stale === 1

  // The updates need no WHERE, as each table holds just the row from `beforeEach`.
  it.each([
    `INSERT INTO segments (project_id, name, word_count) VALUES (1, 'New', 5)`,
    `INSERT INTO concepts (project_id, name, word_count) VALUES (1, 'New', 5)`,
    'UPDATE segments SET word_count = 11',
    'UPDATE segments SET deleted_at = 1',
    'UPDATE segments SET exclude_from_word_count = 1',
    'UPDATE segments SET folder_id = NULL',
    'UPDATE concepts SET word_count = 11',
    'UPDATE concepts SET deleted_at = 1',
    'UPDATE concepts SET exclude_from_word_count = 1',
    'UPDATE concepts SET type_id = NULL',
    'DELETE FROM segments',
    'DELETE FROM concepts',
    'DELETE FROM folders',
    'DELETE FROM entity_types',
    'UPDATE folders SET exclude_from_word_count = 1',
    'UPDATE folders SET deleted_at = 1',
    'UPDATE entity_types SET exclude_from_word_count = 1',
    `INSERT INTO sidebar_concept_tag_display_preferences (project_id, exclude_all_concept_word_counts)
      VALUES (1, 1)`,
  ])('turns stale after %s', statement => {
    run(statement)
    expect(isStale()).toBe(true)
  })

  // `word_count = 10` assigns the value that is already there, so a trigger must compare values
  // and not merely notice the assignment. The last case writes into project 2 and must leave the
  // total of project 1 alone.
  it.each([
    `UPDATE segments SET name = 'Renamed', uuid = NULL, word_count = 10`,
    `UPDATE concepts SET name = 'Renamed', uuid = NULL, word_count = 10`,
    `INSERT INTO projects (name) VALUES ('Other'); INSERT INTO segments (project_id, name) VALUES (2, 'New')`,
  ])('stays after %s', statement => {
    run(statement)
    expect(isStale()).toBe(false)
  })
})

describe('the full-text index', () => {
  // Column 1 is the text, column 0 the name, which weighs ten times as much. `bm25` gives better
  // matches lower numbers, so ascending order puts the best first.
  const find = (words: string) =>
    getSqliteConnection()
      .prepare(
        `SELECT rowid, snippet(search_index_fts, 1, char(0xE000), char(0xE001), '...', 64) AS text
          FROM search_index_fts WHERE search_index_fts MATCH ?
          ORDER BY bm25(search_index_fts, 10, 1)`,
      )
      .all(words)

  it('follows every change of the search entries', () => {
    insertProject()
    run(`INSERT INTO search_index (project_id, entity_type, entity_id, name, content_text) VALUES
      (1, 'segment', 1, 'Storm', 'The café by the sea'), (1, 'concept', 1, 'Sea', NULL)`)
    // Entry 2 matches by its name and leads, though it has no text to quote. Entry 1 matches in
    // its text, where the two private-use characters enclose the word.
    expect(find('se*')).toEqual([
      { rowid: 2, text: null },
      { rowid: 1, text: 'The café by the \uE000sea\uE001' },
    ])
    // Found without the accent.
    expect(find('cafe*')).toHaveLength(1)

    run(`UPDATE search_index SET content_text = 'The harbour' WHERE id = 1`)
    // Entry 2 still matches by "Sea", entry 1 now by "harbour"; the old text must no longer be
    // found.
    expect(find('sea* OR harb*')).toHaveLength(2)
    expect(find('cafe*')).toEqual([])

    // Nothing deletes the entries directly: the removal of the project has to reach them, and
    // through them the index.
    run('DELETE FROM projects')
    expect(find('sea* OR harb*')).toEqual([])
    // With rank 1, FTS5 also compares the index with the table it indexes, and throws if they
    // differ.
    run(`INSERT INTO search_index_fts (search_index_fts, rank) VALUES ('integrity-check', 1)`)
  })
})
