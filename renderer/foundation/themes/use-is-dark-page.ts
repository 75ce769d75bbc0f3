/*
 * Tells a component whether the root element's data-appearance is dark, re-rendering it when that
 * flips.
 */
import { useSyncExternalStore } from 'react'
import { subscribeToThemeChanges } from '../kit/watch/theme-changes'

const isDarkPage = () => document.documentElement.dataset.appearance === 'dark'

export const useIsDarkPage = () => useSyncExternalStore(subscribeToThemeChanges, isDarkPage)
