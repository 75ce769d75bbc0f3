import { getDb } from '@main/db/database'
import { readableMessageOf } from '@main/storage/file-errors'
import { getSetupStore } from '@main/storage/setup-record'
import type { ReadableCopyRecord } from '@main/storage/setup-store'
import { debugLogger } from '@main/utils/logger'
import { projectsTable } from '@shared/db/schemas/project'
import { eq } from 'drizzle-orm'
import { countOwed } from './queue'

/*
 * Where the copies lie on this computer, and how they went. In the workspace that would travel by sync:
 * idle computers would publish it for ever, show each other's errors, and take each other's folder away.
 */

const NOTHING_RUN: ReadableCopyRecord = { lastRunAt: null, lastSuccessAt: null, lastError: null }

export function readComputerRecord(projectId: number): ReadableCopyRecord {
  const uuid = findProjectUuid(projectId)
  return (uuid && readRecords()[uuid]) || NOTHING_RUN
}

export function changeComputerRecord(projectId: number, change: Partial<ReadableCopyRecord>): void {
  const uuid = findProjectUuid(projectId)
  if (!uuid) return
  const record = { ...readComputerRecord(projectId), ...change }
  getSetupStore().set('readableCopies', { ...readRecords(), [uuid]: record })
}

type CopiesIn = { readonly projectId: number; readonly destinationPath: string | null }

/** An error stays on show until its document has been copied too. */
export function recordSuccess({ projectId, destinationPath }: CopiesIn): void {
  const now = new Date().toISOString()
  const recovered = countOwed(projectId) === 0 && { lastError: null }
  record(projectId, { destinationPath, lastRunAt: now, lastSuccessAt: now, ...recovered })
}

export const recordFailure = (projectId: number, error: unknown) =>
  record(projectId, { lastError: readableMessageOf(error) })

function record(projectId: number, outcome: Partial<ReadableCopyRecord>): void {
  try {
    changeComputerRecord(projectId, outcome)
  } catch (error) {
    debugLogger.backup('error', 'Could not record how readable copies went', { projectId, error })
  }
}

const readRecords = () => getSetupStore().get('readableCopies') ?? {}

/** An install may number the projects anew. */
const findProjectUuid = (projectId: number) =>
  getDb()
    .select({ uuid: projectsTable.uuid })
    .from(projectsTable)
    .where(eq(projectsTable.id, projectId))
    .get()?.uuid
