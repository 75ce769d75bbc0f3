import { writeSync } from 'node:fs'
import { resolve } from 'node:path'
import { inTransaction } from '@main/db/database'
import { initializeDatabaseRuntime } from '@main/db/database-runtime'
import { initializeSetupStoreRuntime } from '@main/storage/setup-record'
import { openSetupStore } from '@main/storage/setup-store'
import { projectsTable } from '@shared/db/schemas/project'
import { segmentsTable } from '@shared/db/schemas/segment'
import { seededRandom } from './soak'

/**
 * Writes numbered segments until somebody kills it, and prints each number once SQLite has said that
 * the row is safe. The project counts along in the same transaction.
 */
const [settingsFolder = '', seed = '0'] = process.argv.slice(2)
const random = seededRandom(Number(seed))

initializeSetupStoreRuntime(openSetupStore(settingsFolder))
initializeDatabaseRuntime({ migrationsFolder: resolve('migrations'), migrationDebugInfo: {} })

for (;;) {
  const number = inTransaction(transaction => {
    const project = transaction.select().from(projectsTable).get()
    if (!project) throw new Error('The project is gone')
    const number = project.library_position + 1
    transaction.update(projectsTable).set({ library_position: number }).run()
    transaction
      .insert(segmentsTable)
      .values({
        project_id: project.id,
        name: String(number),
        description: 'word '.repeat(random.integer(20_000)),
      })
      .run()
    return number
  })
  writeSync(1, `${number}\n`)
}
