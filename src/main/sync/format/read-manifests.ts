import { open, stat } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { isNotFoundError, readDirNames } from '@main/storage/folder-access'
import { MAX_MANIFEST_BYTES, SNAPSHOT_MANIFEST_EXTENSION } from '../common/constants'
import { snapshotsDirOf, withoutPlaceholder } from '../common/folder-layout'
import { type SnapshotManifest, snapshotManifestSchema } from './manifest'

export type ManifestReading =
  | { readonly status: 'ok'; readonly manifest: SnapshotManifest }
  /** It will never be usable. */
  | { readonly status: 'invalid' }
  /** It may still be arriving. After an `error`, a sound manifest may well lie there. */
  | { readonly status: 'unreadable'; readonly error?: unknown }

/** Never throws. */
export async function readSnapshotManifest(path: string): Promise<ManifestReading> {
  try {
    // Examined before it is opened: opening a named pipe would block.
    const facts = await stat(path)
    if (!facts.isFile()) return { status: 'unreadable' }
    if (facts.size > MAX_MANIFEST_BYTES) return { status: 'invalid' }
    return parseManifest(await readStart(path, facts.size + 1))
  } catch (error) {
    return isNotFoundError(error) ? { status: 'unreadable' } : { status: 'unreadable', error }
  }
}

async function readStart(path: string, length: number): Promise<Buffer> {
  const file = await open(path, 'r')
  try {
    const bytes = Buffer.allocUnsafe(length)
    let filled = 0
    while (filled < length) {
      const { bytesRead } = await file.read(bytes, filled, length - filled, filled)
      if (bytesRead === 0) break
      filled += bytesRead
    }
    return bytes.subarray(0, filled)
  } finally {
    await file.close()
  }
}

function parseManifest(bytes: Buffer): ManifestReading {
  if (bytes.length > MAX_MANIFEST_BYTES) return { status: 'invalid' }
  try {
    const { data } = snapshotManifestSchema.safeParse(JSON.parse(bytes.toString('utf8')))
    return data ? { status: 'ok', manifest: data } : { status: 'invalid' }
  } catch {
    return { status: 'unreadable' }
  }
}

export type ManifestScan = {
  readonly manifests: SnapshotManifest[]
  /** False when a manifest is locked, offline or evicted, so that nobody knows what it names. */
  readonly isComplete: boolean
}

/** The manifests of one device folder that parse. The files they name are not verified. */
export async function scanDeviceManifests(deviceDir: string): Promise<ManifestScan> {
  const folder = snapshotsDirOf(deviceDir)
  const manifests: SnapshotManifest[] = []
  let isComplete = true
  for (const name of await readDirNames(folder)) {
    if (isManifestName(name)) {
      const reading = await readSnapshotManifest(join(folder, name))
      if (reading.status === 'ok') manifests.push(reading.manifest)
      else if ('error' in reading) isComplete = false
    } else if (isManifestName(withoutPlaceholder(name))) isComplete = false
  }
  return { manifests, isComplete }
}

export const isManifestName = (name: string) =>
  !name.startsWith('.') && name.endsWith(SNAPSHOT_MANIFEST_EXTENSION)

/** Only those that belong into this folder; strays copied from elsewhere are left out. */
export async function readDeviceManifests(deviceDir: string, workspaceUuid: string) {
  const { manifests } = await scanDeviceManifests(deviceDir)
  return manifests.filter(manifest => belongsTo(manifest, deviceDir, workspaceUuid))
}

export const belongsTo = (manifest: SnapshotManifest, deviceDir: string, workspaceUuid: string) =>
  manifest.device === basename(deviceDir) && manifest.workspace === workspaceUuid
