import { remember } from '../utils'
import type { WidthFunction } from './measurer'

/** The two operations needed of a package that measures text on a canvas. */
export type TextLayoutPackage<Prepared> = Readonly<{
  prepareWithSegments: (text: string, font: string, options: { whiteSpace: 'pre-wrap' }) => Prepared
  measureNaturalWidth: (prepared: Prepared) => number
}>

const PIXELS_PER_POINT = 96 / 72

/** `fontFamilies` gives the CSS family list to measure a Word font with, where it has another name. */
export function measureWithTextLayout<Prepared>(
  layout: TextLayoutPackage<Prepared>,
  { fontFamilies }: { fontFamilies?: ReadonlyMap<string, string> } = {},
): WidthFunction {
  const widths = new Map<string, number>()
  return (text, { name, size, bold, italic }) => {
    const family = fontFamilies?.get(name) ?? `"${name.replace(/["\\]/g, '\\$&')}"`
    const font = `${italic ? 'italic ' : ''}${bold ? 'bold ' : ''}${size * PIXELS_PER_POINT}px ${family}`
    return remember(widths, `${font}\n${text}`, () => {
      const prepared = layout.prepareWithSegments(text, font, { whiteSpace: 'pre-wrap' })
      return layout.measureNaturalWidth(prepared) / PIXELS_PER_POINT
    })
  }
}
