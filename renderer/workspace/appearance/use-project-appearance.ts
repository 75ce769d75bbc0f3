/*
 * Works out which appearance is in force and stores changes to it in the right place. A project
 * with its override on keeps its choices in its own columns; otherwise they go to the atoms of the
 * workspace. Mode and theme changes both build a whole selection and pass through `apply`, which
 * picks the place. Switching the override is stored separately, since it decides that place.
 */
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import {
  customThemesQueryOptions,
  useCustomThemes,
} from '@pages/foundation/data/preferences/custom-themes'
import { projectKeys } from '@pages/foundation/data/projects/project-keys'
import { useUpdateProject } from '@pages/foundation/data/projects/projects'
import type { WindowApi } from '@pages/foundation/data/window-api'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import {
  globalSelectedThemeAtom,
  globalThemeAppearanceAtom,
  selectedFontAtom,
  selectedTitleFontAtom,
} from '@pages/foundation/preferences/interface-preferences'
import { systemPrefersDarkAtom } from '@pages/foundation/themes/system-prefers-dark'
import { useIsMutating, useQueryClient } from '@tanstack/react-query'
import {
  type AppearanceMode,
  type AppearanceSelection,
  normalizeAppearanceSelection,
  projectAppearanceSelection,
  themeIdForAppearance,
  withTheme,
} from '@themes/theme/appearance'
import { useAtom, useAtomValue } from 'jotai'
import { useSelectedTheme } from './use-selected-theme'

/**
 * The answer wraps the single project in `projects`. The cache holds this same shape, so writes to
 * it below must keep the wrapper.
 */
type ProjectAnswer = Awaited<ReturnType<WindowApi['getProjectById']>>
export type OpenProject = ProjectAnswer['projects']

/** Themes as the writer has chosen them: for the whole workspace, or for this project alone. */
export function useProjectAppearance(project: OpenProject | undefined) {
  const client = useQueryClient()
  const { mutate: updateProject } = useUpdateProject()
  const selectedTheme = useSelectedTheme()
  const [globalThemeId, setGlobalThemeId] = useAtom(globalSelectedThemeAtom)
  const [globalSelection, setGlobalSelection] = useAtom(globalThemeAppearanceAtom)
  const font = useAtomValue(selectedFontAtom)
  const titleFont = useAtomValue(selectedTitleFontAtom)
  const { data: customThemes } = useCustomThemes()
  const systemDark = useAtomValue(systemPrefersDarkAtom)

  // The column is a number, and a missing project compares as false, so the workspace applies
  // then.
  const isOwn = project?.appearance_override_enabled === 1
  // An empty stored theme id falls back to the theme now selected.
  const globalAppearance = normalizeAppearanceSelection(
    globalSelection,
    globalThemeId || selectedTheme,
    customThemes,
  )
  const appearance = isOwn ? projectAppearanceSelection(project, customThemes) : globalAppearance
  // Counts the running updates of this project by the id in their variables. Saving another
  // project blocks nothing here, and without a project this is false.
  const isSaving =
    useIsMutating({
      mutationKey: ['updateProject'],
      predicate: ({ state }) =>
        project !== undefined &&
        (state.variables as { id?: number } | undefined)?.id === project.id,
    }) > 0

  // The theme id is stored beside the selection, worked out for the side that the mode and the
  // system call for. For the workspace, setting two atoms is all there is to it.
  const apply = (selection: AppearanceSelection) => {
    if (isSaving) return
    const theme = themeIdForAppearance(selection, systemDark)
    if (!isOwn) {
      setGlobalSelection(selection)
      setGlobalThemeId(theme)
      return
    }
    const changes = { ...toColumns(selection), appearance_theme: theme }
    const queryKey = projectKeys.project(project.id)
    // Written before the update is sent, so that the choice shows at once. An answer that is not
    // cached yet stays absent, as there is nothing to merge the changes into.
    client.setQueryData<ProjectAnswer>(
      queryKey,
      known => known && { ...known, projects: { ...known.projects, ...changes } },
    )
    updateProject(
      { id: project.id, ...changes },
      {
        // The cache already holds the refused values, so reporting alone would leave them on
        // screen.
        onError: error => {
          reportFailure(error)
          void refreshAfter(client, 'projectUpdateFailed', { projectId: project.id })
        },
      },
    )
  }

  // Switching off stores only the flag, so the project's own choices stay in their columns and
  // return when it is switched on again. Switched on for the first time, with neither mode nor
  // theme stored, the project starts from the appearance in force, and its look does not jump.
  const setProjectOverride = (isOn: boolean) => {
    if (!project || isSaving) return
    const hasOwn = Boolean(project.appearance_mode || project.appearance_theme)
    const chosen = hasOwn ? projectAppearanceSelection(project, customThemes) : appearance
    // Fonts are filled in one by one: a project that has a font but no title font keeps the first
    // and takes the second from the workspace.
    const changes = isOn
      ? {
          appearance_override_enabled: 1,
          appearance_theme: themeIdForAppearance(chosen, systemDark),
          appearance_font: project.appearance_font || font,
          appearance_title_font: project.appearance_title_font || titleFont,
          ...toColumns(chosen),
        }
      : { appearance_override_enabled: 0 }
    updateProject(
      { id: project.id, ...changes },
      {
        // Nothing was written ahead here, so a failure needs no refresh, and the cache takes the
        // stored answer as it is.
        onSuccess: answer => client.setQueryData(projectKeys.project(project.id), answer),
        onError: reportFailure,
      },
    )
  }

  return {
    appearance,
    isSaving,
    globalAppearance,
    globalTheme: themeIdForAppearance(globalAppearance, systemDark),
    systemDark,
    selectedTheme,
    // Keeps both themes, so going from light to dark and back finds the earlier light theme again.
    setMode: (mode: AppearanceMode) => apply({ ...appearance, mode }),
    setTheme: (themeId: string) => {
      // a theme that has just been made is in none of the lists that were rendered
      const themes = client.getQueryData(customThemesQueryOptions.queryKey)
      // Starts from the appearance in force, so what the new theme does not touch is carried over.
      apply(withTheme(appearance, themeId, systemDark, themes))
    },
    setProjectOverride,
  }
}

/**
 * The theme of the moment is left out, because it also depends on whether the system is dark;
 * callers add it themselves.
 */
const toColumns = ({ mode, lightTheme, darkTheme }: AppearanceSelection) => ({
  appearance_mode: mode,
  appearance_light_theme: lightTheme,
  appearance_dark_theme: darkTheme,
})
