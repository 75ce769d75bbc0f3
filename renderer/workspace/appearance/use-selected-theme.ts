import { useCustomThemes } from '@pages/foundation/data/preferences/custom-themes'
import { useProjects } from '@pages/foundation/data/projects/projects'
import {
  globalSelectedThemeAtom,
  globalThemeAppearanceAtom,
  selectedThemeAtom,
  themeDraftAtomFamily,
} from '@pages/foundation/preferences/interface-preferences'
import { systemPrefersDarkAtom } from '@pages/foundation/themes/system-prefers-dark'
import {
  normalizeAppearanceSelection,
  projectAppearanceSelection,
  themeIdForAppearance,
  themeToShow,
} from '@themes/theme/appearance'
import { CUSTOM_DRAFT_THEME_ID } from '@themes/theme/theme-names'
import { useAtomValue } from 'jotai'
import { useOpenProjectId } from '../open-project'

/** The theme of the open project, or else of the workspace. Until the project is read, the last one stays. */
export function useSelectedTheme(): string {
  const projectId = useOpenProjectId()
  const { data, isPending } = useProjects(projectId)
  const { data: customThemes } = useCustomThemes()
  const systemDark = useAtomValue(systemPrefersDarkAtom)
  const globalTheme = useAtomValue(globalSelectedThemeAtom)
  const globalSelection = useAtomValue(globalThemeAppearanceAtom)
  const lastTheme = useAtomValue(selectedThemeAtom)
  if (projectId && isPending) return lastTheme
  const project = data?.projects
  const selection =
    project?.appearance_override_enabled === 1
      ? projectAppearanceSelection(project, customThemes)
      : normalizeAppearanceSelection(globalSelection, globalTheme, customThemes)
  return customThemes
    ? themeToShow(selection, systemDark, customThemes)
    : themeIdForAppearance(selection, systemDark)
}

/** The selected theme, or the draft of the theme editor while it is changing that theme. */
export function useShownTheme(): string {
  const selected = useSelectedTheme()
  return useAtomValue(themeDraftAtomFamily(selected)) ? CUSTOM_DRAFT_THEME_ID : selected
}
