import { useCopyFolderActions } from '@pages/features/backups/use-copy-folder-actions'
import {
  BACKUP_CHECK_MS,
  useBackupCopySettings,
} from '@pages/foundation/data/backups/backup-copies'
import { backupKeys } from '@pages/foundation/data/backups/backup-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { settingsItemAnchorId } from '@pages/workspace/settings/settings-anchor'
import { settingsPath } from '@pages/workspace/settings/settings-sections'
import { useQuery } from '@tanstack/react-query'
import type { NoticeAction, WorkspaceNotice } from './notice'

export function useBackupSettingsAction(
  label: string,
  section?: 'backups' | 'readable-backups',
): NoticeAction {
  const goTo = useGoTo()
  const hash = section && settingsItemAnchorId(section)
  return { label, onSelect: () => void goTo(settingsPath('backups-sync'), { hash }) }
}

/** Problems with opening the workspace and with its daily backups. If one caused the others, only that is shown. */
export function useStartupNotices(): readonly WorkspaceNotice[] {
  const { t } = useTranslation()
  const backUpNow = useBackupSettingsAction(
    t('notices.migrationWithoutBackup.backUpNow'),
    'backups',
  )
  const openBackups = useBackupSettingsAction(t('common.shared.backups'), 'backups')
  const { data } = useQuery({
    queryKey: backupKeys.startupBackup(),
    queryFn: async () => ({
      isStorageBlocked: await window.api.getStartupStorageAccessBlocked(),
      hasMigratedWithoutBackup: await window.api.isMigratedWithoutBackup(),
      reason: await window.api.getDailyBackupError(),
    }),
    refetchInterval: BACKUP_CHECK_MS,
  })
  if (!data) return []
  const { isStorageBlocked, hasMigratedWithoutBackup, reason } = data
  const error = { tone: 'error', dismissible: true } as const
  if (isStorageBlocked) {
    return [
      {
        ...error,
        id: 'storage-access-blocked',
        title: t('projectStorage.blockedTitle'),
        description: t('projectStorage.blockedDescription'),
        actions: [],
      },
    ]
  }
  if (hasMigratedWithoutBackup) {
    return [
      {
        ...error,
        id: 'migration-without-backup',
        title: t('notices.migrationWithoutBackup.title'),
        description: reason
          ? t('notices.migrationWithoutBackup.withReason', { reason })
          : t('notices.migrationWithoutBackup.description'),
        actions: [backUpNow],
      },
    ]
  }
  if (!reason) return []
  return [
    {
      ...error,
      id: `startup-backup-error:${reason}`,
      title: t('notices.startupBackup.title'),
      description: t('notices.startupBackup.description', { reason }),
      actions: [openBackups],
    },
  ]
}

const problemTexts = {
  'folder-unavailable': 'notices.backupCopyProblem.folderUnavailable',
  'copy-behind': 'notices.backupCopyProblem.copyBehind',
} as const

/** Backups that exist only once, although the writer wants copies of them. */
export function useBackupCopyNotices(): readonly WorkspaceNotice[] {
  const { t } = useTranslation()
  const openSettings = useBackupSettingsAction(t('notices.backupCopyProblem.settings'))
  const { data: copies } = useBackupCopySettings()
  const { copyNow } = useCopyFolderActions()
  if (!copies?.problem || !copies.folder) return []
  const { problem, folder } = copies
  return [
    {
      id: `backup-copy-problem:${problem}`,
      tone: 'warning',
      title: t('notices.backupCopyProblem.title'),
      description: t(problemTexts[problem], { folder }),
      actions: [
        { label: t('updates.backups.copyFolder.copyNow'), onSelect: copyNow },
        openSettings,
      ],
      dismissible: false,
    },
  ]
}
