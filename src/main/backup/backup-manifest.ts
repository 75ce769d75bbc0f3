/*
 * Writes and reads the small JSON file that states a backup's format, format version and scope.
 * Writing is atomic. Reading ends in null when the file is absent, in a checked manifest, or in an
 * error. One schema yields both the type and the check, so changing it changes which backups can
 * be read.
 */
import { join } from 'node:path'
import { messageOf } from '@shared/utils/message-of'
import { z } from 'zod'
import { writeFileAtomic } from '../storage/atomic-write'
import { readOptionalFile } from '../storage/folder-access'
import { IncompleteBackupError } from './damaged-backup'

const BACKUP_MANIFEST_FILE = 'backup-manifest.json'
const BACKUP_FORMAT = 'larkspine-backup'

const manifestSchema = z.object({
  format: z.literal(BACKUP_FORMAT),
  formatVersion: z.literal(1),
  scope: z.enum(['database', 'workspace']),
})

export type BackupManifest = z.infer<typeof manifestSchema>

/** The mark of a complete backup: a folder gets it last, and its name after that. */
export function writeBackupManifest(folder: string): Promise<void> {
  // The writer names just the scope `database`; `workspace` is still accepted on reading.
  const manifest: BackupManifest = { format: BACKUP_FORMAT, formatVersion: 1, scope: 'database' }
  const text = `${JSON.stringify(manifest, null, 2)}\n`
  return writeFileAtomic(join(folder, BACKUP_MANIFEST_FILE), text)
}

/** None for backups of early releases. What this release doesn't know is refused, never guessed. */
export async function readBackupManifest(folder: string): Promise<BackupManifest | null> {
  const text = await readOptionalFile(join(folder, BACKUP_MANIFEST_FILE))
  if (text === null) return null
  const outcome = manifestSchema.safeParse(parseManifest(text))
  if (outcome.success) return outcome.data
  throw new Error(
    `Unsupported backup manifest in ${folder}. Larkspine can only restore supported backup formats.`,
  )
}

function parseManifest(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch (error) {
    const reason = messageOf(error)
    // Text that isn't JSON gets its own error class. JSON of another shape, say `formatVersion:
    // 2`, passes here and fails the schema instead, with a plain Error.
    throw new IncompleteBackupError(`Backup manifest is invalid: ${reason}`, { cause: error })
  }
}
