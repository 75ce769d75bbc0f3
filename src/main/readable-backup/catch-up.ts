import { setImmediate as nextTurn } from 'node:timers/promises'
import { debugLogger } from '@main/utils/logger'
import { isLinkSourceType } from '@shared/documents/link-source'
import { recordSuccess } from './computer-record'
import { listLiveItems, readProjectId } from './documents'
import { isCopyStale } from './export-item'
import { openProjectFolder, type ProjectFolder } from './project-folder'
import { addQueueItem, entityKey, type QueueItem } from './queue'
import { getReadableBackupSettings, listEnabledProjectIds } from './settings'
import { runWorker } from './worker'

/**
 * Copies what differs from the manifests. For the start, and after the database was replaced: the
 * queue lives in memory only. Never rejects.
 */
export async function catchUpReadableBackups(): Promise<void> {
  try {
    for (const projectId of listEnabledProjectIds()) {
      if (getReadableBackupSettings(projectId).destinationPath) await queueStaleItems(projectId)
    }
    await runWorker()
  } catch (error) {
    debugLogger.backup('error', 'Could not compare the readable backups with the workspace', error)
  }
}

async function queueStaleItems(projectId: number): Promise<void> {
  const live = listLiveItems(projectId, 'dirty')
  const folder = await openProjectFolder(projectId).catch(() => null)
  // With the folder away, everything is owed; the worker reports it and tries again.
  const stale = folder ? await findStaleItems(folder, live) : live
  stale.forEach(addQueueItem)
  // Ends an error that was left when the program closed.
  if (folder && stale.length === 0) recordSuccess(folder.settings)
}

async function findStaleItems(folder: ProjectFolder, live: readonly QueueItem[]) {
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
    if (!entry || !isLinkSourceType(entry.entityType) || liveKeys.has(entityKey(entry))) return []
    const { entityType, entityId } = entry
    const isOurs = (readProjectId(entityType, entityId) ?? projectId) === projectId
    return isOurs ? [{ projectId, entityType, entityId, priority: 'dirty' } as const] : []
  })
}
