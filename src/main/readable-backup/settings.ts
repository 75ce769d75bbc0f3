/*
 * Works out a project's readable-backup settings afresh on each call. Every field is settled on
 * its own: the computer record comes first, then the row kept in the workspace database, then a
 * default. The worker relies on this, comparing a new result with the one it started from.
 */
import { existsSync } from 'node:fs'
import { getDb } from '@main/db/database'
import { preparedQuery } from '@main/db/prepared-query'
import { projectsTable } from '@shared/db/schemas/project'
import { readableBackupSettingsTable as table } from '@shared/db/schemas/workspace'
import { eq, sql } from 'drizzle-orm'
import { readComputerRecord } from './computer-record'

const DEFAULT_DEBOUNCE_MS = 30_000

export type ReadableBackupSettings = ReturnType<typeof getReadableBackupSettings>

export function getReadableBackupSettings(projectId: number) {
  const here = readComputerRecord(projectId)
  const earlier = readEarlierSettings(projectId)
  // `??` moves on only from null or undefined, so `enabled: false` in the computer record beats an
  // earlier `true`. The `||` then turns an empty path into null and a delay of 0 into 30,000 ms.
  return {
    projectId,
    enabled: here.enabled ?? earlier.enabled,
    destinationPath: (here.destinationPath ?? earlier.destinationPath) || null,
    formats: here.formats ?? earlier.formats,
    debounceMs: (here.debounceMs ?? earlier.debounceMs) || DEFAULT_DEBOUNCE_MS,
  }
}

/**
 * Earlier releases kept the settings in the workspace, for all computers. They hold where that folder
 * exists, until something is chosen there.
 */
function readEarlierSettings(projectId: number) {
  const row = earlierSettings(getDb()).get({ projectId })
  const folder = row?.destination_path
  // Without a row or a path this is false before the disk is asked.
  const isFolderHere = !!folder && existsSync(folder)
  return {
    enabled: isFolderHere && row.enabled === 1,
    destinationPath: isFolderHere ? folder : null,
    formats: { markdown: (row?.markdown_enabled ?? 1) === 1, docx: row?.docx_enabled === 1 },
    debounceMs: row?.debounce_ms,
  }
}

const earlierSettings = preparedQuery(database =>
  database
    .select()
    .from(table)
    .where(eq(table.project_id, sql.placeholder('projectId'))),
)

/**
 * Filtered here and not in the query, since the answer also depends on the computer record and the
 * disk.
 */
export const listEnabledProjectIds = () =>
  getDb()
    .select({ id: projectsTable.id })
    .from(projectsTable)
    .all()
    .map(({ id }) => id)
    .filter(id => getReadableBackupSettings(id).enabled)
