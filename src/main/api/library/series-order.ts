import type { Database, DatabaseReader } from '@main/db/database'
import { projectsTable } from '@shared/db/schemas/project'
import { asc, eq, max, sql } from 'drizzle-orm'

/** The reading order of a series: archived books keep their numbers in it. */
export function readSeriesOrder(database: DatabaseReader, seriesId: number): number[] {
  return database
    .select({ id: projectsTable.id })
    .from(projectsTable)
    .where(eq(projectsTable.series_id, seriesId))
    .orderBy(asc(projectsTable.series_position), asc(projectsTable.id))
    .all()
    .map(({ id }) => id)
}

/** The number behind the last book of a series. */
export function getNextSeriesPosition(database: DatabaseReader, seriesId: number): number {
  const last = database
    .select({ position: max(projectsTable.series_position) })
    .from(projectsTable)
    .where(eq(projectsTable.series_id, seriesId))
    .get()
  return (last?.position ?? -1) + 1
}

/** Numbers books 0, 1, 2 … as listed. Only a number changes: the books don't count as edited. */
export function writeSeriesOrder(database: Database, orderedIds: readonly number[]): void {
  database.run(sql`
    UPDATE projects SET series_position = listed.key
    FROM json_each(${JSON.stringify(orderedIds)}) AS listed
    WHERE projects.id = listed.value AND series_position <> listed.key`)
}

/** Closes the gaps that a book leaves behind in its series. */
export function compactSeriesOrder(database: Database, seriesId: number): void {
  writeSeriesOrder(database, readSeriesOrder(database, seriesId))
}
