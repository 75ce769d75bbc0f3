/*
 * Lays the unsaved changes over the selected theme. The base values come from the custom theme
 * with the selected id, or else from the bundled ones, and the draft is kept in an atom for each
 * theme id. `setToken` and `setOption` both end in `change`, which stores complete sets of values
 * or clears the draft.
 */
import { useCustomThemes } from '@pages/foundation/data/preferences/custom-themes'
import { themeDraftAtomFamily } from '@pages/foundation/preferences/interface-preferences'
import { useSelectedTheme } from '@pages/workspace/appearance/use-selected-theme'
import { bundledThemeOptions, isBundledThemeId } from '@themes/theme/built-in-themes'
import { DEFAULT_THEME_TOKENS } from '@themes/theme/default-tokens'
import { customThemeId, themeDisplayName } from '@themes/theme/theme-names'
import type { ThemeOptions } from '@themes/theme/theme-options'
import { type ThemeTokenKey, type ThemeTokens, withThemeToken } from '@themes/theme/theme-tokens'
import { useAtom } from 'jotai'
import { useMemo } from 'react'
import { readBundledThemeTokens } from './read-theme-tokens'

export type EditedTheme = ReturnType<typeof useThemeDraft>

/**
 * Looks only at the keys of `one`, so the merged values go first: they contain each key of the
 * base. Values are compared strictly, without regard to different spellings of one colour.
 */
const hasSameValues = <Values extends object>(one: Values, other: Values) =>
  Object.entries(one).every(([key, value]) => other[key as keyof Values] === value)

/** The selected theme with the writer's unsaved changes, which the whole window shows at once. */
export function useThemeDraft() {
  const themeId = useSelectedTheme()
  const [draft, setDraft] = useAtom(themeDraftAtomFamily(themeId))
  const custom = useCustomThemes().data?.find(({ slug }) => customThemeId(slug) === themeId)
  const bundledTokens = useMemo(
    () => (isBundledThemeId(themeId) ? readBundledThemeTokens(themeId) : DEFAULT_THEME_TOKENS),
    [themeId],
  )
  const baseTokens = custom?.tokens ?? bundledTokens
  const baseOptions = custom?.options ?? bundledThemeOptions(themeId)
  const tokens: ThemeTokens = { ...baseTokens, ...draft?.tokens }
  const options: ThemeOptions = { ...baseOptions, ...draft?.options }

  const change = (tokens: ThemeTokens, options: ThemeOptions) => {
    // Going back to the base values by hand also removes the draft: `grainy` switched on and off
    // again ends with null, and `isChanged` is false.
    const isUnchanged = hasSameValues(tokens, baseTokens) && hasSameValues(options, baseOptions)
    setDraft(isUnchanged ? null : { tokens, options })
  }
  return {
    themeId,
    name: custom?.name ?? themeDisplayName(themeId.replace(customThemeId(''), '')),
    custom,
    baseTokens,
    tokens,
    options,
    isChanged: draft !== null,
    setToken: (token: ThemeTokenKey, value: string) =>
      change(withThemeToken(tokens, baseTokens, token, value), options),
    setOption: (option: keyof ThemeOptions, isOn: boolean) =>
      change(tokens, { ...options, [option]: isOn }),
    /** Returns what takes that back. */
    discard: () => {
      // The returned function holds the draft of this render, so it can put it back after the atom
      // was cleared. It would replace a draft begun in the meantime.
      setDraft(null)
      return () => setDraft(draft)
    },
  }
}
