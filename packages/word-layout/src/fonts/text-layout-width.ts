import { remember } from '../utils'
import type { FontChoice, WidthFunction } from './measurer'

/** The two operations needed of a package that measures text on a canvas. */
export type TextLayoutPackage<Prepared> = Readonly<{
  prepareWithSegments: (text: string, font: string, options: { whiteSpace: 'pre-wrap' }) => Prepared
  measureNaturalWidth: (prepared: Prepared) => number
}>

const PIXELS_PER_POINT = 96 / 72

/** Letters of these scripts join, change their shape or carry marks: they are measured together. */
const SHAPED = /[\u0300-\u036f\u0590-\u1dff\u2200-\uffff]/

const isSame = (a: FontChoice, b: FontChoice) =>
  a.name === b.name && a.size === b.size && a.bold === b.bold && a.italic === b.italic

/**
 * Other letters are measured alone, each once: Word does not kern by default, and a novel has tens of
 * thousands of different words. `fontFamilies` gives the CSS family list to measure a Word font with,
 * where it has another name.
 */
export function measureWithTextLayout<Prepared>(
  layout: TextLayoutPackage<Prepared>,
  { fontFamilies }: { fontFamilies?: ReadonlyMap<string, string> } = {},
): WidthFunction {
  const addFont = (choice: FontChoice) => {
    const { name, size, bold, italic } = choice
    const family = fontFamilies?.get(name) ?? `"${name.replace(/["\\]/g, '\\$&')}"`
    const font = `${italic ? 'italic ' : ''}${bold ? 'bold ' : ''}${size * PIXELS_PER_POINT}px ${family}`
    const widths = new Map<string, number>()
    const widthOf = (piece: string) =>
      remember(widths, piece, () => {
        const prepared = layout.prepareWithSegments(piece, font, { whiteSpace: 'pre-wrap' })
        return layout.measureNaturalWidth(prepared) / PIXELS_PER_POINT
      })
    fonts.push({ choice, widthOf })
    return widthOf
  }
  // a few in a book: to compare them takes less time than to write a key for every word
  const fonts: { readonly choice: FontChoice; readonly widthOf: (piece: string) => number }[] = []
  return (text, choice) => {
    const widthOf = fonts.find(font => isSame(font.choice, choice))?.widthOf ?? addFont(choice)
    if (SHAPED.test(text)) return widthOf(text)
    let width = 0
    for (const letter of text) width += widthOf(letter)
    return width
  }
}
