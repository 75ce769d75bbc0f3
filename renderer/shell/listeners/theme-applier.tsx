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
  themeDraftAtomFamily,
} from '@pages/foundation/preferences/interface-preferences'
import { applyThemeAttributes } from '@pages/foundation/themes/stored-theme'
import { useSelectedTheme, useShownTheme } from '@pages/workspace/appearance/use-selected-theme'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { isDarkSurface } from '@themes/color/dark-surface'
import { appearanceFromThemeId } from '@themes/theme/appearance'
import { bundledThemeOptions } from '@themes/theme/built-in-themes'
import { customThemeId } from '@themes/theme/theme-names'
import { DEFAULT_THEME_OPTIONS, type ThemeOptions } from '@themes/theme/theme-options'
import { useAtom, useAtomValue, useSetAtom } from 'jotai'
import { useLayoutEffect } from 'react'

/** Gives the document the theme and fonts of the open project, or else those of the workspace. */
export function ThemeApplier() {
  useWorkspaceAppearance()
  useChosenFonts()
  useDocumentTheme()
  useDocumentFont('--app-interface-font', useAtomValue(selectedFontAtom))
  useDocumentFont('--app-title-font', useAtomValue(selectedTitleFontAtom))
  return null
}

/** Workspaces from before the appearance modes have only a theme. */
function useWorkspaceAppearance() {
  const { data: customThemes } = useCustomThemes()
  const globalTheme = useAtomValue(globalSelectedThemeAtom)
  const [globalSelection, setGlobalSelection] = useAtom(globalThemeAppearanceAtom)
  useLayoutEffect(() => {
    if (globalSelection || !customThemes) return
    setGlobalSelection(appearanceFromThemeId(globalTheme, customThemes))
  }, [globalSelection, globalTheme, customThemes, setGlobalSelection])
}

function useChosenFonts() {
  const projectId = useOpenProjectId()
  const project = useProjects(projectId).data?.projects
  const globalFont = useAtomValue(globalSelectedFontAtom)
  const globalTitleFont = useAtomValue(globalSelectedTitleFontAtom)
  const setFont = useSetAtom(selectedFontAtom)
  const setTitleFont = useSetAtom(selectedTitleFontAtom)
  const isOwn = project?.appearance_override_enabled === 1
  const font = isOwn ? project.appearance_font : globalFont
  const titleFont = isOwn ? project.appearance_title_font : globalTitleFont
  const isKnown = !projectId || project !== undefined
  useLayoutEffect(() => {
    if (!isKnown) return
    if (font) setFont(font)
    if (titleFont) setTitleFont(titleFont)
  }, [isKnown, font, titleFont, setFont, setTitleFont])
}

function useDocumentTheme() {
  const selectedTheme = useSelectedTheme()
  const theme = useShownTheme()
  const rememberTheme = useSetAtom(selectedThemeAtom)
  const { data: customThemes } = useCustomThemes()
  const draft = useAtomValue(themeDraftAtomFamily(selectedTheme))
  const font = useAtomValue(selectedFontAtom)
  const titleFont = useAtomValue(selectedTitleFontAtom)

  useLayoutEffect(() => {
    const custom = customThemes?.find(({ slug }) => customThemeId(slug) === selectedTheme)
    const options = {
      ...DEFAULT_THEME_OPTIONS,
      ...(draft?.options ?? custom?.options ?? bundledThemeOptions(selectedTheme)),
    }
    rememberTheme(selectedTheme)
    rememberOptions(options)
    // while a theme is edited, menus go with the words: those are changed after the page
    const changedWords = draft?.tokens.foreground
    const isDark = changedWords
      ? !isDarkSurface(changedWords)
      : appearanceFromThemeId(selectedTheme, customThemes).mode === 'dark'
    const appearance = isDark ? 'dark' : 'light'
    const root = document.documentElement
    const isSwitching = root.dataset.theme !== theme || root.dataset.appearance !== appearance
    // This class disables transitions, so that a new theme shows at once.
    root.classList.toggle('theme-switching', isSwitching)
    applyThemeAttributes({ theme, font, titleFont, ...options })
    root.dataset.appearance = appearance
    if (isSwitching) {
      getComputedStyle(root).getPropertyValue('color')
      root.classList.remove('theme-switching')
    }
  }, [selectedTheme, theme, draft, font, titleFont, customThemes, rememberTheme])
}

/** A font that is not in the catalogue, such as a removed one, leaves the default of the styles. */
function useDocumentFont(property: string, fontId: string) {
  const stack = useFontCatalogue().find(({ id }) => id === fontId)?.variable ?? ''
  useLayoutEffect(
    () => document.documentElement.style.setProperty(property, stack),
    [property, stack],
  )
}

/** For the next start, whose first frame is rendered before the settings are loaded. */
function rememberOptions({ grainy, rounded, sidebarItemBorders }: ThemeOptions) {
  localStorage.setItem('themeGrainy', JSON.stringify(grainy))
  localStorage.setItem('themeRounded', JSON.stringify(rounded))
  localStorage.setItem('themeSidebarItemBorders', JSON.stringify(sidebarItemBorders))
}
