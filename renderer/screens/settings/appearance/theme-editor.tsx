/*
 * Renders the controls that change a theme: a grid of colour rows, a few switches and a slider for
 * the radius. Both components read from the same `EditedTheme` and write back through its
 * `setToken` and `setOption`. The only state kept here is whether the full list of colours is
 * open.
 */
import { Button } from '@pages/foundation/kit/button'
import { RangeInput } from '@pages/foundation/kit/fields/range-input'
import { Switch } from '@pages/foundation/kit/fields/switch'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingRow } from '@pages/workspace/settings/setting-row'
import { THEME_TOKEN_KEYS } from '@themes/theme/theme-tokens'
import { useCallback, useLayoutEffect, useRef, useState } from 'react'
import { radiusFromPixels, radiusInPixels } from './read-theme-tokens'
import { type ColorToken, ThemeColorRow } from './theme-color-row'
import type { EditedTheme } from './use-theme-draft'

const LEADING_TOKENS: readonly ColorToken[] = ['background', 'shell-background', 'primary']
/**
 * A set keeps the first occurrence, so the leading colours stay on top in their order and aren't
 * repeated when the full list names them again. A repeated token would give two rows the same key.
 */
const ALL_TOKENS = [
  ...new Set([...LEADING_TOKENS, ...THEME_TOKEN_KEYS.filter(token => token !== 'radius')]),
]

type ThemeEditorProps = { readonly theme: EditedTheme }

export function ThemeColors({ theme }: ThemeEditorProps) {
  const { t } = useTranslation()
  const [showsAll, setShowsAll] = useState(false)
  // `setToken` is new in each render and builds on the tokens of that render. Calling an old one
  // would write old values back over later changes, so the newest theme is kept here.
  const latest = useRef(theme)
  // Without a dependency list this runs after each commit, before the browser paints.
  useLayoutEffect(() => {
    latest.current = theme
  })
  // Stays the same function for the life of the component, which lets the memoized rows skip a
  // render when their own colours haven't changed.
  const setColor = useCallback(
    (token: ColorToken, color: string) => latest.current.setToken(token, color),
    [],
  )
  return (
    <div className="-mx-2 grid justify-items-start gap-1">
      <div className="grid w-full grid-cols-[repeat(auto-fill,minmax(13rem,1fr))] gap-x-4">
        {(showsAll ? ALL_TOKENS : LEADING_TOKENS).map(token => (
          <ThemeColorRow
            key={token}
            token={token}
            value={theme.tokens[token]}
            baseValue={theme.baseTokens[token]}
            onChange={setColor}
          />
        ))}
      </div>
      <Button variant="ghost" size="sm" className="px-2" onClick={() => setShowsAll(!showsAll)}>
        {t(showsAll ? 'workspace.theme.fewerColours' : 'workspace.theme.allColours')}
        <Glyph name="chevronDown" className={showsAll ? 'rotate-180' : undefined} />
      </Button>
    </div>
  )
}

const SWITCHES = ['grainy', 'sidebarItemBorders', 'rounded'] as const

/**
 * The slider works in whole pixels from 0 to 24 and converts in both directions. Turning `rounded`
 * off only disables it: the radius token keeps its value.
 */
export function ThemeOptionRows({ theme }: ThemeEditorProps) {
  const { t } = useTranslation()
  return (
    <>
      {SWITCHES.map(option => (
        <SettingRow
          key={option}
          title={t(`workspace.theme.options.${option}.label`)}
          description={t(`workspace.theme.options.${option}.description`)}
        >
          <Switch
            aria-label={t(`workspace.theme.options.${option}.label`)}
            checked={theme.options[option]}
            onCheckedChange={isOn => theme.setOption(option, isOn)}
          />
        </SettingRow>
      ))}
      <SettingRow
        testId="theme-radius"
        title={t('workspace.theme.tokens.radius.label')}
        description={t('workspace.theme.tokens.radius.description')}
      >
        <RangeInput
          className="w-64"
          ariaLabel={t('workspace.theme.tokens.radius.label')}
          min={0}
          max={24}
          step={1}
          suffix="px"
          disabled={!theme.options.rounded}
          value={radiusInPixels(theme.tokens.radius)}
          onValueChange={pixels => theme.setToken('radius', radiusFromPixels(pixels))}
        />
      </SettingRow>
    </>
  )
}
