import { COMPLEX } from '@word-layout/lines/run-pieces'
import {
  child,
  childrenNamed,
  childValue,
  type MaybeElement,
  onOff,
  toNumber,
  type XmlElement,
} from '@word-layout/package/xml'
import type { StyleReader, TextStyle } from './word-styles'

/** Highlighted words without a colour, in our own Word files. */
const PLAIN_HIGHLIGHT = 'FFFF00'

/** By Word's names. Grey ones are highlighted without a colour, since grey shading is ignored. */
const HIGHLIGHTS = new Map([
  ['green', '00FF00'],
  ['cyan', '00FFFF'],
  ['magenta', 'FF00FF'],
  ['blue', '0000FF'],
  ['red', 'FF0000'],
  ['darkBlue', '000080'],
  ['darkCyan', '008080'],
  ['darkGreen', '008000'],
  ['darkMagenta', '800080'],
  ['darkRed', '800000'],
  ['darkYellow', '808000'],
])

/** Emphasised words within italics are upright. */
export function isSet(
  name: 'bold' | 'italic' | 'allCaps' | 'hidden',
  properties: MaybeElement,
  ofParagraph: TextStyle,
  readStyle: StyleReader,
  isComplex = false,
): boolean {
  const plainTag = { bold: 'w:b', italic: 'w:i', allCaps: 'w:caps', hidden: 'w:vanish' }[name]
  const complexTag = `${plainTag}Cs`
  const tag = isComplex && child(properties, complexTag) ? complexTag : plainTag
  const wordStyle = childValue(properties, 'w:rStyle')
  const ofWords = wordStyle ? readStyle(wordStyle)[name] : undefined
  return onOff(properties, tag) ?? Boolean(ofParagraph[name]) !== Boolean(ofWords)
}

/** Returns the opening tags for the formatting of a run. */
export function readMarks(run: XmlElement, style: TextStyle, readStyle: StyleReader): string {
  const properties = child(run, 'w:rPr')
  const isComplex = run.children.some(({ text }) => COMPLEX.test(text))
  const underline = childValue(properties, 'w:u') ?? 'none'
  // the dots beside Japanese and Chinese words
  const emphasis = childValue(properties, 'w:em') ?? 'none'
  return [
    readScript(properties, style),
    readHighlight(properties),
    underline !== 'none' && '<u>',
    onOff(properties, 'w:strike') && '<s>',
    isSet('bold', properties, style, readStyle, isComplex) && '<strong>',
    (emphasis !== 'none' || isSet('italic', properties, style, readStyle, isComplex)) && '<em>',
  ]
    .filter(Boolean)
    .join('')
}

/** Writer stores some superscript and subscript as small text that is raised or lowered. */
function readScript(properties: MaybeElement, style: TextStyle): string {
  const script = childValue(properties, 'w:vertAlign')
  if (script) return script === 'superscript' ? '<sup>' : script === 'subscript' ? '<sub>' : ''
  const height = toNumber(childValue(properties, 'w:position')) ?? 0
  // if runs have their own size, Writer also stores that of the text beside them
  const [size, full = style.size * 2] = childrenNamed(properties, 'w:sz').map(({ attributes }) =>
    Number(attributes['w:val']),
  )
  if (!height || !size || size >= full) return ''
  return height > 0 ? '<sup>' : '<sub>'
}

/**
 * Word has few highlight colours, so our own Word files use shading instead. White and grey are ignored: they are the
 * background of text copied from a web page.
 */
function readHighlight(properties: MaybeElement): string {
  const highlight = childValue(properties, 'w:highlight') ?? 'none'
  if (highlight !== 'none' && highlight !== 'white') return markIn(HIGHLIGHTS.get(highlight))
  const fill = (child(properties, 'w:shd')?.attributes['w:fill'] ?? '').toUpperCase()
  const channels = readChannels(fill)
  return channels && Math.max(...channels) - Math.min(...channels) >= 24 ? markIn(fill) : ''
}

const markIn = (color = PLAIN_HIGHLIGHT) =>
  color === PLAIN_HIGHLIGHT ? '<mark>' : `<mark data-color="#${color}">`

/** Many writers colour what they mean to come back to. */
export function readColor(run: XmlElement): string {
  const color = childValue(child(run, 'w:rPr'), 'w:color') ?? ''
  return readChannels(color) ? `<span style="color: #${color}">` : ''
}

/** Nothing for a colour such as "auto". */
const readChannels = (color: string) =>
  /^[\dA-F]{6}$/i.test(color)
    ? color.match(/../g)!.map(byte => Number.parseInt(byte, 16))
    : undefined
