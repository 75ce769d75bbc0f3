import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingsSection } from '@pages/workspace/settings-section'
import { SettingsPageFrame } from '../frame/settings-page-frame'
import { FeatureModuleList } from './feature-module-list'

export function ModulesSection() {
  const { t } = useTranslation()
  return (
    <SettingsPageFrame title={t('common.shared.modules')}>
      <SettingsSection title={t('modules.available')}>
        <FeatureModuleList />
      </SettingsSection>
    </SettingsPageFrame>
  )
}
