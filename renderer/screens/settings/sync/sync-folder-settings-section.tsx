import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingsSection } from '@pages/workspace/settings/settings-section'
import { BackupCopyCard } from './backup-copy-card'
import { SyncFolderCard } from './sync-folder-card'
import { SyncSettingCard } from './sync-setting-card'

/** The folder that the writer's computers share, and the two things that go through it. */
export function SyncFolderSettingsSection() {
  const { t } = useTranslation()
  return (
    <SettingsSection title={t('updates.backups.syncFolderTitle')}>
      <SyncFolderCard />
      <SyncSettingCard />
      <BackupCopyCard />
    </SettingsSection>
  )
}
