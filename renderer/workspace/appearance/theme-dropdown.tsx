/*
 * Draws the theme menu, with bundled and custom themes as two groups and an import entry below
 * them. In its small form it puts the project switch and the light, dark or system mode above the
 * themes. State and setters come from one call of the appearance hook. They are handed on to the
 * mode part and to the import, so a choice made anywhere in the menu takes the same path.
 */
import ComputerIcon from '@hugeicons/core-free-icons/ComputerIcon'
import Download01Icon from '@hugeicons/core-free-icons/Download01Icon'
import Moon02Icon from '@hugeicons/core-free-icons/Moon02Icon'
import Sun03Icon from '@hugeicons/core-free-icons/Sun03Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import { useCustomThemes } from '@pages/foundation/data/preferences/custom-themes'
import {
  DropdownMenuCheckboxItem,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { BUNDLED_THEME_CHOICES, ThemePickerMenu } from '@pages/foundation/themes/theme-picker-menu'
import type { AppearanceMode } from '@themes/theme/appearance'
import { customThemeId } from '@themes/theme/theme-names'
import { type OpenProject, useProjectAppearance } from './use-project-appearance'
import { useThemeImport } from './use-theme-import'

/**
 * Without a project the menu still works, and its choices then go to the workspace.
 */
type ThemeDropdownProps = {
  readonly project: OpenProject | undefined
  /** The form for a bar, which also offers the mode and an appearance for this project alone. */
  readonly small?: boolean
}

/**
 * While a change to the project is being stored, the picker and the entries are disabled, and a
 * running import also disables the import entry. The import entry leaves the menu open when
 * clicked. `small && …` yields false in the large form, for which React draws nothing.
 */
export function ThemeDropdown({ project, small = false }: ThemeDropdownProps) {
  const { t } = useTranslation()
  const choices = useProjectAppearance(project)
  // Until the list is loaded the custom group is empty instead of failing on undefined.
  const { data: customThemes = [] } = useCustomThemes()
  // The import gets the same setter as the picker, so a new theme is selected as soon as it is
  // stored.
  const { importTheme, isImporting } = useThemeImport(choices.setTheme)
  // The picker reports an option's `id` to `setTheme`, so the slug has to be turned into a theme
  // id here, the same way as after an import.
  const customChoices = customThemes.map(({ slug, name }) => ({
    id: customThemeId(slug),
    slug,
    name,
  }))
  return (
    <ThemePickerMenu
      small={small}
      value={choices.selectedTheme}
      onValueChange={choices.setTheme}
      changeThemeLabel={t('common.shared.changeTheme')}
      disabled={choices.isSaving}
      groups={[
        { label: t('workspace.theme.bundledThemes'), options: BUNDLED_THEME_CHOICES },
        { label: t('workspace.theme.customThemes'), options: customChoices },
      ]}
      beforeThemes={small && <ModeChoice project={project} choices={choices} />}
      afterThemes={
        <>
          <DropdownMenuSeparator />
          <DropdownMenuItem
            disabled={choices.isSaving || isImporting}
            closeOnClick={false}
            onClick={importTheme}
          >
            <HugeiconsIcon icon={Download01Icon} size={16} strokeWidth={1.5} aria-hidden="true" />
            {t('workspace.theme.customTheme.import')}
          </DropdownMenuItem>
        </>
      }
    />
  )
}

/**
 * In the order they are shown. `as const` keeps each name a literal type, which makes the text key
 * built from it below one of three known keys and not just a string.
 */
const modes = [
  ['system', ComputerIcon],
  ['light', Sun03Icon],
  ['dark', Moon02Icon],
] as const

type ModeChoiceProps = {
  readonly project: OpenProject | undefined
  /**
   * Passed down, not read by a second call of the hook, so that the whole menu works with the same
   * values.
   */
  readonly choices: ReturnType<typeof useProjectAppearance>
}

/**
 * The checkbox needs a project, while the mode can also be set without one. Ticking it changes
 * where later choices of mode and theme are stored. Its entries keep the menu open, so several
 * things can be set in one go.
 */
function ModeChoice({ project, choices }: ModeChoiceProps) {
  const { t } = useTranslation()
  // `appearance` is already the one in force, the project's own or the workspace's, and `setMode`
  // writes back to that same place.
  const { appearance, isSaving, setMode, setProjectOverride } = choices
  const modeTitle = t('workspace.theme.mode.title')
  return (
    <>
      <DropdownMenuCheckboxItem
        checked={project?.appearance_override_enabled === 1}
        onCheckedChange={setProjectOverride}
        disabled={!project || isSaving}
        closeOnClick={false}
      >
        {t('workspace.theme.projectAppearance.title')}
      </DropdownMenuCheckboxItem>
      <DropdownMenuSeparator />
      <DropdownMenuRadioGroup
        aria-label={modeTitle}
        value={appearance.mode}
        onValueChange={(mode: AppearanceMode) => setMode(mode)}
      >
        <DropdownMenuLabel>{modeTitle}</DropdownMenuLabel>
        {modes.map(([mode, icon]) => (
          <DropdownMenuRadioItem key={mode} value={mode} disabled={isSaving} closeOnClick={false}>
            <HugeiconsIcon icon={icon} size={16} strokeWidth={1.5} aria-hidden="true" />
            {t(`workspace.theme.mode.${mode}`)}
          </DropdownMenuRadioItem>
        ))}
      </DropdownMenuRadioGroup>
      <DropdownMenuSeparator />
    </>
  )
}
