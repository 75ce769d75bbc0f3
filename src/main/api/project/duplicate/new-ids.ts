import { readLastId, writeLastId } from '@main/db/last-ids'
import type { SqliteConnection } from '@main/db/open-database'
import type { RemapId } from '@main/db/row-references/rewrite-json'
import type { CopiedTable } from './copied-tables'
import type { SelectedRows } from './select-rows'

/**
 * Settles every id before the first row is written, so that rows can refer to each other in any order.
 * What is not copied keeps its id: it is shared. Ids that a table ever used stay unused, those of deleted rows included; rows that others write meanwhile
 * get later ones.
 */
export function reserveIds(
  connection: SqliteConnection,
  tables: readonly CopiedTable[],
  selected: SelectedRows,
): RemapId {
  const idMaps = new Map<string, ReadonlyMap<number, number>>()
  for (const { name, hasId } of tables) {
    const rowIds = selected.get(name)
    if (!hasId || !rowIds) continue
    const last = readLastId(connection, name)
    idMaps.set(name, new Map([...rowIds].map((id, index) => [id, last + 1 + index])))
    writeLastId(connection, name, last + rowIds.size)
  }
  return (table, id) => (table && idMaps.get(table)?.get(Number(id))) || id
}
