import { accessSync, constants, existsSync, readFileSync } from 'node:fs'
import { readdir, rm } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { writeFileAtomic } from '@main/storage/atomic-write'
import { debugLogger } from '@main/utils/logger'
import { findReleaseFolder } from '@main/utils/program-folder'
import { z } from 'zod'

/**
 * An unpacked release: a launcher, `versions/<version>/`, and the file `current`, which names the
 * version to start. `scripts/release/launch.mjs` is the other reader and writer of that file.
 */
export type Installation = Readonly<{
  root: string
  version: string
  feedUrl: string
  publicKey: string
}>

const releaseSchema = z.object({ feedUrl: z.url({ protocol: /^https$/ }), publicKey: z.string() })

/** While `onTrial`, the launcher goes back to `previous` if the version dies, and names it as `failed`. */
const currentSchema = z.object({
  version: z.string(),
  previous: z.string().optional(),
  onTrial: z.boolean().optional(),
  failed: z.string().optional(),
})

const readJson = (path: string): unknown => JSON.parse(readFileSync(path, 'utf8'))

/** Null for a checkout. */
export function findInstallation(programFolder: string): Installation | null {
  const root = findReleaseFolder(programFolder)
  if (!root) return null
  const release = releaseSchema.parse(readJson(join(programFolder, 'release.json')))
  return { ...release, root, version: basename(programFolder) }
}

export const versionFolder = ({ root }: Installation, name: string) => join(root, 'versions', name)

export const launcherOf = ({ root }: Installation) => ({
  command: join(root, process.platform === 'win32' ? 'node.exe' : 'node'),
  args: [join(root, 'launch.mjs')],
})

/** Whether this user may install updates; the installation may belong to another one. */
export function isWritable({ root }: Installation): boolean {
  try {
    for (const folder of [root, join(root, 'versions')]) accessSync(folder, constants.W_OK)
    return true
  } catch {
    return false
  }
}

const readCurrent = ({ root }: Installation) => currentSchema.parse(readJson(join(root, 'current')))

const writeCurrent = ({ root }: Installation, current: z.output<typeof currentSchema>) =>
  writeFileAtomic(join(root, 'current'), JSON.stringify(current))

export const switchToVersion = (installation: Installation, version: string) =>
  writeCurrent(installation, { version, previous: installation.version, onTrial: true })

/** A version's folder gets its name only when it is whole; one that failed may be damaged nevertheless. */
export const hasDownloaded = (installation: Installation, version: string) =>
  existsSync(versionFolder(installation, version)) && readFailedVersion(installation) !== version

/** The version that the launcher went back from to this one. */
export function readFailedVersion(installation: Installation): string | null {
  try {
    return readCurrent(installation).failed ?? null
  } catch {
    // the launcher cannot read it either
    return null
  }
}

/** Whether the launcher would start the version before, were this one to end with an error. */
export function isOnTrial(installation: Installation | null): boolean {
  if (!installation) return false
  try {
    const { version, onTrial } = readCurrent(installation)
    return onTrial === true && version === installation.version
  } catch {
    // the launcher cannot read it either
    return false
  }
}

/** To be awaited before the workspace opens: once it is migrated, the version before cannot read it. */
export async function endTrial(installation: Installation | null): Promise<void> {
  if (!installation) return
  const { version, previous, onTrial } = readCurrent(installation)
  if (!onTrial || version !== installation.version) return
  await writeCurrent(installation, { version, previous })
  removeVersionsExcept(installation, [version, previous]).catch(error =>
    debugLogger.update('warn', 'Could not remove older versions', error),
  )
}

const VERSION_FOLDER = /^\d+\.\d+\.\d+(\.pending)?$/

/** Leaves alone what else lies there: a writer may have put a workspace beside the versions. */
async function removeVersionsExcept(
  installation: Installation,
  kept: readonly (string | undefined)[],
): Promise<void> {
  for (const name of await readdir(versionFolder(installation, ''))) {
    if (VERSION_FOLDER.test(name) && !kept.includes(name))
      await rm(versionFolder(installation, name), { recursive: true, force: true })
  }
}
