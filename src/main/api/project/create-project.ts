/*
 * Creates a book as a database row with shared defaults, then adds the cloud pictures and a
 * banner. File access comes first and all database work runs in one transaction, so a failure in
 * between leaves no half-made book. The insert is a separate function that takes the caller's
 * transaction and can serve other ways of making a book.
 */
import { assertShelfExists } from '@main/api/library/shelves'
import { inTransaction, type Transaction } from '@main/db/database'
import { randomDistinctColor } from '@shared/colors/distinct-colors'
import { projectsTable } from '@shared/db/schemas/project'
import { NEW_PROJECT_NAME } from '@shared/library/new-project-name'
import {
  type FeatureFlags,
  serializeProjectFeatureFlags,
} from '@shared/preferences/feature-modules'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { logProjectAction } from './action-log'
import { createCloudProjectBackground, readCloudScenes } from './cloud-background'
import { getNextPosition } from './library-order'
import { type ProjectRecord, type ProjectRow, toProjectRecord } from './project-record'

/** An empty book at the end of the library, with a clouded sky for its banner. */
export function createProject(shelfId?: number | null): Promise<ProjectRecord> {
  return logProjectAction('create', { shelfId }, async () => {
    // Reading the files is asynchronous and the transaction's callback is not, so this has to
    // finish before it. A missing picture thus fails before any row is written.
    const scenes = await readCloudScenes()
    return inTransaction(transaction => {
      // The pictures need the project's id and the banner needs a picture's id, hence an insert
      // first and an update at the end. The record is built from the updated row, which includes
      // the banner.
      const project = insertProject(transaction, {
        name: NEW_PROJECT_NAME,
        description: '[]',
        shelfId,
      })
      touchProjectInDatabase(project.id, transaction)
      const banner = createCloudProjectBackground(transaction, project.id, scenes)
      return toProjectRecord(
        transaction
          .update(projectsTable)
          .set(banner)
          .where(eq(projectsTable.id, project.id))
          .returning()
          .get(),
      )
    })
  })
}

type NewProject = {
  readonly name: string
  readonly description: string
  readonly shelfId?: number | null
  /** Where it differs from the modules of a new book. */
  readonly featureFlags?: Partial<FeatureFlags>
}

/** The row of a new book with everything that all new books have in common. */
export function insertProject(
  transaction: Transaction,
  { name, description, shelfId, featureFlags }: NewProject,
): ProjectRow {
  // The loose comparison treats null and undefined alike as no shelf, and both are stored as null
  // below.
  if (shelfId != null) assertShelfExists(shelfId, transaction)
  return transaction
    .insert(projectsTable)
    .values({
      name,
      description,
      feature_flags: serializeProjectFeatureFlags(featureFlags),
      icon: 'BookOpenText',
      color: randomDistinctColor(),
      library_position: getNextPosition('library', transaction),
      shelf_id: shelfId ?? null,
    })
    .returning()
    .get()
}
