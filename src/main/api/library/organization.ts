import { getDb } from '@main/db/database'
import { librarySettingsTable } from '@shared/db/schemas/library'
import { seriesTable, shelvesTable } from '@shared/db/schemas/project'
import { byName } from '@shared/utils/by-name'
import { asc, eq } from 'drizzle-orm'

/** The shelves and series of the workspace. The default shelf is null until the writer names it. */
export function getLibraryOrganization() {
  const settings = getDb()
    .select({ defaultShelfName: librarySettingsTable.default_shelf_name })
    .from(librarySettingsTable)
    .where(eq(librarySettingsTable.id, 1))
    .get()
  return {
    shelves: getDb()
      .select()
      .from(shelvesTable)
      .orderBy(asc(shelvesTable.position), asc(shelvesTable.id))
      .all(),
    series: getDb().select().from(seriesTable).orderBy(asc(seriesTable.id)).all().sort(byName),
    defaultShelfName: settings?.defaultShelfName ?? null,
  }
}
