import { storedAtom } from '../preferences/stored-atom'

/** What writers picked last, latest first, for the pickers that offer it again. */
export const recentTextColorsAtom = storedAtom<string[]>('editor-recent-text-colors', [])
export const recentHighlightColorsAtom = storedAtom<string[]>('editor-recent-highlight-colors', [])
export const recentIconsAtom = storedAtom<string[]>('icon-picker-recent-icons', [])
export const recentMarksAtom = storedAtom<string[]>('mark-picker-recent-marks', [])

export type ColorAction = { readonly type: 'text' | 'highlight'; readonly color: string | null }

export const lastColorActionAtom = storedAtom<ColorAction | null>('editor-last-color-action', null)
