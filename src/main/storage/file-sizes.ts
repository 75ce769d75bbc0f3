import type { Dirent } from 'node:fs'
import { lstat, readdir } from 'node:fs/promises'
import { join } from 'node:path'
import { isNotFoundError } from './folder-access'

export type MeasuredFile = {
  /** Below the folder that was walked, with `/` between the names. */
  readonly path: string
  readonly bytes: number
  readonly modifiedAt: number
}

/**
 * Every regular file below a folder, depth first. Links are not followed: they would count what lies
 * elsewhere. What vanishes meanwhile is left out, and so are files and whole folders that aren't wanted.
 */
export async function* walkFileSizes(
  folder: string,
  isWanted: (path: string) => boolean = () => true,
  below = '',
): AsyncGenerator<MeasuredFile> {
  const entries = (await entriesOf(join(folder, below)))
    .map(entry => ({ entry, path: below ? `${below}/${entry.name}` : entry.name }))
    .filter(({ path }) => isWanted(path))
  // asked for together: one after the other, thousands of pictures take a busy computer seconds
  const measured = await Promise.all(
    entries.map(({ entry, path }) => entry.isFile() && unlessGone(lstat(join(folder, path)))),
  )
  for (const [at, { entry, path }] of entries.entries()) {
    if (entry.isDirectory()) yield* walkFileSizes(folder, isWanted, path)
    const facts = measured[at]
    if (facts) yield { path, bytes: facts.size, modifiedAt: facts.mtimeMs }
  }
}

export async function calculateDirectorySize(folder: string): Promise<number> {
  let bytes = 0
  for await (const file of walkFileSizes(folder)) bytes += file.bytes
  return bytes
}

const entriesOf = async (folder: string): Promise<Dirent[]> =>
  (await unlessGone(readdir(folder, { withFileTypes: true }))) ?? []

async function unlessGone<Result>(work: Promise<Result>): Promise<Result | null> {
  try {
    return await work
  } catch (error) {
    if (isNotFoundError(error)) return null
    throw error
  }
}
