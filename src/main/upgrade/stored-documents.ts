import { keepProjectWordTotal } from '@main/api/stats/project-word-total'
import type { SqliteConnection } from '@main/db/open-database'
import { hashString } from '@main/utils/hash'
import { countWordsInContent } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import { isRecord } from '@shared/utils/is-record'
import { parseJson } from '@shared/utils/parse-json'
import type { MigrationContext } from './migration'

export const DOCUMENT_TABLES = { segment: 'segments', concept: 'concepts' } as const
export const DOCUMENT_TYPES = ['segment', 'concept'] as const

export type DocumentRow = Readonly<{
  id: number
  project_id: number
  name: string
  description: string | null
  word_count: number | null
  deleted_at?: number | null
}>

/** Trashed rows too. One at a time: together, a workspace's texts could fill the memory. */
export function* rowsOf<Row = DocumentRow>(
  sqlite: SqliteConnection,
  table: string,
): Generator<Row> {
  const read = sqlite.prepare<[unknown], Row>(`SELECT * FROM ${table} WHERE id = ?`)
  for (const id of sqlite.prepare(`SELECT id FROM ${table} ORDER BY id`).pluck().all())
    yield read.get(id)!
}

/** Nothing for plain text, also for such as is valid JSON: "1984" is a text, not an empty document. */
export function parseDocument(stored: string | null): object | undefined {
  const value = parseJson(stored)
  return isRecord(value) ? value : undefined
}

export function writeDocument(
  sqlite: SqliteConnection,
  table: string,
  id: number,
  document: RichContentNode,
): void {
  const text = JSON.stringify(document)
  sqlite
    .prepare(`UPDATE ${table} SET description = ?, content_hash = ?, word_count = ? WHERE id = ?`)
    .run(text, hashString(text), countWordsInContent(document), id)
}

/** Counts the totals that a migration made stale, so that merely showing them later writes nothing. */
export function keepWordTotals({ sqlite, transaction }: MigrationContext): void {
  for (const id of sqlite.prepare<[], number>('SELECT id FROM projects').pluck().all())
    keepProjectWordTotal(transaction, id)
}
