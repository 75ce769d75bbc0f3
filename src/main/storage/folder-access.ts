import { constants } from 'node:fs'
import { access, readdir, readFile } from 'node:fs/promises'

const isAccessible = (path: string, mode: number) =>
  access(path, mode).then(
    () => true,
    () => false,
  )

export const isWritableFolder = (folder: string) => isAccessible(folder, constants.W_OK)

export const isReadableFolder = (folder: string) => isAccessible(folder, constants.R_OK)

/** The names in a folder; none for a folder that does not exist. */
export async function readDirNames(folder: string): Promise<string[]> {
  try {
    return await readdir(folder)
  } catch (error) {
    if (isNotFoundError(error)) return []
    throw error
  }
}

/** The text of a file; null only where there is none. */
export async function readOptionalFile(path: string): Promise<string | null> {
  try {
    return await readFile(path, 'utf8')
  } catch (error) {
    if (isNotFoundError(error)) return null
    throw error
  }
}

/** A path below a file is as absent as any other. */
export function isNotFoundError(error: unknown): boolean {
  const code = error instanceof Error && 'code' in error && error.code
  return code === 'ENOENT' || code === 'ENOTDIR'
}
