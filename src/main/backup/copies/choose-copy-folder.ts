import { realpath } from 'node:fs/promises'
import { basename, dirname, isAbsolute, join, relative, resolve } from 'node:path'
import { isNotFoundError } from '../../storage/folder-access'
import { getProjectDir } from '../../storage/setup-record'
import { type CopyPreference, getCopyPreference, setCopyPreference } from './copy-preferences'
import { syncLocalBackupCopiesUnsafe } from './refresh-copies'

export type CopyFolderRefusal = 'not-absolute' | 'inside-workspace' | 'contains-workspace'

export type CopyFolderChoice =
  { readonly status: 'saved' } | { readonly status: 'rejected'; readonly reason: CopyFolderRefusal }

export async function setLocalBackupCopyEnabledUnsafe(enabled: boolean): Promise<void> {
  const preference = { ...getCopyPreference(), enabled }
  await copyAtOnce(preference, { ...preference, enabled: false })
}

/** Without a folder: the default one. Copies in the old place stay there. */
export async function setLocalBackupCopyFolderUnsafe(folder?: string): Promise<CopyFolderChoice> {
  const reason = folder && (await checkLocalBackupCopyFolder(folder, await getProjectDir()))
  if (reason) return { status: 'rejected', reason }
  await copyAtOnce({ enabled: true, folder }, getCopyPreference())
  return { status: 'saved' }
}

/** What the writer sees as chosen has worked once; otherwise the other preference holds. */
async function copyAtOnce(preference: CopyPreference, otherwise: CopyPreference): Promise<void> {
  setCopyPreference(preference)
  try {
    await syncLocalBackupCopiesUnsafe()
  } catch (error) {
    setCopyPreference(otherwise)
    throw error
  }
}

/** Copies inside the workspace would share its fate, and a workspace inside the copies would sync. */
export async function checkLocalBackupCopyFolder(
  folder: string,
  dataFolder: string,
): Promise<CopyFolderRefusal | null> {
  if (!isAbsolute(folder)) return 'not-absolute'
  const [chosen, workspace] = await Promise.all([toRealPath(folder), toRealPath(dataFolder)])
  if (liesInside(chosen, workspace)) return 'inside-workspace'
  if (liesInside(workspace, chosen)) return 'contains-workspace'
  return null
}

/** Of a path that doesn't exist yet, the part that does. */
async function toRealPath(path: string): Promise<string> {
  try {
    return await realpath(resolve(path))
  } catch (error) {
    const parent = dirname(path)
    if (!isNotFoundError(error) || parent === path) throw error
    return join(await toRealPath(parent), basename(path))
  }
}

function liesInside(path: string, folder: string): boolean {
  const way = relative(folder, path)
  return !isAbsolute(way) && !/^\.\.(?:[/\\]|$)/.test(way)
}
