/*
 * Creates the folders of a workspace and refuses a place inside the program's own folder. Failures
 * reach the writer as sentences that ask for another folder.
 */
import { join } from 'node:path'
import { createFolder } from '@main/storage/paths'
import { isInProgramFolder } from '@main/storage/program-files'
import { appDirectoryName } from '@main/storage/setup-record'

const FORBIDDEN = 'Larkspine may not write to this folder. Choose another one.'

const reasons: Readonly<Record<string, string>> = {
  EACCES: FORBIDDEN,
  EPERM: FORBIDDEN,
  EROFS: FORBIDDEN,
  ENOSPC: 'There is no room left on this disk. Choose a folder on another one.',
}

/**
 * Anything without a code gives an empty text, which has no entry among the reasons and so ends in
 * the general sentence.
 */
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

/**
 * Resolves without a value when the place is acceptable, so callers must await it for the refusal
 * to stop them.
 */
export async function refuseProgramFolder(workspace: string): Promise<void> {
  if (!(await isInProgramFolder(workspace))) return
  throw new Error(
    'Your books would lie in Larkspine’s own folder, and be deleted with it. Choose another one.',
  )
}
