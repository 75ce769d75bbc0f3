import { setTimeout as sleep } from 'node:timers/promises'
import { isDeepStrictEqual } from 'node:util'
import { debugLogger } from '@main/utils/logger'
import { recordFailure, recordSuccess } from './computer-record'
import { exportQueueItem } from './export-item'
import { saveManifest } from './manifest'
import { openProjectFolder, type ProjectFolder } from './project-folder'
import {
  dropProjectItems,
  hasPendingItems,
  markOwed,
  markProjectOwed,
  peekQueue,
  type QueueItem,
  requeueOwed,
  takeQueueItem,
} from './queue'
import { getReadableBackupSettings } from './settings'

/** A steady stream of edits postpones the copies no longer than this. */
const READABLE_BACKUP_MAX_WAIT_MS = 120_000
const RETRY_DELAY_MS = 60_000
/** Lets other requests through between two documents. */
const ITEM_PAUSE_MS = 25
/** The manifest lists every document, so it is saved once for this many. */
const BATCH_SIZE = 50
const QUIT_DRAIN_MS = 5000

let timer: NodeJS.Timeout | undefined
let deadline: number | undefined
let running: Promise<void> | undefined
let drainDeadline: number | undefined

export const isWorkerRunning = () => running !== undefined

export function scheduleWorker(delayMs: number): void {
  deadline ??= Date.now() + Math.max(delayMs, READABLE_BACKUP_MAX_WAIT_MS)
  clearTimeout(timer)
  timer = setTimeout(runWorker, Math.max(0, Math.min(delayMs, deadline - Date.now()))).unref()
}

/** Resolves when the queue is empty. A running worker also takes what was added meanwhile. */
export function runWorker(): Promise<void> {
  clearTimeout(timer)
  timer = deadline = undefined
  requeueOwed()
  running ??= drainQueue().finally(() => {
    running = undefined
    if (hasPendingItems() && !timer) scheduleWorker(RETRY_DELAY_MS)
  })
  return running
}

/** Writes what is waiting before the program ends. The next start catches up with the rest. */
export async function drainReadableBackups(): Promise<void> {
  if (!running && !hasPendingItems()) return
  drainDeadline = Date.now() + QUIT_DRAIN_MS
  await Promise.race([runWorker(), sleep(QUIT_DRAIN_MS + 1000, null, { ref: false })])
  drainDeadline = undefined
}

function nextItem(): QueueItem | undefined {
  return drainDeadline !== undefined && Date.now() > drainDeadline ? undefined : peekQueue()
}

async function drainQueue(): Promise<void> {
  for (let item = nextItem(); item; item = nextItem()) await copyBatch(item.projectId)
}

async function copyBatch(projectId: number): Promise<void> {
  const taken: QueueItem[] = []
  try {
    const folder = await openProjectFolder(projectId)
    if (!folder) return dropProjectItems(projectId)
    const failures = await copyItems(folder, taken)
    await saveManifest(folder.root, folder.manifest)
    if (failures.length > 0) recordFailure(projectId, failures.at(-1))
    else recordSuccess(folder.settings)
  } catch (error) {
    debugLogger.backup('error', 'Readable backup export failed', { projectId, error })
    taken.forEach(markOwed)
    markProjectOwed(projectId)
    recordFailure(projectId, error)
  }
}

/** Notes each item in `taken`, and returns the errors of those that failed. */
async function copyItems(folder: ProjectFolder, taken: QueueItem[]): Promise<unknown[]> {
  const failures: unknown[] = []
  while (taken.length < BATCH_SIZE) {
    const item = nextItem()
    const { settings } = folder
    if (item?.projectId !== settings.projectId) break
    // the writer may have chosen another folder meanwhile
    if (!isDeepStrictEqual(getReadableBackupSettings(item.projectId), settings)) break
    takeQueueItem(item)
    taken.push(item)
    await exportQueueItem(folder, item).catch(error => {
      debugLogger.backup('error', 'Readable backup export failed', { item, error })
      markOwed(item)
      failures.push(error)
    })
    if (drainDeadline === undefined) await sleep(ITEM_PAUSE_MS)
  }
  return failures
}
