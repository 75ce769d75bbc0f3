/*
 * Shows the theme picker and applies the current theme to the document. A pick is stored in three
 * atoms; the theme shown is worked out from the appearance selection and the system preference,
 * and an effect puts it on the root element whenever it changes.
 */
import {
  globalSelectedThemeAtom,
  globalThemeAppearanceAtom,
  selectedThemeAtom,
} from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import {
  applyThemeAttributes,
  readStoredThemeAttributes,
} from '@pages/foundation/themes/stored-theme'
import { systemPrefersDarkAtom } from '@pages/foundation/themes/system-prefers-dark'
import { BUNDLED_THEME_CHOICES, ThemePickerMenu } from '@pages/foundation/themes/theme-picker-menu'
import { appearanceFromThemeId, themeIdForAppearance } from '@themes/theme/appearance'
import {
  bundledThemeOptions,
  DARK_BUNDLED_THEME_IDS,
  isBundledThemeId,
} from '@themes/theme/built-in-themes'
import { useAtomValue, useSetAtom } from 'jotai'
import { useLayoutEffect } from 'react'
import { useAppearanceSelection } from './use-appearance-selection'

/** Lets the writer look at the program in another theme before anything else is asked. */
export function SetupThemeRow() {
  const { t } = useTranslation()
  const prefersDark = useAtomValue(systemPrefersDarkAtom)
  const chosenId = themeIdForAppearance(useAppearanceSelection(), prefersDark)
  // The picker offers bundled themes only, so a selected theme of another kind falls back to beta
  // here. The atoms are not touched by this; only a pick writes to them.
  const themeId = isBundledThemeId(chosenId) ? chosenId : 'beta'
  const setAppearance = useSetAtom(globalThemeAppearanceAtom)
  const setGlobalTheme = useSetAtom(globalSelectedThemeAtom)
  const setTheme = useSetAtom(selectedThemeAtom)

  // A layout effect runs before the browser paints, so a newly picked theme is not preceded by a
  // frame in the old one.
  useLayoutEffect(() => {
    const isDark = DARK_BUNDLED_THEME_IDS.has(themeId)
    document.documentElement.dataset.appearance = isDark ? 'dark' : 'light'
    // Later entries win: the stored attributes form the base, and the options and id of the
    // bundled theme replace those of the same name.
    applyThemeAttributes({
      ...readStoredThemeAttributes(),
      ...bundledThemeOptions(themeId),
      theme: themeId,
    })
  }, [themeId])

  const choose = (id: string) => {
    setAppearance(appearanceFromThemeId(id))
    setGlobalTheme(id)
    setTheme(id)
  }
  return (
    <div className="mt-7 flex items-center justify-between">
      <span className="font-semibold">{t('common.shared.theme')}</span>
      <ThemePickerMenu
        small={false}
        value={themeId}
        onValueChange={choose}
        groups={[{ label: t('setup.welcome.bundledThemes'), options: BUNDLED_THEME_CHOICES }]}
        changeThemeLabel={t('common.shared.changeTheme')}
      />
    </div>
  )
}
