import type { AppearanceSelection } from '@themes/theme/appearance'
import { atom } from 'jotai'
import { readStoredDraft, type ThemeDraft, themeDraftKey } from '../themes/stored-theme'
import { storedAtom, storedAtomFamily } from './stored-atom'

export type SidebarState = 'open' | 'closed'

export const primarySidebarStateAtom = storedAtom<SidebarState>('primarySidebarState', 'open')
/** Null stands for the width that the sidebar has by itself. */
export const sidebarWidthAtom = storedAtom<number | null>('sidebarWidth', null)
export const currentProjectIdAtom = storedAtom<number | null>('currentProjectId', null)

/** The theme that was shown last, for the next start. `useSelectedTheme` returns the one to show. */
export const selectedThemeAtom = storedAtom('selectedTheme', 'beta')
/** The writer's choice where a project has none of its own. */
export const globalSelectedThemeAtom = storedAtom('globalSelectedTheme', 'beta')
export const globalThemeAppearanceAtom = storedAtom<AppearanceSelection | null>(
  'globalThemeAppearance',
  null,
)

/** What the theme editor has changed in a theme and not saved yet. */
export const themeDraftAtomFamily = storedAtomFamily<string, ThemeDraft | null>(
  themeDraftKey,
  readStoredDraft,
)

export const selectedFontAtom = storedAtom('selectedFont', 'nunito')
export const globalSelectedFontAtom = storedAtom('globalSelectedFont', 'nunito')
export const selectedTitleFontAtom = storedAtom('selectedTitleFont', 'gelasio')
export const globalSelectedTitleFontAtom = storedAtom('globalSelectedTitleFont', 'gelasio')

export const selectedScaleAtom = storedAtom('selectedScale', 1)
export const selectedTextScaleAtom = storedAtom('selectedTextScale', 1)
export const globalSearchOpenAtom = storedAtom('globalSearchOpen', false)

/** A view fills the whole window. */
export const viewFullscreenAtom = atom(false)
/** The editor of the project's calendar is open. */
export const timeSystemEditorOpenAtom = atom(false)
