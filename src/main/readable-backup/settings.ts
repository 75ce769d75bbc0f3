import { getDb, inTransaction } from '@main/db/database'
import { readableBackupSettingsTable as table } from '@shared/db/schemas/workspace'
import { eq } from 'drizzle-orm'
import { readComputerRecord } from './computer-record'

const DEFAULT_DEBOUNCE_MS = 30_000

type Row = typeof table.$inferSelect

export type ReadableBackupSettings = ReturnType<typeof getReadableBackupSettings>

/** A project without a row has the defaults. Reading writes nothing, or sync would see a change. */
export function getReadableBackupSettings(projectId: number) {
  const chosenHere = readComputerRecord(projectId).destinationPath
  const row = getDb().select().from(table).where(eq(table.project_id, projectId)).get()
  return {
    projectId,
    enabled: row?.enabled === 1,
    destinationPath: (chosenHere ?? row?.destination_path) || null,
    formats: { markdown: (row?.markdown_enabled ?? 1) === 1, docx: row?.docx_enabled === 1 },
    debounceMs: row?.debounce_ms || DEFAULT_DEBOUNCE_MS,
  }
}

export const listEnabledProjectIds = () =>
  getDb()
    .select({ id: table.project_id })
    .from(table)
    .where(eq(table.enabled, 1))
    .all()
    .map(({ id }) => id)

export function writeSettings(projectId: number, columns: Partial<Row>): void {
  inTransaction(transaction =>
    transaction
      .insert(table)
      .values({ ...columns, project_id: projectId })
      .onConflictDoUpdate({ target: table.project_id, set: columns })
      .run(),
  )
}
