/*
 * Lays out the appearance page from parts that take no props: the theme, the two sizes, and the
 * fonts. Each part finds its own settings, so nothing passes through here and parts can be moved
 * without rewiring. The button for adding fonts sits in the section's heading, apart from the list
 * it adds to.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import { TextScaleSetting, UiScaleSetting } from '@pages/workspace/settings/scale-settings'
import { SettingsSection } from '@pages/workspace/settings/settings-section'
import { SettingsPageFrame } from '../frame/settings-page-frame'
import { AddFontsButton, CustomFontList } from './custom-font-list'
import { FontChoices } from './font-choices'
import { ThemeBlock } from './theme-block'

/** How the program looks, for this writer on this computer. */
export function AppearanceSettingsSection() {
  const { t } = useTranslation()
  return (
    <SettingsPageFrame title={t('common.shared.appearance')}>
      <ThemeBlock />
      <SettingsSection title={t('workspace.sizeTitle')}>
        <UiScaleSetting />
        <TextScaleSetting />
      </SettingsSection>
      <SettingsSection title={t('workspace.fonts.title')} action={<AddFontsButton />}>
        <FontChoices />
        <CustomFontList />
      </SettingsSection>
    </SettingsPageFrame>
  )
}
