import { existsSync } from 'node:fs'
import { dirname, join, resolve } from 'node:path'

/**
 * The folder that the program was installed in. The running module lies at another depth below it
 * when bundled than in the sources, so it is known by what it holds.
 */
export function findProgramFolder(from = import.meta.dirname): string {
  if (existsSync(join(from, 'resources')) && existsSync(join(from, 'migrations'))) return from
  const parent = dirname(from)
  if (parent === from) throw new Error('The program folder with its resources was not found')
  return findProgramFolder(parent)
}

/** The folder of an unpacked release, which holds its launcher and its versions. Null for a checkout. */
export function findReleaseFolder(programFolder = findProgramFolder()): string | null {
  const root = resolve(programFolder, '..', '..')
  const isRelease =
    existsSync(join(programFolder, 'release.json')) && existsSync(join(root, 'current'))
  return isRelease ? root : null
}

/** The pictures that ship with the program. */
export function getResourcesFolder(): string {
  return join(findProgramFolder(), 'resources')
}
