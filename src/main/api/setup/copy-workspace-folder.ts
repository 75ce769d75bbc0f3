import { cp, lstat, readdir } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { DATABASE_RUNTIME_FILES } from '@main/storage/database-files'
import { hashFile } from '@main/storage/media-files'
import { flushFile } from '@main/storage/paths'

const NO_FILE = -1

/** Copies a closed workspace, and returns only when the copy can take the original's place. */
export async function copyWorkspaceFolder(source: string, destination: string): Promise<void> {
  await cp(source, destination, {
    recursive: true,
    force: false,
    errorOnExist: true,
    preserveTimestamps: true,
    // Resolved, a relative link would point into the source, which is removed next.
    verbatimSymlinks: true,
  })
  const [original, copy] = await Promise.all([listTree(source), listTree(destination)])
  for (const [path, size] of original) {
    if (copy.get(path) !== size || !(await hasSameDatabaseBytes(source, destination, path))) {
      throw new Error(
        `Copy of the workspace is incomplete at "${path}"; the original was left in place`,
      )
    }
    if (size !== NO_FILE) await flushFile(join(destination, path)).catch(failToWrite)
  }
  if (copy.size !== original.size) {
    throw new Error('Copy of the workspace has unexpected files; the original was left in place')
  }
}

async function hasSameDatabaseBytes(source: string, destination: string, path: string) {
  if (!DATABASE_RUNTIME_FILES.includes(basename(path))) return true
  return (await hashFile(join(source, path))) === (await hashFile(join(destination, path)))
}

function failToWrite({ code }: NodeJS.ErrnoException): never {
  throw new Error(`The copy could not be written (${code})`)
}

/** The size of each entry by its path below the root. Links are not followed. */
async function listTree(root: string, below = '', sizes = new Map<string, number>()) {
  for (const name of await readdir(join(root, below))) {
    const path = join(below, name)
    const facts = await lstat(join(root, path))
    sizes.set(path, facts.isFile() ? facts.size : NO_FILE)
    if (facts.isDirectory()) await listTree(root, path, sizes)
  }
  return sizes
}
