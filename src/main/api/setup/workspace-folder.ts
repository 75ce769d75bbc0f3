import { realpath } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { isInside } from '@main/storage/image-path'
import { createFolder } from '@main/storage/paths'
import { appDirectoryName } from '@main/storage/setup-record'
import { findReleaseFolder } from '@main/utils/program-folder'

const FORBIDDEN = 'Larkspine may not write to this folder. Choose another one.'

const reasons: Readonly<Record<string, string>> = {
  EACCES: FORBIDDEN,
  EPERM: FORBIDDEN,
  EROFS: FORBIDDEN,
  ENOSPC: 'There is no room left on this disk. Choose a folder on another one.',
}

const codeOf = (error: unknown) =>
  error instanceof Error && 'code' in error ? String(error.code) : ''

/** Makes the folder of a workspace with the one for its data, or says why that can't be. */
export async function createWorkspaceFolder(workspace: string): Promise<void> {
  try {
    await createFolder(join(workspace, appDirectoryName))
  } catch (error) {
    const reason = reasons[codeOf(error)] ?? 'This folder can’t be used. Choose another one.'
    throw new Error(reason, { cause: error })
  }
}

/** An update deletes old versions, and uninstalling the whole folder, with whatever lies in them. */
export async function refuseProgramFolder(
  workspace: string,
  programFolder = findReleaseFolder(),
): Promise<void> {
  if (!programFolder) return
  if (!isInside(await realPathOf(workspace), await realpath(programFolder))) return
  throw new Error(
    'Your books would lie in Larkspine’s own folder, and be deleted with it. Choose another one.',
  )
}

/** Also of a folder that is still to be made. */
const realPathOf = (path: string): Promise<string> =>
  realpath(path).catch(async error => {
    if (dirname(path) === path) throw error
    return join(await realPathOf(dirname(path)), basename(path))
  })
