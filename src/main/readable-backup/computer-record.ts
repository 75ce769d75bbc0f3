import { join, relative } from 'node:path'
import { getDb } from '@main/db/database'
import { readableMessageOf } from '@main/storage/file-errors'
import { isInside } from '@main/storage/image-path'
import { getSetupStore } from '@main/storage/setup-record'
import type { ReadableCopyRecord } from '@main/storage/setup-store'
import { debugLogger } from '@main/utils/logger'
import { projectsTable } from '@shared/db/schemas/project'
import { eq } from 'drizzle-orm'
import { isRecordedFile } from './file-names'
import type { Manifest } from './manifest'
import { countOwed } from './queue'

/*
 * Whether this computer keeps copies, where they lie, and how they went. In the workspace that would travel
 * by sync: idle computers would publish it for ever, show each other's errors, and take each other's folder
 * away.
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

type Settings = {
  readonly projectId: number
  readonly enabled: boolean
  readonly destinationPath: string | null
}

/**
 * An error stays on show until its document has been copied too. The settings of an earlier release hold here from
 * then on, but what the writer has chosen meanwhile stays.
 */
export function recordSuccess({ projectId, enabled, destinationPath }: Settings): void {
  const now = new Date().toISOString()
  const recovered = countOwed(projectId) === 0 && { lastError: null }
  const chosen = { enabled, destinationPath, ...readComputerRecord(projectId) }
  record(projectId, { ...chosen, lastRunAt: now, lastSuccessAt: now, ...recovered })
}

type Copies = { readonly settings: Settings; readonly destination: string }

/** The file stays as it is, and the document's copy goes beside it. */
export function recordLeftCopy(
  { settings: { projectId }, destination }: Copies,
  path: string,
): void {
  const leftCopies = new Set(readComputerRecord(projectId).leftCopies)
  record(projectId, { leftCopies: [...leftCopies.add(relative(destination, path))] })
}

/** Replaces what was found for the database that was open before. */
export function recordNewerCopies(
  { settings: { projectId }, destination, manifest }: Copies & { readonly manifest: Manifest },
  paths: readonly string[],
): void {
  const { leftCopies = [] } = readComputerRecord(projectId)
  const recorded = Object.values(manifest.entities).flatMap(copy =>
    Object.values(copy?.files ?? {}),
  )
  const isRecorded = (path: string) =>
    recorded.some(file => isRecordedFile(destination, join(destination, path), file))
  const newer = paths.map(path => relative(destination, path))
  const left = [...leftCopies.filter(path => !isRecorded(path)), ...newer]
  if (left.join() !== leftCopies.join()) record(projectId, { leftCopies: left })
}

/** The writer has heard of them. */
export const forgetLeftCopies = (projectId: number) =>
  changeComputerRecord(projectId, { leftCopies: [] })

/** Copies that lie in the workspace's folder go along when that is moved. */
export function moveReadableCopies(from: string, to: string): void {
  const records = Object.entries(readRecords()).map(([uuid, copies]) => {
    const path = copies.destinationPath
    const isMoved = path && isInside(path, from)
    return [uuid, isMoved ? { ...copies, destinationPath: join(to, relative(from, path)) } : copies]
  })
  getSetupStore().set('readableCopies', Object.fromEntries(records))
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
