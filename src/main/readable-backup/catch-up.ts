import { setImmediate as nextTurn } from 'node:timers/promises'
import { debugLogger } from '@main/utils/logger'
import { recordNewerCopies, recordSuccess } from './computer-record'
import { listItemsInTrash, listLiveItems, readDocumentUuid } from './documents'
import { compareCopy } from './export-item'
import { type Manifest, saveManifest } from './manifest'
import { openProjectFolder, type ProjectFolder } from './project-folder'
import { addQueueItem, type QueueItem } from './queue'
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
  const { projectId } = folder.settings
  const { entities } = folder.manifest
  const isCopied = (item: QueueItem) => entities[readDocumentUuid(item) ?? ''] !== undefined
  const stale = listItemsInTrash(projectId).filter(isCopied)
  const newer: string[] = []
  let isMarked = false
  for (const item of live) {
    const state = await compareCopy(folder, item)
    if (state === 'stale') stale.push(item)
    // Who only looks something up in an older workspace wants no second set of copies.
    else if (state !== 'current') newer.push(state.newer)
    if (state !== 'stale' && item.entityType === 'note')
      isMarked = markNoteCopy(entities, item, state !== 'current') || isMarked
    await nextTurn()
  }
  if (isMarked) await saveManifest(folder.root, folder.manifest)
  recordNewerCopies(folder, newer)
  return stale
}

/** Returns whether that is news. */
function markNoteCopy(entities: Manifest['entities'], note: QueueItem, isNewer: boolean): boolean {
  const uuid = readDocumentUuid(note) ?? ''
  const copy = entities[uuid]
  if (!copy || (copy.isNewer ?? false) === isNewer) return false
  entities[uuid] = { ...copy, isNewer }
  return true
}
