import { normalizeThemeColor } from '@themes/color/read-color'
import { DEFAULT_THEME_TOKENS } from '@themes/theme/default-tokens'
import {
  isRadiusToken,
  RADIUS_TOKEN_PATTERN,
  THEME_TOKEN_KEYS,
  type ThemeTokenKey,
  type ThemeTokens,
} from '@themes/theme/theme-tokens'

/** A built-in theme exists only as CSS; its tokens are read from an element that carries its id. */
export function readBundledThemeTokens(themeId: string): ThemeTokens {
  const probe = Object.assign(document.createElement('div'), { hidden: true })
  probe.dataset.theme = themeId
  document.body.append(probe)
  const style = getComputedStyle(probe)
  const entries = THEME_TOKEN_KEYS.map(key => [
    key,
    tokenValue(key, style.getPropertyValue(`--${key}`)),
  ])
  probe.remove()
  return Object.fromEntries(entries)
}

/** A value of the style sheet in the form that custom themes store. */
export function tokenValue(token: ThemeTokenKey, css: string): string {
  if (!isRadiusToken(token)) return normalizeThemeColor(css.trim()) ?? DEFAULT_THEME_TOKENS[token]
  // the minifier writes "0.5rem" as ".5rem"
  const radius = css.trim().replace(/^\./, '0.').replace(/^0$/, '0px')
  return RADIUS_TOKEN_PATTERN.test(radius) ? radius : DEFAULT_THEME_TOKENS.radius
}

const PIXELS_PER_REM = 16

export const radiusInPixels = (radius: string) =>
  Math.round(Number.parseFloat(radius) * (radius.endsWith('px') ? 1 : PIXELS_PER_REM))

export const radiusFromPixels = (pixels: number) => `${pixels / PIXELS_PER_REM}rem`
