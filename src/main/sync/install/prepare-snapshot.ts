import { mkdir } from 'node:fs/promises'
import { join } from 'node:path'
import { pathExists, removePath } from '@main/storage/paths'
import { debugLogger } from '@main/utils/logger'
import { siblingDeviceDir, snapshotsDirOf } from '../common/folder-layout'
import type { SnapshotManifest } from '../format/manifest'
import { copySnapshotMedia, type StagedMedia } from '../media/stage-media'
import { getSyncStagingDir } from '../state/staging'
import { syncThread } from '../worker/sync-thread'

export type StagedDatabase = {
  readonly manifest: SnapshotManifest
  readonly databasePath: string
}

/** Another computer's snapshot, whole and verified on this computer's own disk. */
export type PreparedSnapshot = StagedDatabase & {
  readonly dir: string
  readonly media: readonly StagedMedia[]
  /** With it, loading the snapshot means merging it. */
  readonly mergeBase?: MergeBase
}

/** The common ancestor. */
export type MergeBase = StagedDatabase & {
  /** False when it stands in for a newer one that was pruned. */
  readonly isCertain: boolean
  /** Databases of the other ancestors that are as recent, after crossed merges. */
  readonly others: readonly string[]
}

export type FailedPreparation = { readonly status: 'arriving' | 'invalid' }

export type Preparation<Prepared = PreparedSnapshot> =
  { readonly status: 'prepared'; readonly prepared: Prepared } | FailedPreparation

/** Reuses the copy that the puller still holds when it is this snapshot's. */
export async function prepareSnapshot(
  ownDeviceDir: string,
  manifest: SnapshotManifest,
  held: PreparedSnapshot | null = null,
): Promise<Preparation> {
  if (
    held?.manifest.id === manifest.id &&
    !held.mergeBase &&
    (await pathExists(held.databasePath))
  ) {
    // The workspace's own media may have changed since.
    return withStagedMedia(ownDeviceDir, held)
  }
  const dir = await resetStagingFolder('adopt', manifest.id)
  const staged = { manifest, dir, databasePath: join(dir, `${manifest.id}.db`) }
  const status = await assembleDatabase(ownDeviceDir, staged, { cachesBase: true })
  return status === 'ok' ? withStagedMedia(ownDeviceDir, staged) : discard(dir, status)
}

/** Each kind of staging holds one snapshot at a time. */
export async function resetStagingFolder(
  kind: 'adopt' | 'divergence',
  id: string,
): Promise<string> {
  await removePath(join(getSyncStagingDir(), kind))
  const dir = join(getSyncStagingDir(), kind, id)
  await mkdir(dir, { recursive: true })
  return dir
}

export async function assembleDatabase(
  ownDeviceDir: string,
  { manifest, databasePath }: StagedDatabase,
  { cachesBase }: { readonly cachesBase: boolean },
): Promise<'ok' | FailedPreparation['status']> {
  const { id, device, database, workspace, schemaVersion } = manifest
  const result = await syncThread.run('assembleAndVerify', {
    targetPath: databasePath,
    snapshotsDir: snapshotsDirOf(siblingDeviceDir(ownDeviceDir, device)),
    cachedBaseDir: cachesBase ? join(getSyncStagingDir(), 'adopt-base', device) : undefined,
    database,
    workspace,
    schemaVersion,
  })
  if (result.status === 'invalid') {
    const { issues } = result
    debugLogger.backup('error', 'Sync snapshot failed verification', { id, device, issues })
  }
  return result.status
}

export async function withStagedMedia<Staged extends Omit<PreparedSnapshot, 'media'>>(
  ownDeviceDir: string,
  staged: Staged,
): Promise<Preparation<Staged & Pick<PreparedSnapshot, 'media'>>> {
  const media = await copySnapshotMedia(ownDeviceDir, staged.manifest, staged.dir)
  if (!media) return discard(staged.dir, 'arriving')
  return { status: 'prepared', prepared: { ...staged, media } }
}

export async function discard<const Status>(dir: string, status: Status) {
  await removePath(dir)
  return { status }
}
