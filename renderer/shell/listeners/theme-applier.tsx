import { useCustomThemes } from '@pages/foundation/data/preferences/custom-themes'
import { useProjects } from '@pages/foundation/data/projects/projects'
import { useFontCatalogue } from '@pages/foundation/fonts/use-font-catalogue'
import {
  globalSelectedFontAtom,
  globalSelectedThemeAtom,
  globalSelectedTitleFontAtom,
  globalThemeAppearanceAtom,
  selectedFontAtom,
  selectedThemeAtom,
  selectedTitleFontAtom,
  themeDraftAtom,
} from '@pages/foundation/preferences/interface-preferences'
import { applyThemeAttributes } from '@pages/foundation/themes/stored-theme'
import {
  effectiveThemeIdAtom,
  systemPrefersDarkAtom,
} from '@pages/foundation/themes/theme-in-force'
import { useOpenProjectId } from '@pages/workspace/open-project'
import {
  appearanceFromThemeId,
  normalizeAppearanceSelection,
  projectAppearanceSelection,
  themeIdForAppearance,
} from '@themes/theme/appearance'
import { bundledThemeOptions } from '@themes/theme/built-in-themes'
import { customThemeId } from '@themes/theme/theme-names'
import { DEFAULT_THEME_OPTIONS, type ThemeOptions } from '@themes/theme/theme-options'
import { useAtom, useAtomValue, useSetAtom } from 'jotai'
import { useLayoutEffect } from 'react'

/** Gives the document the theme and fonts of the open project, or else those of the workspace. */
export function ThemeApplier() {
  useChosenTheme()
  useDocumentTheme()
  useDocumentFont('--app-interface-font', useAtomValue(selectedFontAtom))
  useDocumentFont('--app-title-font', useAtomValue(selectedTitleFontAtom))
  return null
}

function useChosenTheme() {
  const projectId = useOpenProjectId()
  const project = useProjects(projectId).data?.projects
  const { data: customThemes } = useCustomThemes()
  const systemDark = useAtomValue(systemPrefersDarkAtom)
  const globalTheme = useAtomValue(globalSelectedThemeAtom)
  const [globalSelection, setGlobalSelection] = useAtom(globalThemeAppearanceAtom)
  const globalFont = useAtomValue(globalSelectedFontAtom)
  const globalTitleFont = useAtomValue(globalSelectedTitleFontAtom)
  const setTheme = useSetAtom(selectedThemeAtom)
  const setFont = useSetAtom(selectedFontAtom)
  const setTitleFont = useSetAtom(selectedTitleFontAtom)

  useLayoutEffect(() => {
    if (globalSelection || !customThemes) return
    setGlobalSelection(appearanceFromThemeId(globalTheme, customThemes))
  }, [globalSelection, globalTheme, customThemes, setGlobalSelection])

  const isOwn = project?.appearance_override_enabled === 1
  const selection = isOwn
    ? projectAppearanceSelection(project, customThemes)
    : normalizeAppearanceSelection(globalSelection, globalTheme, customThemes)
  const theme = themeIdForAppearance(selection, systemDark)
  const font = isOwn ? project.appearance_font : globalFont
  const titleFont = isOwn ? project.appearance_title_font : globalTitleFont
  const isKnown = !projectId || project !== undefined

  // Applied when one of these changes, not on every answer: the writer may have chosen anew meanwhile.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another project applies its own look once
  useLayoutEffect(() => {
    if (!isKnown) return
    setTheme(theme)
    if (font) setFont(font)
    if (titleFont) setTitleFont(titleFont)
  }, [isKnown, project?.id, isOwn, theme, font, titleFont, setTheme, setFont, setTitleFont])
}

function useDocumentTheme() {
  const selectedTheme = useAtomValue(selectedThemeAtom)
  const theme = useAtomValue(effectiveThemeIdAtom)
  const { data: customThemes } = useCustomThemes()
  const draft = useAtomValue(themeDraftAtom)
  const font = useAtomValue(selectedFontAtom)
  const titleFont = useAtomValue(selectedTitleFontAtom)

  useLayoutEffect(() => {
    const custom = customThemes?.find(({ slug }) => customThemeId(slug) === selectedTheme)
    const options = {
      ...DEFAULT_THEME_OPTIONS,
      ...(draft?.baseThemeId === selectedTheme
        ? draft.options
        : (custom?.options ?? bundledThemeOptions(selectedTheme))),
    }
    rememberOptions(options)
    const { mode: appearance } = appearanceFromThemeId(selectedTheme, customThemes)
    const root = document.documentElement
    const isSwitching = root.dataset.theme !== theme || root.dataset.appearance !== appearance
    // While the class is there nothing fades: a new theme is there at once.
    root.classList.toggle('theme-switching', isSwitching)
    applyThemeAttributes({ theme, font, titleFont, ...options })
    root.dataset.appearance = appearance
    if (isSwitching) {
      getComputedStyle(root).getPropertyValue('color')
      root.classList.remove('theme-switching')
    }
  }, [selectedTheme, theme, draft, font, titleFont, customThemes])
}

/** A font that is not in the catalogue, such as a removed one, leaves the default of the styles. */
function useDocumentFont(property: string, fontId: string) {
  const stack = useFontCatalogue().find(({ id }) => id === fontId)?.variable ?? ''
  useLayoutEffect(
    () => document.documentElement.style.setProperty(property, stack),
    [property, stack],
  )
}

/** For the next start, which draws its first frame before anything else is known. */
function rememberOptions({ grainy, rounded, sidebarItemBorders }: ThemeOptions) {
  localStorage.setItem('themeGrainy', JSON.stringify(grainy))
  localStorage.setItem('themeRounded', JSON.stringify(rounded))
  localStorage.setItem('themeSidebarItemBorders', JSON.stringify(sidebarItemBorders))
}
