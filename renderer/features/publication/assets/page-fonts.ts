import { splitFontFamilies } from '@shared/typography/font-names'
import { fontNamesIn } from './custom-fonts'
import { readPublicationAsset } from './read-asset'

/**
 * The `@font-face` rules of this page for some families, with their files inlined. A font comes in a
 * file for each script, and only those that hold a character of the text are taken.
 */
export async function collectFontFaces(
  fontLists: readonly string[],
  text: string,
): Promise<string> {
  await import('@pages/foundation/styles/writing-fonts.css')
  const names = fontNamesIn(fontLists)
  const codePoints = [...new Set(`a${text}`)].map(character => character.codePointAt(0)!)
  const rules = [...document.styleSheets]
    .flatMap(sheet => [...sheet.cssRules])
    .filter(rule => rule instanceof CSSFontFaceRule)
    .filter(({ style }) => names.has(splitFontFamilies(style.fontFamily)[0]?.toLowerCase() ?? ''))
    .filter(({ style }) => coversAny(style.getPropertyValue('unicode-range'), codePoints))
  return (await Promise.all(rules.map(withInlinedFile))).join('\n')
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

/** Of several formats, the first is the one that this browser reads. */
async function withInlinedFile(rule: CSSFontFaceRule): Promise<string> {
  const src = rule.style.getPropertyValue('src')
  const address = /url\("([^"]+)"\)/.exec(src)?.[1]
  if (!address) return rule.cssText
  const data = await readPublicationAsset(
    new URL(address, rule.parentStyleSheet?.href ?? document.baseURI).href,
  )
  return rule.cssText
    .replace(src, () => `url("${data}")`)
    .replace('font-display: swap', 'font-display: block')
}
