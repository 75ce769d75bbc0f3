import { setImmediate as nextTurn } from 'node:timers/promises'
import { debugLogger } from '@main/utils/logger'
import { isCopiedKind, listLiveItems, readProjectId } from './documents'
import { isCopyStale } from './export-item'
import { openProjectFolder, type ProjectFolder } from './project-folder'
import { addQueueItem, entityKey, type QueueItem } from './queue'
import { recordOutcome } from './record-outcome'
import { getReadableBackupSettings, listEnabledProjectIds } from './settings'
import { runWorker } from './worker'

/**
 * Copies what differs from the manifests. For the start, and after the database was replaced: the
 * queue lives in memory only. Never rejects.
 */
export async function catchUpReadableBackups(): Promise<void> {
  try {
    for (const projectId of listEnabledProjectIds()) {
      if (!getReadableBackupSettings(projectId).destinationPath) continue
      const stale = await findStaleItems(projectId)
      stale.forEach(addQueueItem)
      // Ends an error that was left when the program closed.
      if (stale.length === 0) recordOutcome(projectId, [])
    }
    await runWorker()
  } catch (error) {
    debugLogger.backup('error', 'Could not compare the readable backups with the workspace', error)
  }
}

async function findStaleItems(projectId: number): Promise<QueueItem[]> {
  const live = listLiveItems(projectId, 'dirty')
  // With the folder away, everything is owed; the worker reports it and tries again.
  const folder = await openProjectFolder(projectId).catch(() => null)
  if (!folder) return live
  const stale = findRemovedItems(folder, new Set(live.map(entityKey)))
  for (const item of live) {
    if (await isCopyStale(folder, item)) stale.push(item)
    await nextTurn()
  }
  return stale
}

/** Projects of one name share a manifest, so an entry may be another project's. */
function findRemovedItems(
  { manifest, settings: { projectId } }: ProjectFolder,
  liveKeys: ReadonlySet<string>,
): QueueItem[] {
  return Object.values(manifest.entities).flatMap(entry => {
    if (!entry || !isCopiedKind(entry.entityType) || liveKeys.has(entityKey(entry))) return []
    const { entityType, entityId } = entry
    const isOurs = (readProjectId(entityType, entityId) ?? projectId) === projectId
    return isOurs ? [{ projectId, entityType, entityId, priority: 'dirty' } as const] : []
  })
}
