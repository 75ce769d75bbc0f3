/*
 * Lays out the modules page in two groups, the feature modules first and the app integrations
 * after them. It hands no props to the parts, as each one reads and saves its own settings.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingsSection } from '@pages/workspace/settings/settings-section'
import { SettingsPageFrame } from '../frame/settings-page-frame'
import { DiscordPresenceSettings } from './discord-presence-settings'
import { FeatureModuleList } from './feature-module-list'
import { OnlineIntegrationSetting } from './online-integration-setting'

export function ModulesSection() {
  const { t } = useTranslation()
  return (
    <SettingsPageFrame title={t('common.shared.modules')}>
      <SettingsSection title={t('modules.available')}>
        <FeatureModuleList />
      </SettingsSection>
      <SettingsSection title={t('modules.appIntegrations.title')}>
        <OnlineIntegrationSetting />
        <DiscordPresenceSettings />
      </SettingsSection>
    </SettingsPageFrame>
  )
}
