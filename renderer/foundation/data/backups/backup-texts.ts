import { formatDateTime } from '../../format/dates'
import { unsavedTextMessage } from '../../saves/unsaved-text-message'
import { translate } from '../../texts/translate'
import type { WindowApi } from '../window-api'
import { type BackupRecord, EditorSavesPendingError, RestartFailedError } from './backups'

/** In lower case where the list of backups was made again from their folders. */
const RESTORED_BACKUP_TIME = /(\d{4}-\d\d-\d\d)T(\d\d)-(\d\d)-(\d\d)-\d{3}Z(?:-\d+)?$/i

/** What a backup is about, and what it lacks. */
export function describeBackup(record: BackupRecord): string {
  const backup = readDescription(record)
  const { missingMedia } = record
  if (missingMedia === null) return translate('updates.backups.textsOnly', { backup })
  if (missingMedia === 0) return backup
  return translate('updates.backups.mediaMissing', { backup, count: missingMedia })
}

/** The stored description of a backup before a restore names the restored one by its folder. */
function readDescription({ kind, description }: BackupRecord): string {
  const [, day, hour, minute, second] = RESTORED_BACKUP_TIME.exec(description) ?? []
  if (kind !== 'pre_restore' || !day) return description
  const date = formatDateTime(Date.parse(`${day}T${hour}:${minute}:${second}Z`))
  return translate('updates.backups.beforeRestoring', { date })
}

type RestoreAnswer = Awaited<ReturnType<WindowApi['restoreBackup']>>

export type RestoreProblem = { readonly title: string; readonly description?: string }

/** What to tell the writer about a restore; null when there is nothing wrong. */
export function restoreProblemOf(
  answer: RestoreAnswer | undefined,
  error: unknown,
): RestoreProblem | null {
  if (error instanceof RestartFailedError) {
    return {
      title: translate('updates.toast.restoredWithoutRestart'),
      description: translate('updates.toast.restartByHand'),
    }
  }
  const title = translate('updates.toast.failedRestoreBackup')
  if (error instanceof EditorSavesPendingError) {
    return { title, description: unsavedTextMessage('updates.toast.restoreWaitingForSaves') }
  }
  if (error) return { title }
  if (!answer || answer.success) return null
  const isIncomplete = answer.reason === 'rollback-incomplete'
  return {
    title: isIncomplete ? translate('updates.toast.restoreLeftIncomplete') : title,
    description: answer.message,
  }
}
