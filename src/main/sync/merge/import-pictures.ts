import type { SqliteConnection } from '@main/db/open-database'
import { quoteIdentifier } from '@main/db/schema-queries'
import { findNewPictures, GALLERIES } from '../analysis/new-pictures'
import { type Row, readSharedColumns } from '../analysis/table-rows'
import { findEntityId } from './id-maps'
import type { MergeContext } from './merge-context'

/** Copies the pictures that are new on the other computer, with their places in galleries. */
export function importNewPictures({ live, remote, base }: MergeContext): void {
  const { connection, ids } = remote
  const added = [...findNewPictures(base.connection, connection)]
  const selectAdded = (table: string, column: string) =>
    connection
      .prepare<[string], Row>(
        `SELECT * FROM ${table} WHERE ${column} IN (SELECT value FROM json_each(?)) ORDER BY id`,
      )
      .all(JSON.stringify(added))

  const insertImage = prepareInsert(live, connection, 'images')
  for (const row of selectAdded('images', 'id')) {
    const project_id = findEntityId(ids, 'project', Number(row.project_id))
    if (!project_id || findEntityId(ids, 'image', Number(row.id))) continue
    ids.get('images')?.set(Number(row.id), insertImage({ ...row, project_id }))
  }

  for (const { table, column, owner } of GALLERIES) {
    const insertPlace = prepareInsert(live, connection, table)
    for (const row of selectAdded(table, 'image_id')) {
      const image_id = findEntityId(ids, 'image', Number(row.image_id))
      const ownerId = findEntityId(ids, owner, Number(row[column]))
      if (!image_id || !ownerId) continue
      insertPlace({ ...row, image_id, [column]: ownerId })
    }
  }
}

/** Returns a function that copies a row under a new id. What is there already stays as it is. */
function prepareInsert(live: SqliteConnection, source: SqliteConnection, table: string) {
  const columns = readSharedColumns([live, source], table).filter(column => column !== 'id')
  const insert = live.prepare(
    `INSERT OR IGNORE INTO ${table} (${columns.map(quoteIdentifier)})
    VALUES (${columns.map(() => '?')})`,
  )
  return (row: Row) => Number(insert.run(columns.map(column => row[column])).lastInsertRowid)
}
