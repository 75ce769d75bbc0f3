/*
 * Lets the writer pick a theme and choose between the system, light and dark modes. Both rows work
 * from the record of the open project: the dropdown receives it directly, while the mode goes
 * through `useProjectAppearance`, which hands back the current appearance and the setter.
 */
import { useProjects } from '@pages/foundation/data/projects/projects'
import { SegmentedControl } from '@pages/foundation/kit/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'
import { ThemeDropdown } from '@pages/workspace/appearance/theme-dropdown'
import { useProjectAppearance } from '@pages/workspace/appearance/use-project-appearance'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { SettingRow } from '@pages/workspace/setting-row'

/**
 * Each entry is both the value passed to `setMode` and the last part of a translation key, so a
 * new mode also needs its text.
 */
const modes = ['system', 'light', 'dark'] as const

export function ThemeChoice() {
  const { t } = useTranslation()
  const project = useProjects(useOpenProjectId()).data?.projects
  const { appearance, setMode } = useProjectAppearance(project)
  return (
    <>
      <SettingRow title={t('common.shared.theme')} description={t('workspace.theme.description')}>
        <ThemeDropdown project={project} />
      </SettingRow>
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
    </>
  )
}
