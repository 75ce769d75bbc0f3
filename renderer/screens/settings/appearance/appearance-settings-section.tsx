import { useTranslation } from '@pages/foundation/texts/translate'
import { TextScaleSetting, UiScaleSetting } from '@pages/workspace/scale/scale-settings'
import { SettingsPageFrame } from '../frame/settings-page-frame'
import { FontChoices } from './font-choices'
import { ThemeChoice } from './theme-choice'

/** How the program looks, for this writer on this computer. */
export function AppearanceSettingsSection() {
  const { t } = useTranslation()
  return (
    <SettingsPageFrame title={t('common.shared.appearance')}>
      <div className="divide-y divide-border">
        <ThemeChoice />
        <FontChoices />
        <UiScaleSetting />
        <TextScaleSetting />
      </div>
    </SettingsPageFrame>
  )
}
