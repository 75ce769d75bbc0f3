/*
 * Puts together the theme section of the settings: the actions in its header, the preview, the
 * colours, the mode switch and the option rows. A single draft from `useThemeDraft` is handed to
 * the actions and editors, so an edit made in one shows in the others. Choosing a theme or a mode
 * goes through `useProjectAppearance` instead and doesn't pass through the draft.
 */
import { useCustomThemes } from '@pages/foundation/data/preferences/custom-themes'
import { useProjects } from '@pages/foundation/data/projects/projects'
import { Button } from '@pages/foundation/kit/button'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { ThemeDropdown } from '@pages/workspace/appearance/theme-dropdown'
import { useProjectAppearance } from '@pages/workspace/appearance/use-project-appearance'
import { useShownTheme } from '@pages/workspace/appearance/use-selected-theme'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { SettingRow } from '@pages/workspace/settings/setting-row'
import { SettingsSection } from '@pages/workspace/settings/settings-section'
import { CustomThemeActions } from './custom-theme-actions'
import { ThemePreview } from './preview/theme-preview'
import { SaveThemeAsNewMenu } from './save-theme-as-new-menu'
import { ThemeColors, ThemeOptionRows } from './theme-editor'
import { useThemeDraft } from './use-theme-draft'

/**
 * The order is that of the segments on screen. Each value also ends a translation key, as in
 * `workspace.theme.mode.dark`, so a new mode needs a text of its own.
 */
const modes = ['system', 'light', 'dark'] as const

/** Choosing a theme, and changing it into one's own. */
export function ThemeBlock() {
  const { t } = useTranslation()
  // Undefined until the project has loaded, and passed on in that state to the hook below and to
  // the dropdown.
  const project = useProjects(useOpenProjectId()).data?.projects
  const { appearance, setMode, setTheme } = useProjectAppearance(project)
  const customThemes = useCustomThemes()
  const theme = useThemeDraft()
  // The preview combines this id with the options of the draft, so a changed option is visible
  // there before it is saved.
  const shownThemeId = useShownTheme()
  // `theme.discard()` runs while the toast's arguments are being built, so the edits are gone at
  // once, and what it returns becomes the toast's undo. Saving over, exporting and deleting appear
  // only if the theme has a stored custom record. Saving as new is offered for any theme, and
  // `setTheme` then receives the id of the created one.
  const actions = (
    <div className="flex flex-wrap items-center justify-end gap-1">
      {theme.isChanged && (
        <Button
          variant="ghost"
          size="sm"
          // beside it is the button that saves
          onClick={() =>
            toast.success(t('workspace.theme.customTheme.discarded'), { undo: theme.discard() })
          }
        >
          {t('workspace.theme.customTheme.discard')}
        </Button>
      )}
      {theme.custom && <CustomThemeActions theme={theme} stored={theme.custom} />}
      <SaveThemeAsNewMenu theme={theme} onSelect={setTheme} />
      <ThemeDropdown project={project} />
    </div>
  )
  // The load failure gets the whole query, not just its data, and the rest of the section renders
  // whether or not the custom themes could be loaded.
  return (
    <SettingsSection title={t('common.shared.theme')} action={actions}>
      <div className="grid gap-2 pb-4">
        <InlineLoadFailure
          queries={[customThemes]}
          text={t('workspace.theme.customTheme.errors.loadFailed')}
        />
        <ThemePreview themeId={shownThemeId} options={theme.options} />
        <ThemeColors theme={theme} />
      </div>
      <SettingRow
        title={t('workspace.theme.mode.title')}
        description={t('workspace.theme.mode.description')}
      >
        <SegmentedControl
          aria-label={t('workspace.theme.mode.title')}
          options={modes.map(mode => ({ value: mode, label: t(`workspace.theme.mode.${mode}`) }))}
          value={appearance.mode}
          onValueChange={setMode}
        />
      </SettingRow>
      <ThemeOptionRows theme={theme} />
    </SettingsSection>
  )
}
