/*
 * Puts the sections for storage, the sync folder, readable backups and backups on one settings
 * page, in that order. It hands them no props and keeps no state, so the order can change without
 * touching the sections.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingsPageFrame } from '../frame/settings-page-frame'
import { StorageSettingsSection } from '../storage/storage-settings-section'
import { SyncFolderSettingsSection } from '../sync/sync-folder-settings-section'
import { BackupsSettingsSection } from './backups-settings-section'
import { ReadableBackupsSettingsSection } from './readable-backups-section'

/** Everything that protects the workspace against a broken disk or a mistake. */
export function BackupsSyncSection() {
  const { t } = useTranslation()
  return (
    <SettingsPageFrame title={t('settings.sections.backupsSync')}>
      <StorageSettingsSection />
      <SyncFolderSettingsSection />
      <ReadableBackupsSettingsSection />
      <BackupsSettingsSection />
    </SettingsPageFrame>
  )
}
