import { readDataUrl } from '@pages/foundation/kit/pictures/read-data-url'
import { splitFontFamilies } from '@shared/typography/font-names'
import { fontNamesIn } from './custom-fonts'
import { bytesOfDataUrl, readPublicationAsset } from './read-asset'
import { canBeMadeAnew, makeStaticFont, printsAsDrawings } from './static-font'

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
  const faces = await Promise.all(
    rules.map(rule => inlineFile(rule, allWeights, isThickenedForBold(rule, rules))),
  )
  return faces.flat().join('\n')
}

const BOLD = 600

const heaviestOf = ({ fontWeight }: CSSFontFaceRule['style']) =>
  Number(fontWeight.split(' ').at(-1))

/** Whether the browser makes the bold of a family from this face: it has none, and this is its heaviest. */
function isThickenedForBold({ style }: CSSFontFaceRule, rules: readonly CSSFontFaceRule[]) {
  const siblings = rules.filter(
    other =>
      other.style.fontFamily === style.fontFamily && other.style.fontStyle === style.fontStyle,
  )
  const heaviest = Math.max(...siblings.map(other => heaviestOf(other.style)))
  return heaviest < BOLD && heaviestOf(style) === heaviest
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

async function inlineFile(
  rule: CSSFontFaceRule,
  weights: readonly number[],
  needsBold: boolean,
): Promise<string[]> {
  const { style, parentStyleSheet, cssText } = rule
  const src = style.getPropertyValue('src')
  // of several formats, the first is the one that this browser reads
  const address = /url\("([^"]+)"\)/.exec(src)?.[1]
  if (!address) return [cssText]
  const data = await readPublicationAsset(
    new URL(address, parentStyleSheet?.href ?? document.baseURI).href,
  )
  const faceOf = (source: string, declaredWeight = style.fontWeight) =>
    cssText
      .replace(`font-weight: ${style.fontWeight}`, `font-weight: ${declaredWeight}`)
      .replace('font-display: swap', 'font-display: block')
      .replace(src, () => `url("${source}")`)
  const file = bytesOfDataUrl(data)
  const makeFace = async (weight: number, declaredWeight = String(weight), isThickened = false) => {
    const name = nameOf(style, Number.parseInt(declaredWeight, 10))
    const font = new Blob([makeStaticFont(file, weight, name, isThickened)])
    return faceOf(await readDataUrl(font), declaredWeight)
  }
  try {
    if (!canBeMadeAnew(file)) return [faceOf(data)]
    const ownWeights = style.fontWeight.includes(' ') ? weights : [Number(style.fontWeight)]
    const faces: string[] = []
    if (printsAsDrawings(file)) for (const weight of ownWeights) faces.push(await makeFace(weight))
    else faces.push(faceOf(data))
    if (needsBold) faces.push(await makeFace(heaviestOf(style), `${BOLD} 900`, true))
    return faces
  } catch (error) {
    console.warn('A font is printed as it is:', error)
    return [faceOf(data)]
  }
}

function nameOf({ fontFamily, fontStyle }: CSSFontFaceRule['style'], weight: number): string {
  const family = splitFontFamilies(fontFamily)[0]!.replace(/ Variable$/, '')
  return `${family.replaceAll(' ', '')}-${weight}${fontStyle === 'italic' ? 'Italic' : ''}`
}
