import { CUSTOM_DRAFT_THEME_ID } from '@themes/theme/theme-names'
import { atom } from 'jotai'
import { selectedThemeAtom, themeDraftAtom } from '../preferences/interface-preferences'
import { prefersDark } from './stored-theme'

/** Follows the system's colour scheme while mounted. */
export const systemPrefersDarkAtom = atom(typeof window !== 'undefined' && prefersDark())
systemPrefersDarkAtom.onMount = set => {
  const scheme = window.matchMedia('(prefers-color-scheme: dark)')
  const follow = () => set(scheme.matches)
  follow()
  scheme.addEventListener('change', follow)
  return () => scheme.removeEventListener('change', follow)
}

/** The selected theme, or the draft of the theme editor while it is changing that theme. */
export const effectiveThemeIdAtom = atom(get => {
  const selected = get(selectedThemeAtom)
  return get(themeDraftAtom)?.baseThemeId === selected ? CUSTOM_DRAFT_THEME_ID : selected
})
