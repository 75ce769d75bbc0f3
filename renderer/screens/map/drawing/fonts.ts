import { TEXT_DEFAULTS } from '../state/defaults'
import type { MapEditorState } from '../state/map-state'

/** The default font of labels is bundled under the name of its earlier edition. */
export const bundledFamily = (family: string) =>
  family === TEXT_DEFAULTS.fontFamily ? 'Source Serif Pro' : family

export const mapFont = (family: string, size: number, weight = 500) =>
  `${weight} ${size}px ${JSON.stringify(bundledFamily(family))}, serif`

export const PIN_FONT = mapFont('Inter', 12, 600)

/** Never rejects: a family that cannot be loaded is drawn in the fallback. */
export const loadMapFont = (family: string) =>
  document.fonts.load(mapFont(family, 16)).then(
    () => family,
    () => family,
  )

/** A canvas neither waits for a font nor redraws when it arrives. Resolves with whether any was new. */
export async function loadMapFonts({ layers }: MapEditorState): Promise<boolean> {
  const uses = [
    ...layers.text.map(({ fontFamily, text }) => [mapFont(fontFamily, 16), text] as const),
    ...layers.regions.map(each => [mapFont(each.labelFontFamily, 16), each.label] as const),
    [PIN_FONT, undefined] as const,
  ]
  const missing = uses.filter(([font, text]) => !document.fonts.check(font, text))
  await Promise.allSettled(missing.map(([font, text]) => document.fonts.load(font, text)))
  return missing.length > 0
}
