import { readFileSync } from 'node:fs'
import { PRESET_COLORS } from '@pages/foundation/kit/color/preset-colors'
import { getColorContrast } from '@themes/color/contrast'
import { formatOklch, parseOklch } from '@themes/color/read-color'
import { BUNDLED_THEME_IDS } from '@themes/theme/built-in-themes'
import { parseThemeTokens } from '@themes/theme/theme-tokens'
import { expect, test } from 'vitest'
import { readBuiltInTokens } from '../../../packages/themes/src/testing/built-in-tokens'

const read = (path: string) => readFileSync(new URL(path, import.meta.url), 'utf8')
const themes = read('../../../packages/themes/src/built-in-themes.css')
const badge =
  /\.tag-badge \{[^}]*\(--chip\) (\d+)%[^}]*\(--chip-ink\) (\d+)%\) l calc\(c \* ([\d.]+)/
const [fillPercent, inkPercent, chromaFactor] = badge.exec(read('tags.css'))!.slice(1).map(Number)

/** As `color-mix(in oklab, …)` does it. */
function mix(color: string, other: string, shareOfOther: number): string {
  const [a, b] = [color, other].map(each => {
    const [lightness, chroma, hue] = parseOklch(each)!.channels
    const angle = (hue * Math.PI) / 180
    return [lightness, chroma * Math.cos(angle), chroma * Math.sin(angle)]
  })
  const [lightness, x, y] = a!.map((value, at) => value + (b![at]! - value) * shareOfOther)
  return formatOklch([lightness!, Math.hypot(x!, y!), (Math.atan2(y!, x!) * 180) / Math.PI + 360])
}

function textColor(color: string, ink: string): string {
  const [lightness, chroma, hue] = parseOklch(mix(color, ink, inkPercent! / 100))!.channels
  return formatOklch([lightness, chroma * chromaFactor!, hue])
}

test.each([
  ['page', 'background', 'foreground'],
  ['file tree', 'sidebar-background', 'foreground'],
  ['concept tree', 'secondary-sidebar', 'secondary-sidebar-foreground'],
] as const)('a tag of any colour can be read in the %s of every theme', (_, surface, text) => {
  const faint = BUNDLED_THEME_IDS.flatMap(id => {
    const theme = parseThemeTokens(readBuiltInTokens(themes, id))
    const ink = parseOklch(theme[text])!.channels[0] > 0.6 ? '#ffffff' : '#000000'
    return PRESET_COLORS.flatMap(color => {
      const fill = mix(theme[surface], color, fillPercent! / 100)
      const contrast = getColorContrast(textColor(color, ink), fill)
      return contrast < 4.5 ? `${id} ${color}: ${contrast.toFixed(2)}` : []
    })
  })
  expect(faint).toEqual([])
})
