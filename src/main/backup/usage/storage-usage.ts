/*
 * Adds up the bytes of the workspace by kind, along with two single sums for the folders of backup
 * copies and of sync, and the free space on the workspace's disk. The four measurements run side
 * by side, and a folder that is null counts as 0.
 */
import { statfs } from 'node:fs/promises'
import { calculateDirectorySize, walkFileSizes } from '@main/storage/file-sizes'
import { getProjectDir } from '@main/storage/setup-record'
import { classifyWorkspaceFile } from '@main/storage/workspace-paths'
import type { StorageUsage } from '@shared/storage/storage-usage'
import { getLocalBackupCopySettings } from '../backups'

export async function getStorageUsage(syncDir: string | null = null): Promise<StorageUsage> {
  const workspacePath = await getProjectDir()
  const { directory } = await getLocalBackupCopySettings()
  const [inWorkspace, backupCopies, sync, freeBytes] = await Promise.all([
    measureWorkspace(workspacePath),
    measure(directory),
    measure(syncDir),
    measureFreeSpace(workspacePath),
  ])
  // The spread comes first, so the measured sums replace the zeros that measureWorkspace returns
  // for backupCopies and sync.
  return { workspacePath, bytes: { ...inWorkspace, backupCopies, sync }, freeBytes }
}

async function measureWorkspace(folder: string): Promise<StorageUsage['bytes']> {
  const bytes = { database: 0, media: 0, backups: 0, backupCopies: 0, sync: 0, other: 0 }
  for await (const file of walkFileSizes(folder)) {
    bytes[classifyWorkspaceFile(file.path)] += file.bytes
  }
  return bytes
}

const measure = async (folder: string | null) => (folder ? calculateDirectorySize(folder) : 0)

/**
 * Free space that can't be read becomes null, so its failure doesn't reject the other sums.
 */
const measureFreeSpace = (folder: string) =>
  statfs(folder).then(
    ({ bavail, bsize }) => bavail * bsize,
    () => null,
  )
