import { readDataUrl } from '@pages/foundation/kit/read-data-url'
import { splitFontFamilies } from '@shared/typography/font-names'
import { fontNamesIn } from './custom-fonts'
import { bytesOfDataUrl, readPublicationAsset } from './read-asset'
import { isVariableFont, makeStaticFont } from './static-font'

/** Those of text, of the heads of tables, and of bold words. */
const COMMON_WEIGHTS = [400, 600, 700]

/**
 * The `@font-face` rules of this page for some families, with their files inlined. A font comes in a
 * file for each script, and only those that hold a character of the text are taken. Variable fonts
 * become one font for each weight.
 */
export async function collectFontFaces(
  fontLists: readonly string[],
  text: string,
  weights: readonly number[] = [],
): Promise<string> {
  await import('@pages/foundation/styles/writing-fonts.css')
  const names = fontNamesIn(fontLists)
  const codePoints = [...new Set(`a${text}`)].map(character => character.codePointAt(0)!)
  const rules = [...document.styleSheets]
    .flatMap(sheet => [...sheet.cssRules])
    .filter(rule => rule instanceof CSSFontFaceRule)
    .filter(({ style }) => names.has(splitFontFamilies(style.fontFamily)[0]?.toLowerCase() ?? ''))
    .filter(({ style }) => coversAny(style.getPropertyValue('unicode-range'), codePoints))
  const allWeights = [...new Set([...COMMON_WEIGHTS, ...weights])]
  const faces = await Promise.all(rules.map(rule => inlineFile(rule, allWeights)))
  return faces.flat().join('\n')
}

function coversAny(unicodeRange: string, codePoints: readonly number[]): boolean {
  const ranges = [...unicodeRange.matchAll(/U\+([\da-f]+)(?:-([\da-f]+))?/gi)].map(
    ([, from, to = from]) => [from, to].map(hex => Number.parseInt(hex!, 16)),
  )
  return (
    ranges.length === 0 ||
    ranges.some(([from, to]) => codePoints.some(point => point >= from! && point <= to!))
  )
}

async function inlineFile(rule: CSSFontFaceRule, weights: readonly number[]): Promise<string[]> {
  const { style, parentStyleSheet, cssText } = rule
  const src = style.getPropertyValue('src')
  // of several formats, the first is the one that this browser reads
  const address = /url\("([^"]+)"\)/.exec(src)?.[1]
  if (!address) return [cssText]
  const data = await readPublicationAsset(
    new URL(address, parentStyleSheet?.href ?? document.baseURI).href,
  )
  const faceOf = (source: string) =>
    cssText
      .replace(src, () => `url("${source}")`)
      .replace('font-display: swap', 'font-display: block')
  const file = bytesOfDataUrl(data)
  if (!isVariableFont(file)) return [faceOf(data)]
  // the writer's own fonts are declared with one weight, also when their files know more
  const isDeclaredVariable = style.fontWeight.includes(' ')
  const family = splitFontFamilies(style.fontFamily)[0]!.replace(/ Variable$/, '')
  const slant = style.fontStyle === 'italic' ? 'Italic' : ''
  const faces: string[] = []
  for (const weight of isDeclaredVariable ? weights : [Number(style.fontWeight)]) {
    const name = `${family.replaceAll(' ', '')}-${weight}${slant}`
    const font = new Blob([makeStaticFont(file, weight, name)])
    faces.push(faceOf(await readDataUrl(font)).replace(style.fontWeight, String(weight)))
  }
  return faces
}
