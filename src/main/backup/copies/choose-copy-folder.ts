import { isAbsolute } from 'node:path'
import { isInside } from '../../storage/image-path'
import { toRealPath } from '../../storage/paths'
import { isInProgramFolder } from '../../storage/program-files'
import { getProjectDir } from '../../storage/setup-record'
import { type CopyPreference, getCopyPreference, setCopyPreference } from './copy-preferences'
import { syncLocalBackupCopiesUnsafe } from './refresh-copies'

export type CopyFolderRefusal =
  'not-absolute' | 'inside-workspace' | 'contains-workspace' | 'inside-program'

export type CopyFolderChoice =
  { readonly status: 'saved' } | { readonly status: 'rejected'; readonly reason: CopyFolderRefusal }

export async function setLocalBackupCopyEnabledUnsafe(enabled: boolean): Promise<void> {
  const preference = { ...getCopyPreference(), enabled }
  await copyAtOnce(preference, { ...preference, enabled: false })
}

/** Without a folder: the default one. Copies in the old place stay there. */
export async function setLocalBackupCopyFolderUnsafe(folder?: string): Promise<CopyFolderChoice> {
  const reason = folder && (await findRefusal(folder))
  if (reason) return { status: 'rejected', reason }
  await copyAtOnce({ enabled: true, folder }, getCopyPreference())
  return { status: 'saved' }
}

const findRefusal = async (folder: string): Promise<CopyFolderRefusal | null> =>
  (await checkLocalBackupCopyFolder(folder, await getProjectDir())) ??
  ((await isInProgramFolder(folder)) ? 'inside-program' : null)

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
  if (isInside(chosen, workspace)) return 'inside-workspace'
  if (isInside(workspace, chosen)) return 'contains-workspace'
  return null
}
