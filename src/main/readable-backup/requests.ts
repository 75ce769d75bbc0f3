/*
 * Reports, changes and starts the readable copies of one project. Both a settings change and a
 * manual run put items in the queue and leave the copying to the worker: the first schedules it,
 * the second awaits it. A manual run also enters its size in a map in memory, from which the
 * status works out progress.
 */
import { changeComputerRecord, readComputerRecord, recordFailure } from './computer-record'
import { listLiveItems } from './documents'
import { takeOverCopies, validateWritableDirectory } from './project-folder'
import { addQueueItem, countOwed, countPending, dropProjectItems } from './queue'
import { getReadableBackupSettings, type ReadableBackupSettings } from './settings'
import { isWorkerRunning, runWorker, scheduleWorker } from './worker'

const NO_FORMAT = 'Enable at least one readable backup format.'

export type ReadableBackupChanges = {
  readonly enabled?: boolean | null
  /** An empty text leaves the project without a folder. */
  readonly destinationPath?: string | null
  readonly markdownEnabled?: boolean | null
  readonly docxEnabled?: boolean | null
  readonly debounceMs?: number | null
}

/** By project id: how many documents a copy of the whole project began with, while it runs. */
const wholeCopies = new Map<number, number>()

export function getReadableBackupStatus(projectId: number) {
  const pendingCount = countPending(projectId)
  // With 40 documents at the start and 15 pending, 25 count as completed. Edits queued during the
  // run can lift pending above the total, hence the floor at 0.
  const total = wholeCopies.get(projectId) ?? 0
  const { lastRunAt, lastSuccessAt, lastError, leftCopies = [] } = readComputerRecord(projectId)
  const restingStatus = lastError === null ? ('idle' as const) : ('paused' as const)
  return {
    ...getReadableBackupSettings(projectId),
    lastRunAt,
    lastSuccessAt,
    lastError,
    leftCopies,
    initialSyncStatus: wholeCopies.has(projectId) ? ('running' as const) : restingStatus,
    initialSyncTotal: total,
    initialSyncCompleted: Math.max(0, total - pendingCount),
    pendingCount,
    isRunning: isWorkerRunning(),
  }
}

export async function updateReadableBackupSettings(
  projectId: number,
  changes: ReadableBackupChanges,
) {
  // Checked before anything is stored, so a rejected folder leaves settings and queue as they
  // were.
  if (changes.destinationPath)
    await validateWritableDirectory(changes.destinationPath, { isNewChoice: true })
  // Read after the await: no other change can slip in between this read and the write below.
  const current = getReadableBackupSettings(projectId)
  // Null or undefined keeps the current value, while false, 0 and an empty text replace it.
  const enabled = changes.enabled ?? current.enabled
  const formats = {
    markdown: changes.markdownEnabled ?? current.formats.markdown,
    docx: changes.docxEnabled ?? current.formats.docx,
  }
  if (enabled && !formats.markdown && !formats.docx) throw new Error(NO_FORMAT)
  changeComputerRecord(projectId, {
    enabled,
    formats,
    destinationPath: changes.destinationPath ?? current.destinationPath,
    debounceMs: changes.debounceMs ?? current.debounceMs,
    lastError: null,
  })
  const saved = getReadableBackupSettings(projectId)
  if (!saved.enabled || !saved.destinationPath) dropProjectItems(projectId)
  // The change may be the remedy; if not, the error is back at once.
  const delay = countOwed(projectId) > 0 ? 0 : saved.debounceMs
  if (needsWholeCopy(current, saved)) {
    listLiveItems(projectId, 'dirty').forEach(addQueueItem)
    // A failed takeover is recorded, not thrown: the settings are already saved and the queued
    // documents must still be scheduled.
    if (changes.enabled || changes.destinationPath)
      await takeOverCopies(projectId).catch(error => recordFailure(projectId, error))
  }
  if (countPending(projectId) > 0) scheduleWorker(delay)
  return saved
}

/**
 * Adding docx to markdown gives true; dropping a format or changing only the delay gives false.
 */
function needsWholeCopy(before: ReadableBackupSettings, after: ReadableBackupSettings): boolean {
  if (!after.enabled || !after.destinationPath) return false
  return (
    !before.enabled ||
    before.destinationPath !== after.destinationPath ||
    (after.formats.markdown && !before.formats.markdown) ||
    (after.formats.docx && !before.formats.docx)
  )
}

/** Copies the whole project, also when its copies are switched off. Fails when a document did. */
export async function runReadableBackupNow(projectId: number) {
  const { destinationPath, formats } = getReadableBackupSettings(projectId)
  if (!destinationPath) throw new Error('Choose a backup folder before running readable backups.')
  if (!formats.markdown && !formats.docx) throw new Error(NO_FORMAT)
  await validateWritableDirectory(destinationPath)
  const items = listLiveItems(projectId, 'manual')
  items.forEach(addQueueItem)
  // Set before the worker starts, so that a status read meanwhile shows the run; removed even if
  // the worker throws.
  wholeCopies.set(projectId, items.length)
  await runWorker().finally(() => wholeCopies.delete(projectId))
  // Read once the map entry is gone, so the returned status is never this run's own "running".
  const status = getReadableBackupStatus(projectId)
  if (countOwed(projectId) > 0)
    throw new Error(status.lastError ?? 'Some texts could not be copied.')
  return status
}
