/*
 * Collects a project's rowids, table by table. Starting from the project's own id, each pass turns
 * the ids found so far into SQL conditions, queries one table after another, and stores each
 * result where the next table's conditions can see it. The order of the tables therefore affects
 * the number of passes, not the result.
 */
import { setImmediate as giveWay } from 'node:timers/promises'
import { entityTables } from '@main/db/entity-references'
import type { SqliteConnection } from '@main/db/open-database'
import { polymorphicPairs } from '@main/db/row-references/references'
import { quoteIdentifier } from '@main/db/schema-queries'
import { type CopiedTable, owningColumns } from './copied-tables'

/** Row ids by table. */
export type SelectedRows = ReadonlyMap<string, ReadonlySet<number>>

/**
 * Finds every row that belongs to a project, those in the trash included. Rows hang on rows, so the
 * tables are gone through until nothing new turns up.
 */
export async function selectProjectRows(
  connection: SqliteConnection,
  tables: readonly CopiedTable[],
  projectId: number,
): Promise<SelectedRows> {
  const selected = new Map<string, ReadonlySet<number>>([['projects', new Set([projectId])]])
  for (let hasGrown = true; hasGrown; ) {
    hasGrown = false
    for (const table of tables) {
      if (table.name === 'projects') continue
      // The queries are synchronous, so without this pause a long search would hold up the event
      // loop.
      await giveWay()
      const rowIds = findRows(connection, table, selected, projectId)
      // Comparing sizes is enough because the conditions are built from growing sets: as long as
      // the rows stay as they are, a later search finds the earlier rows again and perhaps more.
      if (rowIds.size === (selected.get(table.name)?.size ?? 0)) continue
      selected.set(table.name, rowIds)
      hasGrown = true
    }
  }
  return selected
}

type Condition = { readonly sql: string; readonly value: string | number }

function findRows(
  connection: SqliteConnection,
  table: CopiedTable,
  selected: SelectedRows,
  projectId: number,
): ReadonlySet<number> {
  const conditions = conditionsFor(table, selected, projectId)
  // Nothing that this table hangs on has been found yet, and an empty WHERE would not be valid
  // SQL.
  if (conditions.length === 0) return new Set()
  const where = conditions.map(condition => condition.sql).join(' OR ')
  const rowIds = connection
    .prepare<unknown[], number>(
      `SELECT rowid FROM ${quoteIdentifier(table.name)} WHERE ${where} ORDER BY rowid`,
    )
    .pluck()
    .all(...conditions.map(condition => condition.value))
  return new Set(rowIds)
}

function conditionsFor(
  { name, columns, foreignKeys }: CopiedTable,
  selected: SelectedRows,
  projectId: number,
): Condition[] {
  /** A list of any length is one parameter. */
  const isAmong = (column: string, table: string): Condition[] => {
    const rowIds = selected.get(table)
    if (!rowIds?.size) return []
    const list = 'IN (SELECT value FROM json_each(?))'
    return [{ sql: `${quoteIdentifier(column)} ${list}`, value: JSON.stringify([...rowIds]) }]
  }
  if (columns.includes('project_id')) {
    const ofProject = { sql: 'project_id = ?', value: projectId }
    return name === 'concept_dates'
      ? [ofProject, ...isAmong('concept_id', 'concepts')]
      : [ofProject]
  }
  // Where an owning column is named, the other foreign keys don't count, so a row that merely
  // points at the project's rows isn't taken along.
  const owner = owningColumns[name]
  const pair = owner ? undefined : polymorphicPairs.find(([type]) => columns.includes(type))
  if (!pair) {
    return foreignKeys
      .filter(({ column }) => !owner || column === owner)
      .flatMap(({ column, table }) => isAmong(column, table))
  }
  const [type, id] = pair
  // Ids of different tables can be equal, so the type word has to match as well as the id.
  return [...entityTables].flatMap(([word, table]) =>
    isAmong(id, table).map(({ sql, value }) => ({
      sql: `(${quoteIdentifier(type)} = '${word}' AND ${sql})`,
      value,
    })),
  )
}
