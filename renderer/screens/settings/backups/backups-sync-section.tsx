import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingsPageFrame } from '../frame/settings-page-frame'
import { BackupsSettingsSection } from './backups-settings-section'

/** Everything that keeps the workspace safe from a broken disk and a wrong turn. */
export function BackupsSyncSection() {
  const { t } = useTranslation()
  return (
    <SettingsPageFrame title={t('settings.sections.backupsSync')}>
      <BackupsSettingsSection />
    </SettingsPageFrame>
  )
}
