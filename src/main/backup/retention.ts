/*
 * Removes old automatic backups so that only a set number of each kind stays. Each prune function
 * lists the backups, picks one kind, skips those to be kept and hands the rest to a shared removal
 * that logs failures instead of throwing.
 */
import { debugLogger } from '../utils/logger'
import { readBackupOwner } from './backup-owner'
import { type BackupRecord, isAutomaticDailyBackup, isAutomaticUpdateBackup } from './backup-record'
import { listBackupsUnsafe, removeBackupsUnsafe } from './catalog'

export const DAILY_BACKUPS_KEPT = 5
const PRE_ADOPT_BACKUPS_KEPT = 3

export async function pruneAutomaticDailyBackupsUnsafe(kept = DAILY_BACKUPS_KEPT): Promise<void> {
  if (kept < 1) throw new Error('At least one automatic daily backup must be retained')
  const backups = (await listBackupsUnsafe()).filter(isAutomaticDailyBackup)
  // With seven daily backups and five kept, the two oldest are up for removal. Those owned by
  // 'other' count towards the seven but are filtered out below and stay.
  const old = newestFirst(backups).slice(kept)
  await prune(
    old.filter(({ path }) => readBackupOwner(path) !== 'other'),
    'daily backup',
  )
}

export async function prunePreAdoptBackupsUnsafe(kept = PRE_ADOPT_BACKUPS_KEPT): Promise<void> {
  const backups = (await listBackupsUnsafe()).filter(({ kind }) => kind === 'pre_adopt')
  await prune(newestFirst(backups).slice(kept), 'pre-adopt backup')
}

export async function pruneAutomaticUpdateBackupsUnsafe(kept: number): Promise<void> {
  // Zero is allowed here, unlike for daily backups: slice(0) then takes every automatic update
  // backup.
  if (kept < 0) throw new Error('maxAutomaticBackups cannot be negative')
  const backups = (await listBackupsUnsafe()).filter(isAutomaticUpdateBackup)
  await prune(backups.slice(kept), 'automatic update backup')
}

/** Backups dated in the future come last: they were taken while the clock was ahead. */
export function newestFirst<Backup extends Pick<BackupRecord, 'timestamp'>>(
  backups: readonly Backup[],
  now = Date.now(),
): Backup[] {
  const isFuture = ({ timestamp }: Backup) => Number(timestamp > now)
  // With now at 100, the timestamps 90, 120 and 95 come out as 95, 90, 120. Callers cut from the
  // end, so a backup from the future goes first and doesn't push out a real one.
  return backups.toSorted((a, b) => isFuture(a) - isFuture(b) || b.timestamp - a.timestamp)
}

/** What can't be removed now stays listed, and is tried again the next time. */
async function prune(doomed: readonly BackupRecord[], kind: string): Promise<void> {
  if (doomed.length === 0) return
  const failures = await removeBackupsUnsafe(doomed)
  for (const { record, error } of failures) {
    debugLogger.backup('warn', `Failed to remove old ${kind} ${record.id}`, error)
  }
}
