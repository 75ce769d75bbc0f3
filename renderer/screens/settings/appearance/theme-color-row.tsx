/*
 * Shows one colour of a theme as a labelled button inside a colour picker. The given value is
 * turned into hex for the picker, and what is picked is normalized again before it goes to
 * `onChange` together with the token. The row has no state of its own, so its value changes only
 * when the parent passes a new one.
 */
import { Button } from '@pages/foundation/kit/button'
import { ColorPicker } from '@pages/foundation/kit/color/color-picker'
import { ColorSwatch } from '@pages/foundation/kit/color/color-swatch'
import { useTranslation } from '@pages/foundation/texts/translate'
import { normalizeThemeColor, themeColorToHex } from '@themes/color/read-color'
import type { ThemeTokenKey } from '@themes/theme/theme-tokens'
import { memo } from 'react'

export type ColorToken = Exclude<ThemeTokenKey, 'radius'>

type ThemeColorRowProps = {
  readonly token: ColorToken
  readonly value: string
  /** The colour of the untouched theme. */
  readonly baseValue: string
  /**
   * Gets the token too, so one function can serve all rows. It must stay the same between renders,
   * or the memo has no effect.
   */
  readonly onChange: (token: ColorToken, color: string) => void
}

/** Memoized: each step of a drag in one row would render all the others. */
export const ThemeColorRow = memo(({ token, value, baseValue, onChange }: ThemeColorRowProps) => {
  const { t } = useTranslation()
  // A colour that can't be normalized becomes the base colour. Previews come through here as well,
  // so the theme follows the picker before the choice is final.
  const pick = (hex = '') => onChange(token, normalizeThemeColor(hex) ?? baseValue)
  return (
    <ColorPicker
      value={themeColorToHex(value)}
      defaultColor={themeColorToHex(baseValue)}
      align="end"
      onChange={pick}
      onPreviewChange={pick}
      onReset={() => onChange(token, baseValue)}
    >
      {shown => (
        <Button
          variant="ghost"
          pressFeedback="none"
          data-testid={`theme-color-row-${token}`}
          className="w-full justify-between px-2 font-normal text-foreground"
          tooltip={t(`workspace.theme.tokens.${token}.description`)}
          tooltipPosition="right"
          tooltipClassName="max-w-64"
        >
          <span className="truncate">{t(`workspace.theme.tokens.${token}.label`)}</span>
          <ColorSwatch color={shown} className="w-8" />
        </Button>
      )}
    </ColorPicker>
  )
})
