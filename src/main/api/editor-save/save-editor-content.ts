import { randomBytes } from 'node:crypto'
import { setTimeout as sleep } from 'node:timers/promises'
import { getDatabasePath } from '@main/db/database-path'
import { SearchIndexRebuiltError } from '@main/db/repairs/search-index'
import { isTransientSqliteError } from '@main/db/sqlite-errors'
import { debugLogger } from '@main/utils/logger'
import { isEditorSaveConflictError } from '@shared/documents/editor-save-conflict'
import type { LinkSource } from '@shared/documents/link-source'
import {
  clearSessionEditorRecovery,
  type EditorPlace,
  shortHash,
  writeEditorRecovery,
} from './recovery-copies'

export type EditorContentSave<Saved> = {
  readonly entityType: LinkSource['type']
  readonly entityId: number
  readonly content: unknown
  readonly wordCount?: number | null
  readonly documentBase?: {
    readonly branchId: number
    readonly headId: number
    readonly editorSessionId: string
  }
  readonly write: () => Saved | Promise<Saved>
}

/** The saves of one editor on one branch that have not ended yet. */
type Chain = { saves: number; unsettled: number; newest: Promise<unknown> }

/** A workspace on a network or in a synced folder is often back within seconds. */
const RETRY_DELAYS_MS = [250, 1000, 2500]

const saveChains = new Map<string, Chain>()

/**
 * The editors whose last save used up its retries. Their next ones fail at once: the page sends saves
 * one after another, and the recovery copy would fall further behind with each wait.
 */
const failingPlaces = new Set<string>()

const keyOf = (place: EditorPlace) =>
  JSON.stringify(Object.values(place).map(value => value ?? null))

/**
 * Saves what an editor holds, with retries, and resolves to the stored record. While a save fails, its
 * text lies in a recovery copy. Once the same editor has sent newer text, an older save is not tried
 * again and has the newer one's outcome: old text never follows new.
 */
export function saveEditorContentWithRecovery<Saved>(
  request: EditorContentSave<Saved>,
): Promise<Saved> {
  const { entityType, entityId, documentBase } = request
  const { branchId, editorSessionId } = documentBase ?? {}
  const place = { databasePath: getDatabasePath(), entityType, entityId, branchId, editorSessionId }
  const key = keyOf(place)

  const chain = saveChains.get(key) ?? { saves: 0, unsettled: 0, newest: Promise.resolve() }
  saveChains.set(key, chain)
  chain.saves += 1
  chain.unsettled += 1
  const own = chain.saves
  // A chain has one document, and so one type of result.
  const findNewer = () => (chain.saves === own ? null : (chain.newest as Promise<Saved>))
  const outcome = saveWithRetries(request, place, findNewer)
  chain.newest = outcome
  return outcome.finally(() => {
    chain.unsettled -= 1
    if (chain.unsettled === 0) saveChains.delete(key)
  })
}

async function saveWithRetries<Saved>(
  request: EditorContentSave<Saved>,
  place: EditorPlace,
  findNewer: () => Promise<Saved> | null,
): Promise<Saved> {
  const entity = { entityType: place.entityType, entityId: place.entityId }
  for (let attempts = 1; ; attempts += 1) {
    try {
      const saved = await request.write()
      failingPlaces.delete(keyOf(place))
      if (!findNewer()) removeCopy(place)
      return saved
    } catch (error) {
      const newer = findNewer()
      if (newer) return newer
      keepCopy(request, place, error)
      const mayRetry = isWorthRetrying(error) && !failingPlaces.has(keyOf(place))
      const delay = mayRetry ? RETRY_DELAYS_MS[attempts - 1] : undefined
      if (delay === undefined) {
        if (mayRetry) failingPlaces.add(keyOf(place))
        debugLogger.database('error', 'Editor save failed', { ...entity, attempts, error })
        throw error
      }
      const details = { ...entity, attempt: attempts, delay, error }
      debugLogger.database('warn', 'Editor save failed; retrying', details)
      await sleep(delay)
      const newerMeanwhile = findNewer()
      if (newerMeanwhile) return newerMeanwhile
      if (!isWorkspaceAt(place.databasePath)) {
        debugLogger.database('warn', 'Editor save retry stopped; workspace changed', entity)
        throw error
      }
    }
  }
}

const isWorthRetrying = (error: unknown) =>
  isTransientSqliteError(error) || error instanceof SearchIndexRebuiltError

/**
 * A refused text stays until the writer has decided about it, one copy for each head that it built on.
 * If even that copy can't be written, the page has to know: its editor is about to show other text.
 */
function keepCopy(request: EditorContentSave<unknown>, place: EditorPlace, error: unknown): void {
  const { content, wordCount, documentBase } = request
  const isConflict = isEditorSaveConflictError(error)
  const keptCopyId = documentBase
    ? shortHash([JSON.stringify(Object.values(place)), documentBase.headId])
    : randomBytes(8).toString('hex')
  try {
    writeEditorRecovery({
      ...place,
      content,
      wordCount,
      error,
      keptCopyId: isConflict ? keptCopyId : undefined,
    })
    // the kept copy holds what earlier failures of this editor left, and more
    if (isConflict) removeCopy(place)
  } catch (cause) {
    const details = { entityType: place.entityType, entityId: place.entityId, error: cause }
    debugLogger.file('error', 'Could not write editor recovery copy', details)
    if (isConflict) throw new Error('Could not keep a recovery copy of the draft', { cause })
  }
}

function removeCopy(place: EditorPlace): void {
  try {
    clearSessionEditorRecovery(place)
  } catch (error) {
    const details = { entityType: place.entityType, entityId: place.entityId, error }
    debugLogger.file('warn', 'Could not remove editor recovery copy', details)
  }
}

function isWorkspaceAt(databasePath: string): boolean {
  try {
    return getDatabasePath() === databasePath
  } catch {
    return false
  }
}
