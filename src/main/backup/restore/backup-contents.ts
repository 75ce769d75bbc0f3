import { join } from 'node:path'
import { pathExists } from '../../storage/paths'
import { WORKSPACE_DB_FILE } from '../../storage/setup-record'
import type { BackupManifest } from '../backup-manifest'
import type { BackupRecord, BackupScope } from '../backup-record'
import { IncompleteBackupError } from '../damaged-backup'

/** Early releases copied all that lay beside the database into each backup. */
export const PROJECTS_FOLDER = 'projects'

export type BackupContents = {
  readonly scope: BackupScope
  /** The database file to install. */
  readonly snapshot: string
}

/**
 * Early backups say nothing about themselves, and some of them kept the database among the other
 * files. One that says "database" is never read like that.
 */
export async function resolveBackupContents(
  { id, path, scope }: BackupRecord,
  manifest: BackupManifest | null,
): Promise<BackupContents> {
  const projects = join(path, PROJECTS_FOLDER)
  const hasWorkspaceFiles = await pathExists(projects)
  const known = manifest?.scope ?? scope
  const isDatabaseOnly = manifest?.scope === 'database' || scope === 'database'
  const places = isDatabaseOnly ? [path] : [path, projects]
  for (const place of places) {
    const snapshot = join(place, WORKSPACE_DB_FILE)
    if (!(await pathExists(snapshot))) continue
    return { scope: known ?? (hasWorkspaceFiles ? 'workspace' : 'database'), snapshot }
  }
  throw new IncompleteBackupError(`Backup ${id} has no database snapshot`)
}
