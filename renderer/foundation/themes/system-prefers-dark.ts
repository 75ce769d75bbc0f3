/*
 * Holds whether the system prefers dark: read at load, then kept up to date while something
 * subscribes to the atom.
 */
import { atom } from 'jotai'
import { prefersDark } from './stored-theme'

/** Follows the system's colour scheme while mounted. */
export const systemPrefersDarkAtom = atom(typeof window !== 'undefined' && prefersDark())
systemPrefersDarkAtom.onMount = set => {
  const scheme = window.matchMedia('(prefers-color-scheme: dark)')
  const follow = () => set(scheme.matches)
  // Catches a change made before anything listened.
  follow()
  scheme.addEventListener('change', follow)
  return () => scheme.removeEventListener('change', follow)
}
