import { randomBytes } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { writeFileAtomicSync } from '@main/storage/atomic-write'
import { hashString } from '@main/utils/hash'
import { LINK_SOURCE_TYPES, type LinkSource } from '@shared/documents/link-source'
import { messageOf } from '@shared/utils/message-of'
import { z } from 'zod'
import { forgetUuids, recallUuid } from './document-uuid'

/** A document in one workspace, as one editor shows it. Notes have no branches. */
export type EditorPlace = {
  readonly databasePath: string
  readonly entityType: LinkSource['type']
  readonly entityId: number
  readonly branchId?: number
  readonly editorSessionId?: string
}

export type UnsavedText = EditorPlace & {
  readonly content: unknown
  readonly wordCount?: number | null
  readonly error: unknown
  /** Names a copy that stays until the writer decides about it. */
  readonly keptCopyId?: string
}

export type EditorRecoveryRecord = Omit<StoredCopy, 'version' | 'sessionId' | 'launchId'> & {
  readonly id: string
  /** The uuid of the document; its row id in a copy that could not learn it. */
  readonly documentKey: string
  /** The program that wrote it is still running, with the text in its editor. */
  readonly currentSession: boolean
}

/** Type and key of the document, then what tells its copies apart. */
const RECORD_ID_PATTERN = /^(segment|concept|note)-([\w-]+)-([a-f0-9]{16})$/

type StoredCopy = z.output<typeof storedCopySchema>
const storedCopySchema = z.object({
  version: z.literal(1),
  sessionId: z.string().catch(''),
  launchId: z.string().optional(),
  databasePath: z.string().catch(''),
  branchId: z.int().positive().optional(),
  branchUuid: z.string().optional(),
  entityType: z.enum(LINK_SOURCE_TYPES),
  entityId: z.int(),
  content: z.looseObject({ type: z.literal('doc'), content: z.array(z.unknown()).optional() }),
  wordCount: z.number().nullable().catch(null),
  savedAt: z.string().refine(text => !Number.isNaN(Date.parse(text))),
  error: z.string().catch(''),
})

const newLaunchId = () => randomBytes(8).toString('hex')
let launchId = newLaunchId()

/**
 * Called when the page has loaded anew. No editor holds the text of the copies so far any more, so
 * they count as those of an earlier launch: they are offered until the writer decides.
 */
export function beginEditorRecoverySession(): void {
  launchId = newLaunchId()
  forgetUuids()
}

let recoveryRoot: string | null = null

/** Copies lie outside the workspace, whose folder may be what a save failed on. */
export function initializeEditorRecoveryRuntime(userFolder: string): void {
  recoveryRoot = join(userFolder, 'editor-recovery')
}

export function isEditorRecoveryId(value: unknown): value is string {
  return typeof value === 'string' && RECORD_ID_PATTERN.test(value)
}

/** When this returns the copy stands on disk, so it does before the page hears of the failure. */
export function writeEditorRecovery(text: UnsavedText): void {
  const { databasePath, entityType, entityId, branchId, content, error, keptCopyId } = text
  const sessionId = keptCopyId ?? sessionCopyId(text)
  const copy = {
    version: 1,
    sessionId,
    ...(!keptCopyId && { launchId }),
    branchId,
    branchUuid: branchId && recallUuid('branch', branchId),
    databasePath,
    entityType,
    entityId,
    content,
    wordCount: text.wordCount ?? null,
    savedAt: new Date().toISOString(),
    error: messageOf(error),
  }
  writeFileAtomicSync(copyFile(text, sessionId), JSON.stringify(copy))
}

/** Removes what an earlier failure of the same editor left behind in this launch. */
export function clearSessionEditorRecovery(place: EditorPlace): void {
  rmSync(copyFile(place, sessionCopyId(place)), { force: true })
}

export const listEditorRecoveries = (databasePath: string, namePrefix = '') =>
  listRecoveriesIn(recoveryFolderOf(databasePath), namePrefix)

/** Newest first. A file that can't be read is passed over, and left for whoever can. */
export function listRecoveriesIn(folder: string, namePrefix = ''): EditorRecoveryRecord[] {
  if (!existsSync(folder)) return []
  return readdirSync(folder)
    .filter(name => name.endsWith('.json') && name.startsWith(namePrefix))
    .map(name => name.slice(0, -'.json'.length))
    .filter(isEditorRecoveryId)
    .map(id => readCopy(folder, id))
    .filter(copy => copy !== null)
    .sort((a, b) => (a.savedAt < b.savedAt ? 1 : -1))
}

export function discardEditorRecovery(databasePath: string, id: string): void {
  if (!isEditorRecoveryId(id)) throw new Error('Invalid recovery id')
  rmSync(join(recoveryFolderOf(databasePath), `${id}.json`), { force: true })
}

/** Copies are filed under the path of their database and follow it. None is ever written over. */
export function moveEditorRecoveries(fromDatabasePath: string, toDatabasePath: string): void {
  const from = recoveryFolderOf(fromDatabasePath)
  const to = recoveryFolderOf(toDatabasePath)
  if (from === to || !existsSync(from)) return
  mkdirSync(to, { recursive: true })
  const names = readdirSync(from)
  const movable = names.filter(name => !existsSync(join(to, name)))
  for (const name of movable) renameSync(join(from, name), join(to, name))
  if (movable.length === names.length) rmSync(from, { recursive: true })
}

function readCopy(folder: string, id: string): EditorRecoveryRecord | null {
  try {
    const stored = storedCopySchema.parse(
      JSON.parse(readFileSync(join(folder, `${id}.json`), 'utf8')),
    )
    const { version, sessionId, launchId: writtenIn = sessionId, ...copy } = stored
    const documentKey = RECORD_ID_PATTERN.exec(id)![2]!
    return { id, documentKey, ...copy, currentSession: writtenIn === launchId }
  } catch {
    return null
  }
}

export const recoveryFolderOf = (databasePath: string) =>
  join(getRecoveryRoot(), hashString(databasePath).slice(0, 24))

export function getRecoveryRoot(): string {
  if (!recoveryRoot) throw new Error('Editor recovery runtime has not been initialized')
  return recoveryRoot
}

function copyFile({ databasePath, entityType, entityId }: EditorPlace, sessionId: string): string {
  const id = `${entityType}-${recallUuid(entityType, entityId) ?? entityId}-${sessionId}`
  if (!isEditorRecoveryId(id)) throw new Error('Invalid recovery id')
  return join(recoveryFolderOf(databasePath), `${id}.json`)
}

/** Each editor on each branch has one copy a launch, which its next failure writes over. */
function sessionCopyId({ branchId, editorSessionId }: EditorPlace): string {
  if (branchId === undefined) return launchId
  return shortHash([launchId, branchId, editorSessionId ?? null])
}

export function shortHash(parts: readonly unknown[]): string {
  return hashString(JSON.stringify(parts)).slice(0, 16)
}
