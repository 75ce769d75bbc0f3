import { getDb } from '@main/db/database'
import { readableMessageOf } from '@main/storage/file-errors'
import { getSetupStore } from '@main/storage/setup-record'
import type { ReadableCopyOutcome } from '@main/storage/setup-store'
import { debugLogger } from '@main/utils/logger'
import { projectsTable } from '@shared/db/schemas/project'
import { eq } from 'drizzle-orm'
import { countOwed } from './queue'

/*
 * How the copies went is stored in the settings of this computer. In the workspace it would travel by
 * sync: idle computers would publish it for ever, and show each other's errors.
 */

const NOTHING_RUN: ReadableCopyOutcome = { lastRunAt: null, lastSuccessAt: null, lastError: null }

export function readOutcome(projectId: number): ReadableCopyOutcome {
  const uuid = findProjectUuid(projectId)
  return (uuid && readOutcomes()[uuid]) || NOTHING_RUN
}

/** Stores how a batch ended. An error stays on show until its document has been copied too. */
export function recordOutcome(projectId: number, failures: readonly unknown[]): void {
  if (failures.length > 0) {
    change(projectId, { lastError: readableMessageOf(failures.at(-1)) })
    return
  }
  const now = new Date().toISOString()
  const recovered = countOwed(projectId) === 0 && { lastError: null }
  change(projectId, { lastRunAt: now, lastSuccessAt: now, ...recovered })
}

export const forgetError = (projectId: number) => change(projectId, { lastError: null })

function change(projectId: number, fields: Partial<ReadableCopyOutcome>): void {
  try {
    const uuid = findProjectUuid(projectId)
    if (!uuid) return
    const outcome = { ...readOutcome(projectId), ...fields }
    getSetupStore().set('readableCopyOutcomes', { ...readOutcomes(), [uuid]: outcome })
  } catch (error) {
    debugLogger.backup('error', 'Could not record readable backup error', { projectId, error })
  }
}

const readOutcomes = () => getSetupStore().get('readableCopyOutcomes') ?? {}

/** An install may number the projects anew. */
const findProjectUuid = (projectId: number) =>
  getDb()
    .select({ uuid: projectsTable.uuid })
    .from(projectsTable)
    .where(eq(projectsTable.id, projectId))
    .get()?.uuid
