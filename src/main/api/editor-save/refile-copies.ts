import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { getDb } from '@main/db/database'
import { getDatabasePath } from '@main/db/database-path'
import { writeFileAtomicSync } from '@main/storage/atomic-write'
import { debugLogger } from '@main/utils/logger'
import { documentBranchesTable } from '@shared/db/schemas/document-history'
import { eq } from 'drizzle-orm'
import { findRowId, readUuid } from './document-uuid'
import {
  type EditorRecoveryRecord,
  getRecoveryRoot,
  listEditorRecoveries,
  listRecoveriesIn,
  recoveryFolderOf,
} from './recovery-copies'

/**
 * Brings recovery copies to the documents of the open workspace. Runs at the start, before another
 * version of the workspace may be loaded. Never fails: a copy that stays where it is is not lost.
 */
export function refileEditorRecoveries(): void {
  try {
    if (!existsSync(getRecoveryRoot())) return
    const databasePath = getDatabasePath()
    for (const entry of readdirSync(getRecoveryRoot(), { withFileTypes: true })) {
      // the system's file manager leaves files of its own
      if (entry.isDirectory()) followDocuments(entry.name, databasePath)
    }
    const folder = recoveryFolderOf(databasePath)
    for (const copy of listEditorRecoveries(databasePath)) {
      // by which it can follow once more
      if (copy.databasePath !== databasePath) rewrite(folder, copy.id, { databasePath })
      nameByUuid(copy, folder)
    }
  } catch (error) {
    debugLogger.file('warn', 'Could not refile editor recovery copies', error)
  }
}

/**
 * Copies lie under the path of their database. When a writer has moved the workspace by hand, or has
 * restored it elsewhere after a disk failed, they follow their documents.
 */
function followDocuments(name: string, databasePath: string): void {
  const from = join(getRecoveryRoot(), name)
  const to = recoveryFolderOf(databasePath)
  if (from === to) return
  for (const copy of listRecoveriesIn(from)) {
    const isAbandoned =
      recoveryFolderOf(copy.databasePath) === from && !existsSync(copy.databasePath)
    if (!isAbandoned || findRowId(copy.entityType, copy.documentKey) === undefined) continue
    mkdirSync(to, { recursive: true })
    renameSync(join(from, `${copy.id}.json`), join(to, `${copy.id}.json`))
  }
}

/** A copy that names its document by the row id was written by an earlier version, or without the database. */
function nameByUuid(copy: EditorRecoveryRecord, folder: string): void {
  const { id, entityType, entityId, documentKey, branchId } = copy
  const uuid = documentKey === String(entityId) ? readUuid(entityType, entityId) : undefined
  if (!uuid || (branchId && isBranchOfAnother(copy, branchId))) return
  const branchUuid = branchId && readUuid('branch', branchId)
  rewrite(folder, id, { branchUuid }, id.replace(`-${entityId}-`, `-${uuid}-`))
}

function rewrite(folder: string, id: string, fields: object, newId = id): void {
  const file = join(folder, `${id}.json`)
  const stored = JSON.parse(readFileSync(file, 'utf8'))
  writeFileAtomicSync(join(folder, `${newId}.json`), JSON.stringify({ ...stored, ...fields }))
  if (newId !== id) rmSync(file)
}

/** Then the row ids are those of a version of the workspace that has been replaced since. */
function isBranchOfAnother(
  { entityType, entityId }: EditorRecoveryRecord,
  branchId: number,
): boolean {
  const { segment_id, concept_id } = documentBranchesTable
  const owner = getDb()
    .select({ segment: segment_id, concept: concept_id })
    .from(documentBranchesTable)
    .where(eq(documentBranchesTable.id, branchId))
    .get()
  return owner !== undefined && entityType !== 'note' && owner[entityType] !== entityId
}
